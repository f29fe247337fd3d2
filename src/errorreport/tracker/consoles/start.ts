/*
 * Sets up the tracker for an analytics console: it finds the project's pid, picks the plugins and
 * installs a `Tracker` as `window.tracker`. The scripts of the tracker and its plugins must have
 * run before, because their globals are read once, at the start. The pid also decides how
 * responses are judged and whether pages are reduced to route patterns.
 */
import type { ErrorTracker, TrackerOptions } from "../../../platform/contracts/error-tracker";
import { readDecodedCookie } from "../../../shared/cookies";
import { assetsHost } from "../../../shared/settings/cdn";
import { consoleShortHost } from "../../../shared/settings/error-reporting";
import { decodeSafely } from "../../../shared/urls/query";
import { recordCodes } from "../record-codes";
import { responseJudge } from "./response-rules";
import { toRoutePattern } from "./route-patterns";

declare global {
  interface Window {
    tracker?: ErrorTracker;
  }
}

const fallbackPid = "statlynx";
const appAnalyticsPids = ["kelvapp", "kelv-app-morvel"];
const scriptRoots = [`${assetsHost}/stlq-f2e/cdn-res`, consoleShortHost];

/** A console names its project in the URL of this script. */
function findPid() {
  for (const { src } of document.querySelectorAll("script")) {
    const [, root = "", pid = ""] =
      /^(?:https?:)?\/\/([^?]+)\/tracker\/trevik\.js\?pid=([^?&=#]+)(?:[&#]|$)/i.exec(src) ?? [];
    // The first script from a known root decides. Its root is compared in lower case, so the
    // entries of `scriptRoots` must be in lower case as well.
    if (scriptRoots.includes(root.toLowerCase())) return decodeSafely(pid);
  }
  return fallbackPid;
}

/** Installs the tracker as the analytics consoles want it. The console must run even if its script didn't load. */
export function startConsoleTracker() {
  const { Tracker, interfaceTrackerPlugin, performanceTrackerPlugin } = window;
  if (!Tracker) return;
  const pid = findPid();
  const plugins: TrackerOptions["plugins"] = [[performanceTrackerPlugin]];
  // `quantrel` gets the API plugin without a judge, and `stlqsite` doesn't get it at all.
  if (pid === "quantrel") plugins.push([interfaceTrackerPlugin]);
  else if (pid !== "stlqsite") plugins.push([interfaceTrackerPlugin, { evaluate: responseJudge(pid) }]);

  window.tracker = new Tracker({
    pid,
    uidResolver: () => readDecodedCookie("stlqplus_uc_loginid") || "Unknow(Trevik)",
    plugins,
    beforeLog(record) {
      // The pipeline has filled in `page` by now and has made its key against repeats from the
      // unshortened one.
      if (record.code === recordCodes.pageTiming && appAnalyticsPids.includes(pid) && record.page) {
        record.page = toRoutePattern(record.page);
      }
      return record;
    },
  }).install();
}
