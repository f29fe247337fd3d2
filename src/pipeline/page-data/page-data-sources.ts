// What the plugin and the step of this ability share; a page loads it once for both.
export { fallbackOptions, requestAddress, screenRequestOptions, withPageOverrides } from "./data-options";
export { fetchFallbackDocument } from "./fallback-document";
export { pageDataApi, requestPageData } from "./page-data-request";
export { pageIdOf, readAddress } from "./page-query";
