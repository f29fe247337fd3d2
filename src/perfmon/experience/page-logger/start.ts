/*
 * Puts the page logger on top of an SDK instance. It wraps `log`, creates the navigation and
 * exposure functions, and enters them into the state that copies of the bundle share. What must
 * happen once per page depends on the `_inited` flag there, while the wrapping and the returned
 * functions belong to each copy.
 */
import { attempt } from "../../../shared/guarded";
import { watchResourceFailures } from "../../../shared/reporting/error-events";
import { createFloodGate } from "../../../shared/reporting/flood-gate";
import { analyticsDomain } from "../../../shared/settings/analytics";
import type { UnknownRecord } from "../../../shared/values/objects";
import { resourceUrl } from "../../monitoring/resource-types";
import { type ApiOptions, judgeResponse } from "../api-calls/verdict";
import type { ExperienceSdk } from "../core/contract";
import type { EventLogger } from "../custom-events";
import type { PageSwitch } from "../page-events/page-views";
import { startAutoExposure } from "./auto-exposure";
import { createAutoExpLog } from "./exposure-rules";
import { createLogHook } from "./log-hook";
import { createNavigation } from "./navigation";
import { loggerState, print, userInfoStates } from "./state";

const maxResourceUrlLength = 1000;

/** Adapts the SDK to single-page applications: page ids, routes, the user, exposures. Returns what pages call. */
export function startPageLogger(VUZ: ExperienceSdk, VUZPluginEvent: EventLogger, switchSdkPage: PageSwitch) {
  VUZ.log = VUZ.before(VUZ.log, createLogHook(VUZ));
  VUZ.setVUDPageConfig = (config) => {
    // The new configuration replaces the earlier one as a whole; members are not merged.
    attempt(
      () => Object.assign(loggerState(), { _pageConfig: { ...config } }),
      (error) => print.error("配置页面失败", error),
    );
  };
  const navigation = createNavigation(switchSdkPage);
  const AutoExpLog = createAutoExpLog();

  // Only the first copy enters its SDK, so `callSdk` in later copies reaches that one too.
  if (!loggerState()._inited) {
    VUZ.setConfig("plugin_api", { parseResponse });
    Object.assign(loggerState(), {
      _inited: true,
      _getUserInfo: userInfoStates.notAsked,
      VUZ,
      VUZPluginEvent,
      ...navigation,
      addAutoExpConfig: AutoExpLog.addConfig,
    });
    watchFailedResources();
  }
  // Runs for later copies as well, and checks for itself whether the module rule is there.
  startAutoExposure(AutoExpLog);
  return { AutoExpLog, ...navigation };
}

/** Stricter than the SDK: a code that is no number is a failure. Gateway responses carry their own verdict. */
const parseResponse: ApiOptions["parseResponse"] = (response, status, context) =>
  context?.type === "gatx" ? undefined : judgeResponse(response, status, isCode200);

/**
 * `status` comes before `code`, and neither counts as 200. "200" passes, while "OK" becomes NaN
 * and fails.
 */
const isCode200 = ({ status, code }: UnknownRecord) => Number(status ?? code ?? 200) === 200;

/** An image whose replacement is missing too can fail without end. */
function watchFailedResources() {
  let count = 0;
  const isFlooded = createFloodGate(() => count);
  watchResourceFailures((element) => {
    const url = resourceUrl(element);
    if (!url || url.includes(analyticsDomain) || isFlooded()) return;
    // Counts only what is logged. The flood gate reads the number through its callback.
    count++;
    const data = {
      p1: url.slice(0, maxResourceUrlLength),
      p2: element.tagName.toLowerCase(),
      ts: Date.now(),
    };
    // Without the queue the failure isn't logged. `ts` keeps the time of the failure, however late
    // the queue is worked off.
    window.VUZ_QUEUE?.push({ action: "log", arguments: ["resource_error", data] });
  });
}
