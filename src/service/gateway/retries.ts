import type { ClientRequest, RetryReason } from "./types";

const maxRetries = 3;

/** Counts a retry; false once the request has used up its retries for this reason. */
export function mayRetry({ retries }: ClientRequest, reason: RetryReason) {
  const count = (retries[reason] ?? 0) + 1;
  retries[reason] = count;
  return count <= maxRetries;
}

/**
 * True when a middleware sees the latest response for the first time. A retry runs all middlewares again inside
 * the first run, so its response passes the outer ones twice, and the visitor must not be asked twice.
 */
export function isFirstSight({ seenBy }: ClientRequest, middleware: string) {
  if (seenBy.includes(middleware)) return false;
  seenBy.push(middleware);
  return true;
}
