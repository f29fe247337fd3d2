import { watchDeparture } from "../../shared/departure";
import { showNoticeIfBlank } from "../../shared/error-notice";
import type { Foreign } from "../../shared/foreign";
import log from "../base/log";

/** A screen's modules are drawn together. By then, a file that hangs has been requested a second time. */
const patienceMs = 4000;
/** Where even the first module takes longer, the others get this long to come with it. */
const gatherMs = 1000;
/** Code that comes later than this after the first of its screen is reported as missing. */
const overdueMs = 10_000;

const ignore = () => {};

/** What becomes of a screen while all its code has failed: it waits for the first module, is left empty, or given up. */
export type IfAllFail = "wait" | "go on" | "give up";

interface Options {
  /** Without it, the screen needs all its code, and is given up if any of it fails. */
  ifAllFail?: IfAllFail;
  /** The page shows the screen already, as markup of the server's: its modules may take their time. */
  isShown?: boolean;
  onFailure?(error: Error): void;
  /** For each module that comes after its screen has gone on without it. */
  onLate?(index: number, exports: Foreign): void;
}

/**
 * The exports of a screen's modules, in their order. With `ifAllFail`, a module that fails, or is far behind the
 * others, leaves a gap, and is asked for again.
 */
export async function loadScreenModules(ids: string[], options: Options) {
  const startTime = Date.now();
  const exports = await (options.ifAllFail ? requireEach : requireAll)(ids, options);
  const durationMs = Date.now() - startTime;
  if (window.__perf) Object.assign(window.__perf, { fsModuleRequireTime: durationMs });
  log.i(`fs module res time:${durationMs}`);
  return exports;
}

const notLoaded = (ids: Iterable<string>) => new Error(`modules not loaded: ${Array.from(ids)}`);

function requireAll(ids: string[], { onFailure = ignore }: Options) {
  return new Promise<Foreign[]>((resolve, reject) => {
    // The loader calls nothing back for an empty array.
    if (!ids.length) return resolve([]);
    window.require?.(
      ids,
      (...exports: Foreign[]) => resolve(exports),
      (...failed) => {
        const error = notLoaded(failed.map(({ id }) => id));
        onFailure(error);
        reject(error);
      },
    );
  });
}

function requireEach(ids: string[], { ifAllFail, isShown, onFailure = ignore, onLate = ignore }: Options) {
  const startTime = Date.now();
  const departure = watchDeparture();
  return new Promise<Foreign[]>((resolve, reject) => {
    if (!ids.length) return resolve([]);
    const exports: Foreign[] = ids.map(() => undefined);
    const missing = new Set(ids);
    const awaited = new Set(ids);
    let isGoingOn = false;
    let isReported = false;
    /** Set when the first module has come. */
    let timers: ReturnType<typeof setTimeout>[] | undefined;

    function goOn() {
      isGoingOn = true;
      resolve(exports);
    }

    function startTimers() {
      const patienceLeftMs = Math.max(gatherMs, patienceMs - (Date.now() - startTime));
      return [setTimeout(goOn, isShown ? overdueMs : patienceLeftMs), setTimeout(reportMissing, overdueMs)];
    }

    function reportMissing() {
      const error = notLoaded(missing);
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
      else {
        showNoticeIfBlank();
        // The loader asks for them again, and they are drawn together then, too.
        for (const id of missing) awaited.add(id);
      }
    }

    // A file that hangs never fails.
    if (ifAllFail === "give up") setTimeout(() => timers || reject(reportMissing()), overdueMs);
    // This call fetches them all in one combo; the single ones learn how each has fared, and ask again for what is lost.
    window.require?.(ids, ignore, ignore);
    ids.forEach((id, index) => {
      const success = (value: Foreign) => {
        timers ??= startTimers();
        exports[index] = value;
        missing.delete(id);
        if (isGoingOn) onLate(index, value);
        settle(id);
      };
      // The page may be left: then nothing has failed.
      const error = () => departure.isUnderWay() || settle(id);
      window.require?.([id], { success, error, retry: "until there" });
    });
  });
}
