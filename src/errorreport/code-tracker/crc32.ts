import { encodeText } from "../../shared/values/text-encoding";

const polynomial = 0xedb88320;

let table: Int32Array | undefined;

function remainderOf(byte: number) {
  let value = byte;
  for (let bit = 0; bit < 8; bit++) value = value & 1 ? polynomial ^ (value >>> 1) : value >>> 1;
  return value;
}

/** The CRC-32 (IEEE 802.3) of a string's UTF-8 bytes, as a signed number. */
export function crc32(text: string) {
  table ||= new Int32Array(256).map((_, byte) => remainderOf(byte));
  let crc = -1;
  for (const byte of unescape(encodeText(text))) crc = table[(crc ^ byte.charCodeAt(0)) & 255]! ^ (crc >>> 8);
  return ~crc;
}
