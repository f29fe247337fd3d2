import type { FallbackOptions } from "../../../pagedata/api";
import type { UnknownRecord } from "../../../shared/values/objects";
import type { DataBuild } from "../data-build";
import { fetchFallbackDocument } from "./fallback-document";
import { type PageDataRequestOptions, type Requester, requestPageData } from "./page-data-request";

/** What the plugin and the step of one build share; a page loads it once for both. */
export const createDataSources = (build: DataBuild) => ({
  build,
  requestPageData: (requester: Requester, params?: UnknownRecord, options?: PageDataRequestOptions) =>
    requestPageData(build, requester, params, options),
  fetchFallbackDocument: (requester: Requester, url: string, options: FallbackOptions) =>
    fetchFallbackDocument(build, requester, url, options),
});

export type DataSources = ReturnType<typeof createDataSources>;
