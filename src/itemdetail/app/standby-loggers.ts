import type { RecordArguments } from "../../platform/contracts/logger";
import { whenLeft } from "../../shared/departure";
import { attempt } from "../../shared/guarded";

export const loggerCheckIntervalMs = 500;
const maxChecks = 11;

/** The visitor's experiments; "null" without any, and undefined where storage is refused. */
export const experimentGroups = () => attempt(() => String(localStorage.getItem("h5_exp_list")));

export function installStandbyTracker() {
  window.batTrack ??= () => {};
}

/** Until the page logger has loaded, its records wait. */
export function installStandbyLoggers() {
  installStandbyTracker();
  // An app's plugins create the object before the logger does.
  window.tallyx ??= {};
  window.tallyx.record ??= (logkey, kind, gokey, method) => {
    const groups = gokey === undefined ? undefined : experimentGroups();
    passOn([
      logkey,
      kind,
      groups === undefined ? gokey : `${gokey && `${gokey}&`}expGroup=${groups}`,
      method,
    ]);
    return true;
  };
}

function passOn(record: RecordArguments, check = 1) {
  // Only the real logger has `send`.
  if (window.tallyx?.send) window.tallyx.record?.(...record);
  else if (check < maxChecks) {
    const checkAgain = () => {
      clearTimeout(timer);
      stopWatching();
      passOn(record, check + 1);
    };
    const timer = setTimeout(checkAgain, loggerCheckIntervalMs);
    // A tap on "buy" leaves the page before the next check.
    const stopWatching = whenLeft(checkAgain);
  }
}
