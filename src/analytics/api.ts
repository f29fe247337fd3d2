// What other areas may import, besides the published entries.

/** For a bundle that only ever runs in a page: `StatoraWeb.create()` spares it the other environments. */
export { StatoraWeb } from "./universal/web";
