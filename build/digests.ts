// A file's path holds a digest of its content behind the release, so a change gives it a new URL by itself:
// "rozadere/5.0.14/1a2b3c4d/rozadere.js". Without the digest, the same path leads to the newest content.
import { createHash } from "node:crypto";

const digestLength = 8;

export const digestOf = (content: string) =>
  createHash("sha256").update(content).digest("hex").slice(0, digestLength);

/** The path with the digest behind its last release; one that names no release gets that too. */
export function withDigest(path: string, release: string, digest: string) {
  const placed = path.replace(/.*\/\d+(\.\d+)+\//, (folder) => `${folder}${digest}/`);
  return placed === path ? path.replace(/[^/]*$/, (file) => `${release}/${digest}/${file}`) : placed;
}

const digests = /(?<=\d\/)[\da-f]{8}\//g;

/** The same path or URL, of one file or of a combo, without the digests in it. */
export const withoutDigests = (path: string) => path.replace(digests, "");

/** Stands for all digests where only the newest files are served. */
export const anyDigest = "0".repeat(digestLength);
export const withAnyDigest = (path: string) => path.replace(digests, `${anyDigest}/`);

/** The URLs below the CDN's root that never change their content: every file in them has a digest. */
export const unchangingUrls =
  /^\/([^?]*\?\?)?[^?,]*\d\/[\da-f]{8}\/[^?,]*(,[^?,]*\d\/[\da-f]{8}\/[^?,]*)*(\?.*)?$/;
