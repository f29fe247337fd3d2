import { isPlainObject } from "../../shared/objects";
import { getCdnPath, isInternational } from "./content-host";
import { getCookie } from "./cookies";
import { afterPageView, afterRecord, beforePageView, beforeRecord } from "./hooks";
import { page, quietly, state, tallyx, version } from "./logger";
import { appendMetaInfo, getMetaInfo, readMetaTags, setMetaInfo } from "./meta-info";
import { getPvId, readPagePosition, setPageSPM } from "./page-position";
import { announcePageView, launch, sendPV, sendUnasked, updatePageProperties } from "./page-view";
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
  for (const name of Object.keys(operations)) tallyx[name] = offered(operations[name]!);
  for (const name of Object.keys(reads)) tallyx[name] = offered(reads[name]!, "");
  state._sendPV = sendUnasked;
  state._sendPseudo = announcePageView;
  tallyx.lver = version;
  tallyx.statoraDebug ??= false;
}

const offered =
  (operation: (...values: any[]) => unknown, otherwise?: string) =>
  (...values: unknown[]) =>
    quietly(() => {
      prepare();
      return operation(...values);
    }) ?? otherwise;

let isPrepared = false;

/** Reads what the page's markup says: in its turn, or earlier for a script that calls an operation already. */
export function prepare() {
  if (isPrepared) return;
  isPrepared = true;
  readMetaTags();
  readPagePosition();
}

/** Listens without holding up scrolling. */
function on(element: EventTarget, event: string, handler: EventListener) {
  element.addEventListener(event, handler, { passive: /touch|mouse|scroll|wheel/i.test(event) });
}

function cloneDeep<T>(value: T): T {
  if (Array.isArray(value)) return value.map(cloneDeep) as T;
  if (!isPlainObject(value)) return value;
  const copy: any = {};
  for (const key of Object.keys(value)) copy[key] = cloneDeep(value[key]);
  return copy;
}
