import { makePageViewId } from "../../../shared/page-view-id";
import { asArray, type UnknownRecord } from "../../../shared/values/objects";
import type { PageContext } from "../client-options";

/** Who fills the slot: "utcp", "srtv-lamp", "overseas"; everything else is the slot platform itself. */
export type RequestSource = string | undefined;

interface RequestItemConfig {
  ctx: PageContext;
  enableBackup?: boolean;
  params: UnknownRecord;
}

/** One slot of a request. */
export class RequestItem {
  declare readonly params: UnknownRecord;
  /** The parameters that tell the slot's fallback files apart, with their values. */
  declare readonly backupParams: UnknownRecord;
  declare readonly enableBackup: boolean;

  constructor({ params, enableBackup = true }: RequestItemConfig) {
    this.enableBackup = enableBackup;
    this.backupParams = {};
    this.params = { ...params, backupParams: this.normalizeBackupParams(params) };
  }

  get resId(): string {
    return String(this.params.resId ?? this.params.appId ?? "");
  }

  private normalizeBackupParams(params: UnknownRecord) {
    const { backupParams } = params;
    const names =
      typeof backupParams === "string" ? backupParams.split(",") : asArray(backupParams).map(String);
    const present = names.filter((name) => (params[name] ?? "") !== "");
    for (const name of present) this.backupParams[name] = params[name];
    return present;
  }
}

/** The slots that one call of the client requests. All requests of a page carry the page view's id. */
export class Request {
  constructor(
    readonly ctx: PageContext,
    readonly requestParams: UnknownRecord,
    readonly requestItems: RequestItem[],
    readonly requestSource: RequestSource,
  ) {
    requestParams.pvuuid ||= this.getOrGenPvuuid();
    requestParams.__pvuuid = requestParams.pvuuid;
  }

  private getOrGenPvuuid(): string {
    return (this.ctx.__pvuuid ||= makePageViewId());
  }
}
