// Where the builds of the pipeline differ: the marketplace's, the cross-border mall's, and the earlier ones that
// older pages of either still load. Each entry file takes one record, and its bundle holds only what that names.
import { dataModuleId, pageDataApi } from "../pagedata/api";
import { splitModule } from "../render/api";
import { globalScope } from "../shared/runtime";
import { crossBorderFallbackHost } from "../shared/settings/channel-pages";
import type { EnvBuild } from "./environment/env-step";
import { crossBorderPageDataApi, reportToMonitor } from "./page-data/cross-border/monitor-reports";
import { sendAfterTavrixPrefetch } from "./page-data/cross-border/send-request";
import type { DataBuild } from "./page-data/data-build";
import { withPageOverrides } from "./page-data/data-options";
import { loadErrorPage, showErrorPage } from "./page-data/first-screen/error-page";
import { sendAfterContainerPrefetch } from "./page-data/request/container-prefetch";
import { anyPrefetchOf, gatewayPrefetchOf } from "./page-data/request/prefetch-marks";
import { markPageRequests } from "./page-data/request/request-marks";
import { fellowDelayMs, whenSecondScreenIsDue } from "./page-data/screens/fellow-trigger";
import { reportPageViewsToContainer } from "./page-view/container-page-enter";
import { logModuleExposures } from "./page-view/module-exposure";
import type { PageViewBuild } from "./page-view/page-spm-step";
import { sendEarlierReports, sendReports } from "./performance/follow-up/reports";
import type { PerformanceBuild } from "./performance/performance-plugin";
import {
  applyKnownHeights,
  crossBorderListFor,
  reportMissingClass,
  splitAndReport,
} from "./row-splitting/cross-border-rows";
import { blockAt, commonBlocks, crossBorderBlocks } from "./row-splitting/module-rows";
import type { RowsBuild } from "./row-splitting/place-modules";
import { hasPresetManifest, isPopup } from "./shared/tavrix";
import { messageOf, pushTubeError } from "./shared/tube-error";
import type { SolutionBuild } from "./solutions/solution";

/**
 * Empty on purpose of the type: code that reads a `SolutionBuild` must cope with both fields of
 * the cross-border record being absent.
 */
export const marketplaceSolution: SolutionBuild = {};

export const crossBorderSolution: SolutionBuild = {
  optionAliases: { "@orvq/tubes-lmg-ability-data-loader": "@orvq/tubes-vndq-ability-data" },
  guardsErrorPage: true,
};

export const marketplaceEnv: EnvBuild = {
  // A function rather than a value, so the global is read when the limit is checked and a page may
  // set it after this module has run.
  ignoresFirstScreenLimit: () => !!globalScope.__ignoreFirstScreenLimit,
  caches: true,
  takesServerLevel: true,
  asksLiveApp: true,
  // Only an explicit false in `inHckj` skips by itself. If it is undefined, the popup and manifest
  // checks decide.
  skipsContainer: ({ inHckj }) => inHckj === false || isPopup() || hasPresetManifest(),
  onContainerFailure(context, error) {
    const code = "tubes_env-ability_fetchTavrixEnvFailed";
    // An error without a usable message reports the code as its message, so the entry isn't blank.
    pushTubeError({ code, message: messageOf(error) || code });
    context.log?.("fetchTAVRIXEnv:failed", error);
  },
};

export const crossBorderEnv: EnvBuild = {
  ignoresFirstScreenLimit: () => !!globalScope.__ignoreFirstScreenLimit,
  caches: true,
  // The popup and preset manifest checks of the marketplace don't apply here; an undefined
  // `inHckj` doesn't skip.
  skipsContainer: ({ inHckj }) => inHckj === false,
  // The log is used through its `error` method here, while the other two environments call the log
  // itself as a function.
  onContainerFailure: (context, error) => context.log?.error("fetchTAVRIXEnv:failed", error),
};

/**
 * The one environment here that sets its own container timeout, 2000 ms. It sets neither `caches`
 * nor `skipsContainer`.
 */
export const olderEnv: EnvBuild = {
  // Stricter than the other two environments: a value of 1 would pass their `!!` but isn't `true`
  // here.
  ignoresFirstScreenLimit: () => globalScope._bzq_preload === true,
  asksLiveApp: true,
  containerTimeoutMs: 2000,
  onContainerFailure: (context, error) => context.log?.("fetchTAVRIXEnv时报错了", error),
};

