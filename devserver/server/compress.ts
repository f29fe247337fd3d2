import { createHash } from "node:crypto";
import { brotliCompressSync, constants, gzipSync } from "node:zlib";

const fastQuality = 5;
const thoroughlyCompressed = new Map<string, Buffer>();

/** A body in an encoding that the browser accepts. A file that is compressed thoroughly is so only once. */
export function compress(body: string, acceptEncoding: string, isThorough: boolean) {
  if (acceptEncoding.includes("br"))
    return { encoding: "br", body: isThorough ? compressThoroughly(body) : brotli(body, fastQuality) };
  if (acceptEncoding.includes("gzip")) return { encoding: "gzip", body: gzipSync(body) };
  return undefined;
}

function compressThoroughly(body: string) {
  const key = createHash("md5").update(body).digest("base64");
  const compressed = thoroughlyCompressed.get(key) ?? brotli(body, constants.BROTLI_MAX_QUALITY);
  thoroughlyCompressed.set(key, compressed);
  return compressed;
}

const brotli = (body: string, quality: number) =>
  brotliCompressSync(body, { params: { [constants.BROTLI_PARAM_QUALITY]: quality } });
