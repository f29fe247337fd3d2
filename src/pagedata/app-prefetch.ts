import { withTimeout } from "../shared/async/with-timeout";
import { globalScope } from "../shared/runtime";
import { asRecord } from "../shared/values/objects";

export const prefetchTimeoutMessage = "prefetch time out";
const prefetchTimeoutMs = 3000;

interface PrefetchLog {
  info(message: string): void;
  error(message: string): void;
}

/** What the app has prefetched for the page. `read` takes from its response what the caller can use, if anything. */
export async function readAppPrefetch<Result>(
  key: string,
  log: PrefetchLog,
  read: (response: unknown) => Result | undefined,
): Promise<Result> {
  const bridge = globalScope.Breezel;
  // Callers compare this failure and the timeout with plain strings.
  if (!bridge?.isAvailable) throw "Breezel Not Available";
  const startedAt = Date.now();
  const call = new Promise((resolve, reject) => {
    bridge.call("Prefetch", "getData", key ? { externalKey: key } : {}, resolve, reject)?.catch?.(reject);
  });
  const response = await withTimeout(call, prefetchTimeoutMs, () =>
    Promise.reject(prefetchTimeoutMessage),
  ).catch((failure) => {
    log.error(describeFailure(failure));
    throw failure;
  });
  log.info(`prefetch breezel time:${Date.now() - startedAt}`);
  const result = read(response);
  if (result) return result;
  log.info("prefetch res content not valid");
  throw new Error("res content not valid");
}

function describeFailure(failure: unknown) {
  if (failure === prefetchTimeoutMessage) return failure;
  const { message, msg, code, error } = asRecord(failure);
  return `prefetch error msg:${message || msg || "undef"} code:${code || error || "undef"}`;
}