export const marketplaceData: DataBuild = {
  defaultApi: () => pageDataApi,
  extraParamsOption: "handlerExtraParam",
  withPageOverrides,
  defaultMethod: "GET",
  markRequests: markPageRequests,
  send: sendAfterContainerPrefetch,
  detailsFallbackReport: true,
  // The fallback address comes from the page's own options; the cross-border build passes none.
  showErrorPage: ({ bottomFallbackUrl }) => showErrorPage(bottomFallbackUrl),
  honoursIgnoreOffline: true,
  prefetchOf: anyPrefetchOf,
  // Ids are derived from the module list, so they cover modules whether or not data has arrived
  // for them. `modules` has no default and must be an array.
  excludesOf: ({ modules }) => modules.map(dataModuleId),
  whenSecondScreenIsDue,
  // The object has both keys even without `gatxParam`; their values are then undefined.
  transportOf: ({ gatxParam }) => ({ dataType: gatxParam?.dataType, type: gatxParam?.type }),
  reportsPluginFailures: true,
};

/**
 * The fallback prefix starts with `//`, so it takes the scheme of the page that uses it.
 */
export const crossBorderData: DataBuild = {
  // A truthy `useJumbrelGatx` selects the same API as the marketplace; if it is left out, the
  // cross-border one is used.
  defaultApi: ({ useJumbrelGatx }) => (useJumbrelGatx ? pageDataApi : crossBorderPageDataApi),
  extraParamsOption: "extraParamsOfCurrentEnv",
  requestFields: { fcGroup: "lmg-fc-handler", fcName: "index" },
  send: sendAfterTavrixPrefetch,
  fallback: { bottomUrlPrefix: `//${crossBorderFallbackHost}/bottom`, keepsTrailingSlash: true },
  needsHostRequest: true,
  reportFailure: reportToMonitor,
  showErrorPage: () => loadErrorPage(),
  prefetchOf: gatewayPrefetchOf,
  // Excludes by the keys of the data at hand, not by the module list: data with keys `a` and `b`
  // gives `["a", "b"]`. Undefined data gives an empty list.
  excludesOf: ({ data = {} }) => Object.keys(data),
  marksEveryModule: true,
  // Both leading arguments are ignored: the second screen is due a fixed `fellowDelayMs` after
  // this call, whatever the first one did.
  whenSecondScreenIsDue: (_context, _first, onDue) => setTimeout(onDue, fellowDelayMs),
  // Reads `gatxConfig`, not the marketplace's `gatxParam`, and passes on no `type`.
  transportOf: ({ gatxConfig }) => ({ dataType: gatxConfig?.dataType }),
};

/** The marketplace's present pages take this one too: nothing else logs their modules' exposures. */
export const fullPageView: PageViewBuild = {
  logModuleExposures,
  reportToContainer: reportPageViewsToContainer,
};

/**
 * Names neither of the functions in the full record, so an entry that takes this one gets no
 * exposure logging or container reporting from it.
 */
export const olderPageView: PageViewBuild = { namesLogHostOnce: true };

export const marketplaceRows: RowsBuild = {
  blocks: commonBlocks,
  // Looks the position up in the same `commonBlocks` that `blocks` names. Change both together, or
  // lookups would return blocks from a different list.
  listFor: (_moduleInfo, { modulePosition }) => blockAt(commonBlocks, modulePosition),
  split: splitModule,
};

/**
 * Adds two hooks that the marketplace's record leaves out, so code that uses a `RowsBuild` must
 * treat `onMissingClass` and `onEdit` as optional.
 */
export const crossBorderRows: RowsBuild = {
  blocks: crossBorderBlocks,
  listFor: crossBorderListFor,
  split: splitAndReport,
  onMissingClass: reportMissingClass,
  onEdit: applyKnownHeights,
};

export const marketplacePerformance: PerformanceBuild = { followUp: sendReports };

/**
 * Differs in two ways that belong together: the `isEarlier` flag and the matching earlier set of
 * follow-up reports.
 */
export const olderPerformance: PerformanceBuild = { isEarlier: true, followUp: sendEarlierReports };
