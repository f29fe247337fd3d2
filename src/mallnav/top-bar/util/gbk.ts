// Browsers decode GBK but have no encoder for it, so the table is made by decoding every pair of bytes once.
import { encodeText } from "../../../shared/values/text-encoding";

const firstLead = 0x81;
const firstTrail = 0x40;
const lastByte = 0xfe;
const trailCount = lastByte - firstTrail + 1;
const pairCount = (lastByte - firstLead + 1) * trailCount;
const lineFeed = 10;

const pairAt = (index: number) => [
  firstLead + Math.floor(index / trailCount),
  firstTrail + (index % trailCount),
];

let characters: string[] | undefined;
const cache = new Map<string, string>();

function decodeAllPairs() {
  // A line each, since a pair that isn't assigned may decode as two characters.
  const bytes = new Uint8Array(pairCount * 3).fill(lineFeed);
  for (let index = 0; index < pairCount; index++) bytes.set(pairAt(index), index * 3);
  return new TextDecoder("gbk").decode(bytes).split("\n");
}

function encodeCharacter(character: string) {
  const index = (characters ||= decodeAllPairs()).indexOf(character);
  // What GBK lacks is sent as a form on a GBK page sends it.
  if (index < 0) return encodeText(`&#${character.codePointAt(0)};`);
  return pairAt(index)
    .map((byte) => `%${byte.toString(16).toUpperCase()}`)
    .join("");
}

/** Percent-encodes characters above U+00FF as GBK, and the others as `encodeURIComponent` does. */
export function encodeGBK(text?: string) {
  if (!text) return "";
  const encoded =
    cache.get(text) ??
    Array.from(text, (character) => (character > "\xff" ? encodeCharacter : encodeText)(character)).join("");
  cache.set(text, encoded);
  return encoded;
}
