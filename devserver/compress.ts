import { createHash } from "node:crypto";
import { brotliCompressSync, constants, gzipSync } from "node:zlib";

const kept = new Map<string, Buffer>();

/**
 * A text as the browser accepts it. What browsers keep is compressed as well as can be, once, as a content
 * network does; other answers quickly.
 */
export function compress(text: string, accepted: string, keep = false) {
  if (accepted.includes("br")) return { encoding: "br", body: keep ? compressWell(text) : brotli(text, 5) };
  if (accepted.includes("gzip")) return { encoding: "gzip", body: gzipSync(text) };
  return undefined;
}

function compressWell(text: string) {
  const key = createHash("md5").update(text).digest("base64");
  const body = kept.get(key) ?? brotli(text, 11);
  kept.set(key, body);
  return body;
}

const brotli = (text: string, quality: number) =>
  brotliCompressSync(text, { params: { [constants.BROTLI_PARAM_QUALITY]: quality } });
