import { retryWhenLate } from "../../platform/retry-when-late";
import { type Departure, watchDeparture } from "../../shared/departure";
import type { Foreign } from "../../shared/foreign";
import log from "../base/log";

/** Once a module has arrived, the rest of its screen gets this long to come with it. */
const gatherMs = 1000;
/** Code that comes later than this after the first of its screen is reported as missing. */
const overdueMs = 10_000;

const ignore = () => {};

interface Options {
  /** The page shows the screen already, as markup of the server's: its modules may take their time. */
  isShown?: boolean;
  onFailure?(error: Error): void;
  /** For each module that comes after its screen has gone on without it. */
  onLate?(index: number, exports: Foreign): void;
}

/**
 * The exports of a screen's modules, in their order. A module that fails, or is behind the others, leaves a gap; when
 * all fail, the promise rejects.
 */
export async function loadScreenModules(ids: string[], options: Options = {}) {
  const startTime = Date.now();
  const exports = await requireEach(ids, options);
  const durationMs = Date.now() - startTime;
  if (window.__perf) Object.assign(window.__perf, { fsModuleRequireTime: durationMs });
  log.i(`fs module res time:${durationMs}`);
  return exports;
}

let departure: Departure | undefined;

/** For a file that has failed: when it is worth another try. Nothing if it is the file's own fault. */
function whenReachable(isFirstFailure: boolean): Promise<unknown> | undefined {
  if (departure?.isUnderWay()) return departure.stay();
  // On a bad line a file that is lost once often arrives the second time.
  if (navigator.onLine) return isFirstFailure ? Promise.resolve() : undefined;
  return new Promise((resolve) => window.addEventListener("online", resolve, { once: true }));
}

function requireEach(ids: string[], { isShown, onFailure = ignore, onLate = ignore }: Options) {
  return new Promise<Foreign[]>((resolve, reject) => {
    // The loader calls nothing back for an empty array.
    if (!ids.length) return resolve([]);
    const exports: Foreign[] = ids.map(() => undefined);
    const missing = new Set(ids);
    let pendingCount = ids.length;
    let isGoingOn = false;
    let isReported = false;
    /** Set when the first module has come. */
    let timers: ReturnType<typeof setTimeout>[] | undefined;

    function goOn() {
      isGoingOn = true;
      resolve(exports);
    }

    function reportMissing() {
      const error = new Error(`modules not loaded: ${Array.from(missing)}`);
      if (missing.size && !isReported) onFailure(error);
      isReported = true;
      return error;
    }

    function settle() {
      if (--pendingCount) return;
      timers?.forEach(clearTimeout);
      const error = reportMissing();
      if (timers) goOn();
      else reject(error);
    }

    // This call fetches them all in one combo; the single ones only learn how each has fared.
    window.require?.(ids, ignore, ignore);
    departure ??= watchDeparture();
    ids.forEach((id, index) => {
      const stopRetry = retryWhenLate(window.rozadere, id);
      const onLoaded = (value: Foreign) => {
        stopRetry();
        timers ??= [setTimeout(goOn, isShown ? overdueMs : gatherMs), setTimeout(reportMissing, overdueMs)];
        exports[index] = value;
        missing.delete(id);
        if (isGoingOn) onLate(index, value);
        settle();
      };
      let failures = 0;
      const load = () => window.require?.([id], onLoaded, onFailed);
      const onFailed = () => {
        stopRetry();
        const retry = whenReachable(!failures++)
          ?.then(() => window.rozadere?.retry([id]))
          .then(load);
        if (!retry) settle();
      };
      load();
    });
  });
}
