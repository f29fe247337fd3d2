/** A promise that is offered beside a callback. Callers who passed the callback needn't handle its rejection. */
export function promiseBeside<Value>(
  callback: unknown,
  executor: (resolve: (value: Value) => void, reject: (reason?: unknown) => void) => void,
) {
  const promise = new Promise<Value>(executor);
  if (callback) promise.catch(() => {});
  return promise;
}
