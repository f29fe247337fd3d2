// What other areas may import, besides the published entries.

export type { ElevatorEntry } from "../platform/contracts/floors";
export type {
  FellowRequestInfo,
  Flag,
  ModuleId,
  PageInfo,
  PageTheme,
} from "../platform/contracts/page-info";
export type { FedataOptions } from "./client/types";
export type { FallbackOptions } from "./fallback/page-fallback";
export { normalizePageUrl, pageFallbackFile } from "./fallback/page-fallback";
export type { FailedSlot } from "./fallback/slot-refill";
export { failedPaths, failedSlots, requestSlot } from "./fallback/slot-refill";
export { cookieString, pageDataApi } from "./page-data-service";
export type { ModuleData, ModuleInfo, PageDocument, SysInfo } from "./page-document";
export { containerModuleId, dataModuleId, moduleKey } from "./page-document";
export { forcePageUrl, pageIdOf, parsePageUrl } from "./page-url";
export type { Screen } from "./read-document";
export { readPageDocument, repairPageDocument } from "./read-document";
export { createScreenFeed, watchForLastScreen } from "./screen-feed";
export { findTags } from "./slots/data-tag";
export { fetchInMiniProgram } from "./slots/requests/file-transports";
export { renewSeed } from "./stored-seed";
