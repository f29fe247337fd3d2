import { whenBack } from "../departure";

/** How long after a lost connection is back a failure is still put down to it. */
const settlingMs = 20_000;
const shortestPauseMs = 1000;

/**
 * For data: a service that fails isn't asked again and again by every visitor. To be called before what may fail. The
 * result takes what tries again, and calls it once, when a lost connection is back. That may have been so before the
 * loss is noticed, and the first requests after a tunnel often fail too: these get further tries, at longer and longer
 * intervals.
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

/** Before a lost file is asked for again; each further pause is so many times longer. */
export const firstPauseMs = 3000;
export const pauseGrowth = 3;

/**
 * For files, without which there is no page. Resolves when it is worth asking again for what has failed `tries` times:
 * the connection or the visitor is back, or a pause is over, each longer than the one before. Browsers call themselves
 * online on a line that leads nowhere: https://developer.mozilla.org/docs/Web/API/Navigator/onLine
 *
 * `onReturn` hears of each return, also when the pause is over, and the file is under way again.
 */
export function whenLineMayBeBack(tries: number, onReturn: () => void) {
  return new Promise<void>((resolve) => {
    const comeBack = () => {
      onReturn();
      resolve();
    };
    window.addEventListener("online", comeBack);
    whenBack(comeBack);
    setTimeout(resolve, firstPauseMs * pauseGrowth ** (tries - 1));
  });
}
