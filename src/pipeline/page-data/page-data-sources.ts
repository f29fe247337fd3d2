// What the plugin and the step of this ability share; a page loads it once for both.
export { pageDataApi, pageIdOf, parsePageUrl, repairPageDocument } from "../../pagedata/api";
export { fallbackOptions, requestUrl, screenRequestOptions, withPageOverrides } from "./data-options";
export { fetchFallbackDocument } from "./request/fallback-document";
export { requestPageData } from "./request/page-data-request";
