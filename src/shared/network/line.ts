/** How long after a lost connection is back a failure is still put down to it. */
const settlingMs = 20_000;
const shortestPauseMs = 1000;

/**
 * To be called before what may fail. The result takes what tries again, and calls it once, when a lost connection is
 * back. That may have been so before the loss is noticed, and the first requests after a tunnel often fail too: these
 * get further tries, at longer and longer intervals.
 */
export function watchLine() {
  let backTime = Number.NEGATIVE_INFINITY;
  let waiting: (() => void)[] = [];
  window.addEventListener("online", () => {
    backTime = Date.now();
    const callbacks = waiting;
    waiting = [];
    for (const callback of callbacks) callback();
  });

  return function whenLineIsBack(tryAgain: () => void) {
    const sinceBackMs = Date.now() - backTime;
    if (sinceBackMs < settlingMs) setTimeout(tryAgain, Math.max(sinceBackMs, shortestPauseMs));
    else waiting.push(tryAgain);
  };
}
