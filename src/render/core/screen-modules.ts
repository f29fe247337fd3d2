import { withTimeout } from "../../shared/async/with-timeout";
import { type Departure, watchDeparture } from "../../shared/departure";
import type { Foreign } from "../../shared/foreign";
import log from "../base/log";

/** For this long, code that has arrived waits for the rest of its screen and for the screen before. */
const maxWaitMs = 10_000;

const ignore = () => {};

let previousScreen: Promise<unknown> = Promise.resolve();

/**
 * The exports of a screen's modules, in their order. A module that fails, or is far behind the others, leaves a gap;
 * when all fail, the promise rejects. Screens get their modules in the order in which they asked.
 */
export function loadScreenModules(ids: string[], onFailure: (error: Error) => void = ignore) {
  const startTime = Date.now();
  const turn = withTimeout(previousScreen, maxWaitMs, ignore);
  const loaded = requireEach(ids, onFailure).then(async (exports) => {
    const durationMs = Date.now() - startTime;
    if (window.__perf) Object.assign(window.__perf, { fsModuleRequireTime: durationMs });
    log.i(`fs module res time:${durationMs}`);
    await turn;
    return exports;
  });
  previousScreen = loaded.catch(() => turn);
  return loaded;
}

let departure: Departure | undefined;

/** For a file that has failed: when it is worth another try. Nothing if it is the file's own fault. */
function whenReachable() {
  if (departure?.isUnderWay()) return departure.stay();
  if (navigator.onLine) return undefined;
  return new Promise<unknown>((resolve) => window.addEventListener("online", resolve, { once: true }));
}

function requireEach(ids: string[], onFailure: (error: Error) => void) {
  return new Promise<Foreign[]>((resolve, reject) => {
    // The loader calls nothing back for an empty array.
    if (!ids.length) return resolve([]);
    const exports: Foreign[] = ids.map(() => undefined);
    const missing = new Set(ids);
    let pendingCount = ids.length;
    let isFinished = false;
    let timer: ReturnType<typeof setTimeout> | undefined;

    function finish() {
      if (isFinished) return;
      isFinished = true;
      clearTimeout(timer);
      const error = missing.size ? new Error(`modules not loaded: ${Array.from(missing)}`) : undefined;
      if (error) onFailure(error);
      if (ids.some((id) => !missing.has(id))) resolve(exports.slice());
      else reject(error);
    }

    function settle() {
      if (!--pendingCount) finish();
    }

    // This call fetches them all in one combo; the single ones only learn how each has fared.
    window.require?.(ids, ignore, ignore);
    departure ??= watchDeparture();
    ids.forEach((id, index) => {
      const onLoaded = (value: Foreign) => {
        // Counted from the first that arrives: those that come late mostly come together.
        timer ??= setTimeout(finish, maxWaitMs);
        exports[index] = value;
        missing.delete(id);
        settle();
      };
      const load = () => window.require?.([id], onLoaded, onFailed);
      const onFailed = () => {
        const retry = whenReachable()
          ?.then(() => window.rozadere?.retry([id]))
          .then(load);
        if (!retry) settle();
      };
      load();
    });
  });
}
