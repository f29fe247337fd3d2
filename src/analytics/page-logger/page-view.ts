/*
 * Logs page views and keeps the name and properties that they carry. `sendPV` asks the hook, then
 * `sendUnasked` hands the generator `pageView` to `inTurn`. Its steps depend on their order: the
 * position is renewed first, because the text is built from it, and the finished text then goes to
 * the log host and to the app. Names and properties travel through the settings, where
 * `pageViewText` finds them.
 */
import { loggerDocs, pageViewLogHost, siteHomePages } from "../../shared/settings/analytics";
import { bus } from "./event-bus";
import { afterPageView, beforePageView } from "./hooks";
import { type Params, quietly, say, tallyx } from "./logger";
import { appendMetaInfo, setMetaInfo, setting } from "./meta-info";
import { isSingleUaVersion, sendNatively } from "./native-channel";
import { startPageView } from "./page-position";
import { isFramed, type PageOptions, pageViewText } from "./page-view-text";
import { send } from "./raw-beacon";
import { hostName } from "./record-address";
import { inTurn } from "./short-tasks";
import { reportTrouble } from "./trouble-report";

/** Logs that a page is shown; a hook can call it off. */
export function sendPV(given?: PageOptions | null, params?: Params | null) {
  const options = given ?? {};
  if (params?.pageName) setMetaInfo("statora-pagename", params.pageName);
  if (!beforePageView.ask(options)) return false;
  sendUnasked(options, params ?? {});
  // True means that no hook objected, not that the log has arrived.
  return true;
}

export const sendUnasked = (options: PageOptions = {}, params: Params = {}) =>
  inTurn(pageView(options, params));

export const announcePageView = () => bus.publish("sendPrePV", "complete");

function* pageView(options: PageOptions, params: Params) {
  // The id becomes part of the position code: with a = "s1", b = "p2" and `page_id` "x", the code
  // begins "s1.p2/x.0.0".
  startPageView(options.page_id);
  announcePageView();
  yield;
  const text = pageViewText(options, params);
  yield;
  if (!isSingleUaVersion() && setting("statora-channel") !== "WS-ONLY") {
    const isHomePage = siteHomePages.includes(location.host + location.pathname);
    // `send` tries a beacon for "POST" and falls back to an image request if that is refused;
    // otherwise it uses the image at once.
    tallyx.req = send(pageViewAddress(), text, isHomePage ? "POST" : undefined);
  }
  yield;
  const pageName = setting("statora-pagename") || "";
  // Runs even when the request above was skipped. The hooks hear of the page view only when this
  // step ends, and a `recordType` in the options replaces "pv".
  sendNatively({ functype: "2001", pageName, url: location.href, args: text }, () =>
    afterPageView.tell({ recordType: "pv", ...options }),
  );
}

function pageViewAddress() {
  const host = hostName(setting("statora-rhost-v")) || pageViewLogHost;
  return `//${host}/${isFramed() ? "y" : "m"}.gif`;
}

/** Properties that the next page view carries. */
export function updatePageProperties(properties: Params) {
  if (typeof properties !== "object" || !properties) {
    say("warning: typeof updatePageProperties's params must be object");
    return;
  }
  // A copy, so that the deletions below leave the caller's object as it was.
  const others = { ...properties };
  const pageName = others.pageName ?? others._page;
  delete others.pageName;
  delete others._page;
  if (pageName) setMetaInfo("statora-pagename", pageName);
  appendMetaInfo("statora-cpvdata", others);
}

/** The older way to send a page view. */
export function launch(userData: Params = {}, settings: Params = {}) {
  say(`warning: This interface is deprecated, please use tallyx.sendPV instead! ${loggerDocs}`);
  // `JSON.stringify` throws on cyclic data; the page view must be sent all the same.
  quietly(() =>
    reportTrouble({
      message: "outdated",
      page: location.host + location.pathname,
      spm: tallyx.spm_ab.join(".") || "0.0",
      interface: "tallyx.launch",
      detail: `userdata = ${JSON.stringify(userData)}, config = ${JSON.stringify(settings)}`,
    }),
  );
  // Both objects serve as options, with `userData` winning, but only `userData` is logged as
  // parameters.
  return sendPV({ ...settings, ...userData }, userData);
}
