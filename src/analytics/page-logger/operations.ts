import { getCdnPath, isInternational } from "./content-host";
import { getCookie } from "./cookies";
import { afterPageView, afterRecord, beforePageView, beforeRecord } from "./hooks";
import { page, quietly, tallyx, version } from "./logger";
import { appendMetaInfo, getMetaInfo, setMetaInfo } from "./meta-info";
import { getPvId, setPageSPM } from "./page-position";
import { launch, sendPV, updatePageProperties } from "./page-view";
import { send } from "./raw-beacon";
import { record, recordUdata } from "./record";

const operations: Record<string, (...values: any[]) => unknown> = {
  record,
  recordUdata,
  sendPV,
  launch,
  updatePageProperties,
  setPageSPM,
  setMetaInfo,
  appendMetaInfo,
  send,
  beforeSendPV: beforePageView.add,
  afterSendPV: afterPageView.add,
  beforeRecord: beforeRecord.add,
  afterRecord: afterRecord.add,
  isInternational,
  on,
  cloneDeep,
};

const reads: Record<string, (name: string) => unknown> = {
  getMetaInfo,
  getCdnPath,
  getCookie,
  getParam: (name) => page.Breezel?.getParam?.(name),
  getPvId,
};

/** Puts the logger's operations on `tallyx`. None of them throws; what can't be read is an empty text. */
export function addOperations() {
  for (const name of Object.keys(operations)) {
    tallyx[name] = (...values: unknown[]) => quietly(() => operations[name]!(...values));
  }
  for (const name of Object.keys(reads)) {
    tallyx[name] = (key: string) => quietly(() => reads[name]!(key)) ?? "";
  }
  tallyx.lver = version;
  tallyx.statoraDebug ??= false;
}

/** Listens without holding up scrolling. */
function on(element: EventTarget, event: string, handler: EventListener) {
  element.addEventListener(event, handler, { passive: /touch|mouse|scroll|wheel/i.test(event) });
}

function cloneDeep<T>(value: T): T {
  if (Array.isArray(value)) return value.map(cloneDeep) as T;
  if (Object.prototype.toString.call(value) !== "[object Object]") return value;
  const copy: any = {};
  for (const key of Object.keys(value as object)) copy[key] = cloneDeep((value as any)[key]);
  return copy;
}
