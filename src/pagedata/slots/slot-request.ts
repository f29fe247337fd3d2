import { makePageViewId } from "../../shared/page-view-id";

type Params = Record<string, any>;

/** Who fills the slot: "utcp", "srtv-lamp", "overseas"; everything else is the slot platform itself. */
export type RequestSource = string | undefined;

export interface RequestItemConfig {
  ctx: Params;
  enableBackup?: boolean;
  params: Params;
}

/** One slot that is asked for. */
export class RequestItem {
  declare readonly params: Params;
  /** The parameters that tell the slot's stored copies apart, with their values. */
  declare readonly backupParams: Params;
  declare readonly enableBackup: boolean;

  constructor({ params, enableBackup = true }: RequestItemConfig) {
    this.enableBackup = enableBackup;
    this.backupParams = {};
    this.params = { ...params, backupParams: this.normalizeBackupParams(params) };
  }

  get resId(): string {
    return this.params.resId ?? this.params.appId;
  }

  private normalizeBackupParams(params: Params) {
    const { backupParams = [] } = params;
    const names: string[] = typeof backupParams === "string" ? backupParams.split(",") : backupParams;
    const kept = names.filter((name) => (params[name] ?? "") !== "");
    for (const name of kept) this.backupParams[name] = params[name];
    return kept;
  }
}

/** What one call of the client asks for. All requests of a page carry the page view's id. */
export class Request {
  constructor(
    readonly ctx: Params,
    readonly requestParams: Params,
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
