import { retryWhenLate } from "../../platform/retry-when-late";
import { whenLineMayBeBack } from "../../shared/async/line-return";
import { type Departure, watchDeparture } from "../../shared/departure";
import { showNoticeIfBlank } from "../../shared/error-notice";
import type { Foreign } from "../../shared/foreign";
import log from "../base/log";

/** Once a module has arrived, the rest of its screen gets this long to come with it. */
const gatherMs = 1000;
/** Code that comes later than this after the first of its screen is reported as missing. */
const overdueMs = 10_000;

const ignore = () => {};

/** What becomes of a screen while all its code has failed: it waits for the first module, is left empty, or given up. */
export type IfAllFail = "wait" | "go on" | "give up";

interface Options {
  ifAllFail?: IfAllFail;
  /** The page shows the screen already, as markup of the server's: its modules may take their time. */
  isShown?: boolean;
  onFailure?(error: Error): void;
  /** For each module that comes after its screen has gone on without it. */
  onLate?(index: number, exports: Foreign): void;
}

/**
 * The exports of a screen's modules, in their order. A module that fails, or is behind the others, leaves a gap, and is
 * asked for again.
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

/** For a file that has failed so many times: when it is worth another try. */
const whenWorthRetry = (tries: number) =>
  departure?.isUnderWay() ? departure.stay() : whenLineMayBeBack(tries);

function requireEach(
  ids: string[],
  { ifAllFail = "wait", isShown, onFailure = ignore, onLate = ignore }: Options,
) {
  return new Promise<Foreign[]>((resolve, reject) => {
    // The loader calls nothing back for an empty array.
    if (!ids.length) return resolve([]);
    const exports: Foreign[] = ids.map(() => undefined);
    const missing = new Set(ids);
    /** Those that have neither come nor failed. */
    const awaited = new Set(ids);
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

    function settle(id: string) {
      awaited.delete(id);
      if (awaited.size) return;
      timers?.forEach(clearTimeout);
      const error = reportMissing();
      if (timers || ifAllFail === "go on") goOn();
      else if (ifAllFail === "give up") reject(error);
      else showNoticeIfBlank();
    }

    // A file that hangs never fails.
    if (ifAllFail === "give up") setTimeout(() => timers || reject(reportMissing()), overdueMs);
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
        settle(id);
      };
      function load(tries: number) {
        window.require?.([id], onLoaded, () => {
          stopRetry();
          // The page may be left: then nothing has failed.
          if (!departure?.isUnderWay()) settle(id);
          whenWorthRetry(tries).then(() => {
            window.rozadere?.retry([id]);
            load(tries + 1);
          });
        });
      }
      load(1);
    });
  });
}
