import { createHash } from "node:crypto";
import { brotliCompressSync, constants, gzipSync } from "node:zlib";

const fastQuality = 5;
const staticBodies = new Map<string, Buffer>();

/** A body in an encoding that the browser accepts. Like a CDN, this compresses static files well, and once. */
export function compress(body: string, acceptEncoding: string, isStatic = false) {
  if (acceptEncoding.includes("br")) {
    return { encoding: "br", body: isStatic ? compressStatic(body) : brotli(body, fastQuality) };
  }
  if (acceptEncoding.includes("gzip")) return { encoding: "gzip", body: gzipSync(body) };
  return undefined;
}

function compressStatic(body: string) {
  const key = createHash("md5").update(body).digest("base64");
  const compressed = staticBodies.get(key) ?? brotli(body, constants.BROTLI_MAX_QUALITY);
  staticBodies.set(key, compressed);
  return compressed;
}

const brotli = (body: string, quality: number) =>
  brotliCompressSync(body, { params: { [constants.BROTLI_PARAM_QUALITY]: quality } });
