/** Settles as the promise does, or, when that takes too long, with what `onTimeout` returns or throws. */
export function withTimeout<Value, Late = Value>(
  promise: PromiseLike<Value>,
  timeoutMs: number,
  onTimeout: () => Late | PromiseLike<Late>,
): Promise<Value | Late> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => resolve(Promise.resolve().then(onTimeout)), timeoutMs);
    promise.then(resolve, reject).then(() => clearTimeout(timer));
  });
}

export const delay = (delayMs: number) => new Promise<void>((resolve) => setTimeout(resolve, delayMs));
