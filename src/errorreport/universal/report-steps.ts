import { engineModule } from "../../platform/hosts/native-engine";
import { attempt } from "../../shared/guarded";
import { metaContent } from "../../shared/meta-tags";
import { globalScope, inMiniAppEngine, inNativeEngine } from "../../shared/runtime";
import { statisticsLogHost } from "../../shared/settings/error-reporting";
import { joinPairs } from "../../shared/urls/query";
import { encodeText } from "../../shared/values/text-encoding";
import type { FullRecord } from "./send-report";

/** True when it has handled the record and no later step is to see it. */
export type ReportStep = (record: FullRecord) => boolean;

/** The native engine's analytics module; its event is one object, or positional arguments. */
interface EngineAnalytics {
  commitEvent?(...event: unknown[]): void;
}

/** The analytics event id of custom records. */
const eventId = "19999";
const path = "/faultline.3";
const collectorUrl = `//${statisticsLogHost}${path}`;

/** The page's error reporter does its own sampling. */
export const toErrorReporter: ReportStep = (record) => {
  if (inNativeEngine || !globalScope.tallyx || !globalScope.Faultline2?.push) return false;
  globalScope.Faultline2.push(record);
  return true;
};

/** Lets one record in `sampling` through. */
export const applySampling: ReportStep = ({ sampling }) => !(Math.random() * Number(sampling) < 1);

export const toPageLogger: ReportStep = (record) => {
  if (!globalScope.tallyx) return false;
  record.grey = metaContent("def-grey") ?? "";
  globalScope.tallyx.send?.(collectorUrl, globalScope.statora ? joinPairs(record, encodeText) : record);
  return true;
};

export const toPageLoggerAsIs: ReportStep = (record) => {
  if (!globalScope.tallyx) return false;
  globalScope.tallyx.send?.(collectorUrl, record);
  return true;
};

export const toNativeEngine: ReportStep = (record) => {
  if (!inNativeEngine) return false;
  const page = globalScope.location?.href ?? "";
  const gavello = engineModule<EngineAnalytics | undefined>("gavello");
  if (!gavello?.commitEvent) return true;
  if (inMiniAppEngine && canHideKeyboard()) {
    record.isInRotemba = "natyx";
    const names = { name: page, pageName: page, arg1: path, arg2: "", arg3: "" };
    gavello.commitEvent({ eventId, eventid: eventId, ...names, param: record, params: record });
  } else gavello.commitEvent(page, eventId, path, "", "", record);
  return true;
};

/** Where the mini-app engine has this, its analytics take a record in another form. */
function canHideKeyboard() {
  return !!attempt(() => engineModule<{ hideKeyboard?: unknown }>("keyboard").hideKeyboard);
}

export const toMiniProgramHost: ReportStep = (record) => requestThroughHost("http:", record);
export const toMiniProgramHostSecurely: ReportStep = (record) => requestThroughHost("https:", record);

function requestThroughHost(scheme: string, record: FullRecord) {
  const { my } = globalScope;
  if (!my || !/^(VNDQ|coinvera)$/.test(my.getSystemInfoSync?.().app ?? "")) return false;
  record.isInRotemba = "web";
  if (my.request) {
    my.request({ url: scheme + collectorUrl, method: "GET", data: record, dataType: "text", fail() {} });
  } else my.httpRequest?.({ url: collectorUrl, method: "get", data: record, dataType: "json" });
  return true;
}
