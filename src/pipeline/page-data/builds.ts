import { dataModuleId, pageDataApi } from "../../pagedata/api";
import { crossBorderFallbackHost } from "../../shared/settings/channel-pages";
import { crossBorderPageDataApi, reportToMonitor } from "./cross-border/monitor-reports";
import { sendAfterTavrixPrefetch } from "./cross-border/send-request";
import type { DataBuild } from "./data-build";
import { withPageOverrides } from "./data-options";
import { loadErrorPage, showErrorPage } from "./first-screen/error-page";
import { sendAfterContainerPrefetch } from "./request/container-prefetch";
import { anyPrefetchOf, gatewayPrefetchOf } from "./request/prefetch-marks";
import { markPageRequests } from "./request/request-marks";
import { fellowDelayMs, whenSecondScreenIsDue } from "./screens/fellow-trigger";

export const marketplaceData: DataBuild = {
  defaultApi: () => pageDataApi,
  extraParamsOption: "handlerExtraParam",
  withPageOverrides,
  defaultMethod: "GET",
  markRequests: markPageRequests,
  send: sendAfterContainerPrefetch,
  detailsFallbackReport: true,
  showErrorPage: ({ bottomFallbackUrl }) => showErrorPage(bottomFallbackUrl),
  honoursIgnoreOffline: true,
  prefetchOf: anyPrefetchOf,
  excludesOf: ({ modules }) => modules.map(dataModuleId),
  whenSecondScreenIsDue,
  transportOf: ({ gatxParam }) => ({ dataType: gatxParam?.dataType, type: gatxParam?.type }),
  reportsPluginFailures: true,
};

export const crossBorderData: DataBuild = {
  defaultApi: ({ useJumbrelGatx }) => (useJumbrelGatx ? pageDataApi : crossBorderPageDataApi),
  extraParamsOption: "extraParamsOfCurrentEnv",
  requestFields: { fcGroup: "lmg-fc-handler", fcName: "index" },
  send: sendAfterTavrixPrefetch,
  fallback: { bottomUrlPrefix: `//${crossBorderFallbackHost}/bottom`, keepsTrailingSlash: true },
  needsHostRequest: true,
  reportFailure: reportToMonitor,
  showErrorPage: () => loadErrorPage(),
  prefetchOf: gatewayPrefetchOf,
  excludesOf: ({ data = {} }) => Object.keys(data),
  marksEveryModule: true,
  whenSecondScreenIsDue: (_context, _first, onDue) => setTimeout(onDue, fellowDelayMs),
  transportOf: ({ gatxConfig }) => ({ dataType: gatxConfig?.dataType }),
};
