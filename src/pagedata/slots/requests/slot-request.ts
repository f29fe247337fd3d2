import { makePageViewId } from "../../../shared/page-view-id";
import { asArray, type UnknownRecord } from "../../../shared/values/objects";
import type { ClientOptions, PageContext } from "../client-options";
import { mergeGlobalDynamicParamsToParams } from "../page-helpers";

/** A request for one slot, as listeners of "response-item" see it. */
export interface SlotRequest {
  ctx: PageContext;
  /** Who fills the slot: "utcp", "srtv-lamp", "overseas"; everything else is the slot platform itself. */
  requestSource: string | undefined;
  /** They win over the slot's own. All requests of a page carry the page view's id. */
  requestParams: UnknownRecord;
  requestItems: [SlotItem];
}

export interface SlotItem {
  /** The slot's id. */
  resId: string;
  params: UnknownRecord;
  /** The parameters that tell the slot's fallback files apart, with their values. */
  backupParams: UnknownRecord;
  /** Does the fallback file take the place of a failed response? */
  enableBackup: boolean;
}

export function createSlotRequest(
  ctx: PageContext,
  ownParams: UnknownRecord,
  { closeBackup }: ClientOptions,
  { requestParams = {}, requestSource }: Partial<SlotRequest>,
): SlotRequest {
  const pvuuid = requestParams.pvuuid || (ctx.__pvuuid ||= makePageViewId());
  return {
    ctx,
    requestSource,
    requestParams: { ...requestParams, pvuuid, __pvuuid: pvuuid },
    requestItems: [createSlotItem(mergeGlobalDynamicParamsToParams(ctx, ownParams), !closeBackup)],
  };
}

function createSlotItem(given: UnknownRecord, enableBackup: boolean): SlotItem {
  const named =
    typeof given.backupParams === "string"
      ? given.backupParams.split(",")
      : asArray(given.backupParams).map(String);
  const names = named.filter((name) => (given[name] ?? "") !== "");
  const backupParams: UnknownRecord = {};
  for (const name of names) backupParams[name] = given[name];
  const id = given.resId ?? given.appId;
  const params = { ...given, resId: id, backupParams: names };
  return { resId: String(id ?? ""), params, backupParams, enableBackup };
}
