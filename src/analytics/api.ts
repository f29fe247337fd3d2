// What other areas may import, besides the published entries.

export type { Common as AnalyticsSdk, PageOptions } from "./universal/core/common";
/** For a bundle that only ever runs in a page: `StatoraWeb.create()` spares it the other environments. */
export { StatoraWeb } from "./universal/web";
