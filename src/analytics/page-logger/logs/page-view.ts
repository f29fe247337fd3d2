/*
 * Sends page views over the network and hands them to the app's native channel. sendPV asks the
 * hooks, then sendPageView starts and announces the view and fixes its query, address and options
 * before it waits for the device id. With that id the query is completed and goes out, and the
 * hooks for afterwards are told through the native call. The deprecated launch reports its use and
 * then goes through sendPV.
 */
import type { LogParams, PageViewOptions } from "../../../platform/contracts/logger";
import { finiteJson } from "../../../shared/reporting/finite-json";
import { loggerDocs, siteHomePages } from "../../../shared/settings/analytics";
import { quietly } from "../../common/quietly";
import { afterPageView, beforePageView } from "../core/hooks";
import { setMetaInfo, setting } from "../core/meta-info";
import { bus, logToConsole, tallyx } from "../core/state";
import { withDeviceId } from "../device/device-id";
import { isSingleUaVersion } from "../native/channel-choice";
import { nativeContext, sendNatively } from "../native/native-send";
import { currentPosition, startPageView } from "../position/page-position";
import { reportOwnError } from "../transport/error-report";
import { pageViewUrl } from "../transport/log-hosts";
import { send } from "../transport/send";
import { forgetPageProperties } from "./page-properties";
import { isFramed, pageViewQuery } from "./page-view-query";

const pageViewEventId = "2001";

/** Logs that a page is shown, unless a hook cancels it. */
export function sendPV(pageOptions?: PageViewOptions | null, params?: LogParams | null) {
  const options = pageOptions ?? {};
  // Comes before the hooks are asked, so the name stays set even when one of them cancels the
  // view.
  if (params?.pageName) setMetaInfo("statora-pagename", params.pageName);
  if (!beforePageView.allow(options)) return false;
  sendPageView(options, params ?? {});
  return true;
}

export const announcePageView = () => bus.publish("sendPrePV", "complete");

export function sendPageView(options: PageViewOptions = {}, params: LogParams = {}) {
  startPageView(options.page_id);
  announcePageView();

  // Read now: the page may have moved on by the time that the device id is known.
  const queryFor = pageViewQuery(options, params);
  // Must follow pageViewQuery, which reads these properties; forgotten earlier, they would be
  // missing from this view.
  forgetPageProperties();
  const url = pageViewUrl(isFramed() ? "y.gif" : "m.gif");
  const method = siteHomePages.includes(location.host + location.pathname) ? "POST" : undefined;
  const usesNetwork = !isSingleUaVersion() && setting("statora-channel") !== "WS-ONLY";
  const pageName = setting("statora-pagename") || "";
  // Also read before the wait, so that the app's data and the query describe the same page.
  const nativeData = { functype: pageViewEventId, pageName, url: location.href, ...nativeContext() };
  // The options are spread last, so a recordType among them replaces "pv".
  const sentOptions = { recordType: "pv", ...options };

  withDeviceId((deviceId) => {
    const query = queryFor(deviceId);
    if (usesNetwork) tallyx.req = send(url, query, method);
    sendNatively("pv", { ...nativeData, args: query }, () => afterPageView.notify(sentOptions));
  });
}

/** The deprecated way to send a page view; its callers are reported so that they can be found. */
export function launch(userData: LogParams = {}, settings: LogParams = {}) {
  logToConsole(`warning: This interface is deprecated, please use tallyx.sendPV instead! ${loggerDocs}`);
  quietly(() =>
    reportOwnError({
      message: "outdated",
      page: location.host + location.pathname,
      spm: currentPosition().join(".") || "0.0",
      interface: "tallyx.launch",
      detail: `userdata = ${finiteJson(userData)}, config = ${finiteJson(settings)}`,
    }),
  );
  // On a clash userData wins: a title "a" in settings and "b" in userData gives "b". Only userData
  // goes into the query as parameters.
  return sendPV({ ...settings, ...userData }, userData);
}
