/**
 * Calls a function, if there is one, among other work that has to go on: what it throws reaches the page's
 * error handling after the current task.
 */
export function guarded<This, Details extends any[]>(
  callback: ((this: This, ...details: Details) => void) | undefined,
  self: This,
  ...details: Details
) {
  try {
    if (callback) callback.apply(self, details);
  } catch (error) {
    throwLater(error);
  }
}

export function throwLater(error: unknown) {
  setTimeout(() => {
    throw error;
  });
}
