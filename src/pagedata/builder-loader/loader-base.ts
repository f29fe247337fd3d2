/*
 * Carries paging state from one screen to the next. The first screen's response supplies the
 * page-view id, the schema version and whether more follows; later requests send these back with a
 * rising sequence number. The first screen must have resolved before a later one is asked for,
 * since `isFirstScreen` changes only then.
 */
import type { Flag } from "../../platform/contracts/page-info";
import { isFalse } from "../../shared/values/flags";
import { screenOf } from "./requests";
import type { CallOptions, RequestParams, ScreenResponse } from "./types";

/** Keeps count of a page's screens; where they come from is the subclass's business. */
export abstract class PageDataLoaderBase {
  isFirstScreen = true;
  hasMoreModules: Flag | undefined = true;
  moduleIdList: unknown;
  excludes?: string;
  pvuuid: string | null = null;
  schemaVersion: string | null = null;
  /**
   * The first screen counts as 1, so the first later request is sent as 2.
   */
  sequence = 1;

  abstract request(params: RequestParams, options?: CallOptions): Promise<ScreenResponse>;

  async getFirstScreenData(params?: RequestParams, options?: CallOptions) {
    const response = await this.request(params ?? {}, options);
    const screen = screenOf(response);
    if (screen) {
      this.hasMoreModules = screen.hasMoreModules;
      this.pvuuid = screen.pvuuid ?? null;
      this.schemaVersion = screen.pageInfo?.schemaVersion ?? null;
    }
    // Not reached when the request rejects, so a repeated call is still a first screen.
    this.isFirstScreen = false;
    return response;
  }

  /** Returns nothing, not even a promise, when no screen follows or the parameters don't say which. */
  getFellowScreenData(params: RequestParams = {}, options?: CallOptions) {
    this.moduleIdList = params.moduleIdList || params.fri;
    // Unlike the module list, `excludes` is remembered from the call before when it isn't given.
    this.excludes = params.excludes || this.excludes;
    const { hasMoreModules, moduleIdList, excludes, pvuuid, schemaVersion } = this;
    if (!hasMoreModules || isFalse(hasMoreModules) || !moduleIdList || !excludes) return undefined;
    const sequence = ++this.sequence;
    // These override the caller's parameters. An unknown `pvuuid` or `schemaVersion` is left out
    // rather than sent as null, so a value of the caller's survives.
    const paging = { excludes, ...(pvuuid && { pvuuid }), ...(schemaVersion && { schemaVersion }), sequence };
    return this.request({ ...params, ...paging }, options).then((response) => {
      this.hasMoreModules = screenOf(response)?.hasMoreModules ?? this.hasMoreModules;
      return response;
    });
  }
}
