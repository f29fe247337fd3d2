import { asArray, asRecord, isObject, valueAt } from "../../shared/values/objects";
import { firstTag, isServerOnly } from "../fallback/slot-refill";
import type { Screen } from "../read-document";
import type { Requests } from "./types";

/** Tells each module which of its keys hold fallback data: in `fedata.bottomApp` and `fedata.failApp`. */
export function markFallbackData({ data, serverBottomApp, failApp }: Screen) {
  for (const [mark, paths] of Object.entries({ bottomApp: serverBottomApp, failApp })) {
    for (const path of paths ?? []) {
      const [moduleId = "", key, deeper] = String(path).split(".");
      const moduleData = valueAt(data, moduleId);
      if (key === undefined || deeper !== undefined || !isObject(moduleData)) continue;
      const marks = asRecord(moduleData.fedata);
      moduleData.fedata = { ...marks, [mark]: [...asArray(marks[mark]), key] };
    }
  }
}

/** Fills the slots that the service could not fill from their fallback files. A tag stays where that fails. */
export function refillFailedData({ dynamicReq }: Requests, { data, failApp = [] }: Screen) {
  async function refill(path: string) {
    const keys = String(path).split(".");
    const key = keys.pop() ?? "";
    const parent = asRecord(valueAt(data, ...keys));
    const tag = firstTag(valueAt(parent, key));
    if (!tag.__data_param || isServerOnly(tag)) return;
    const response = await dynamicReq(parent[key], { directUseBackup: true });
    if (response) parent[key] = response.data;
  }
  return Promise.all(failApp.map((path) => refill(path).catch(console.error)));
}
