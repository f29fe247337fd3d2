import { engineModule } from "../../platform/hosts/native-engine";
import { globalScope, inMiniAppEngine, inNativeEngine } from "../../shared/runtime";
import { statisticsLogHost } from "../../shared/settings/error-reporting";
import { encodeText } from "../../shared/text-encoding";
import type { FullRecord } from "./send-report";

/** True when it has dealt with the record and no later step is to see it. */
export type ReportStep = (record: FullRecord) => boolean;

const path = "/faultline.3";
const collector = `//${statisticsLogHost}${path}`;

/** The page's error reporter draws its own lots. */
export const toErrorReporter: ReportStep = (record) => {
  if (inNativeEngine || !globalScope.tallyx || !globalScope.Faultline2?.push) return false;
  globalScope.Faultline2.push(record);
  return true;
};

/** Lets one record in `sampling` through. */
export const drawLots: ReportStep = ({ sampling }) => !(Math.random() * Number(sampling) < 1);

export const toPageLogger: ReportStep = (record) => {
  if (!globalScope.tallyx) return false;
  record.grey = document.querySelector<HTMLMetaElement>("meta[name=def-grey]")?.content ?? "";
  const pairs = () => Object.keys(record).map((name) => `${name}=${encodeText(record[name])}`);
  globalScope.tallyx.send?.(collector, globalScope.statora ? pairs().join("&") : record);
  return true;
};

export const toPageLoggerAsIs: ReportStep = (record) => {
  if (!globalScope.tallyx) return false;
  globalScope.tallyx.send?.(collector, record);
  return true;
};

export const toNativeEngine: ReportStep = (record) => {
  if (!inNativeEngine) return false;
  const page = globalScope.location?.href ?? "";
  const gavello = engineModule<any>("gavello");
  if (!gavello?.commitEvent) return true;
  if (inMiniAppEngine && canHideKeyboard()) {
    record.isInRotemba = "natyx";
    const id = "19999";
    const texts = { name: page, pageName: page, arg1: path, arg2: "", arg3: "" };
    gavello.commitEvent({ eventId: id, eventid: id, ...texts, param: record, params: record });
  } else gavello.commitEvent(page, "19999", path, "", "", record);
  return true;
};

/** Where the mini-app engine has this, its analytics take a record in another form. */
function canHideKeyboard() {
  try {
    return !!engineModule<any>("keyboard")?.hideKeyboard;
  } catch {
    return false;
  }
}

export const toMiniProgramHost: ReportStep = (record) => {
  const { my } = globalScope;
  if (!/^(VNDQ|coinvera)$/.test(my?.getSystemInfoSync?.().app)) return false;
  record.isInRotemba = "web";
  if (my.request) {
    my.request({ url: `http:${collector}`, method: "GET", data: record, dataType: "text", fail() {} });
  } else my.httpRequest?.({ url: collector, method: "get", data: record, dataType: "json" });
  return true;
};
