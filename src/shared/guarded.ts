/** The action's result; undefined when it throws. The error goes to `onError`, or nowhere. */
export function attempt<Result>(
  action: () => Result,
  onError?: (error: unknown) => void,
): Result | undefined {
  try {
    return action();
  } catch (error) {
    onError?.(error);
    return undefined;
  }
}

/**
 * Calls a callback, if there is one, among other work that has to go on: what it throws reaches the page's
 * error handling after the current task.
 */
export function guarded<This, Args extends unknown[]>(
  callback: ((this: This, ...args: Args) => void) | undefined,
  self: This,
  ...args: Args
) {
  if (callback) attempt(() => callback.apply(self, args), throwLater);
}

export function throwLater(error: unknown) {
  setTimeout(() => {
    throw error;
  });
}
