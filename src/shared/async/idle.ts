const maxWaitMs = 1000;

/** Calls back when the browser has nothing else to do, within a second. Safari has no idle callbacks. */
export function whenIdle(callback: () => void) {
  if (typeof requestIdleCallback === "function") requestIdleCallback(callback, { timeout: maxWaitMs });
  else setTimeout(callback);
}
