import type { PageDocument } from "../../pagedata/api";
import { isPlainObject } from "../../shared/objects";
import type { AbilityContext } from "../engine/ability-context";
import { watchForReset } from "../shared/reset";
import { messageOf, pushTubeError } from "../shared/tube-error";
import type { DataOptions } from "./data-options";
import { showErrorPage } from "./first-screen/error-page";
import { redirectIfOffline } from "./first-screen/offline-redirect";
import {
  repairPageDocument,
  requestPageData,
  requestUrl,
  screenRequestOptions,
  withPageOverrides,
} from "./page-data-sources";
import { prepareGateway } from "./request/gateway-settings";
import { hasFailedData, refillFailedData } from "./screens/failed-data-refill";
import { followWithFellowScreens, type RequestScreen } from "./screens/fellow-screens";
import { emptyPageData, mergeScreen } from "./screens/store-merge";

declare global {
  interface Window {
    /** The first screen, when the shell brings it. */
    static_data?: unknown;
    /** With `dom`, the shell has already put the first screen's markup in place. */
    __prerender?: { dom?: unknown };
    __ignoreSSR?: boolean;
  }
}

/** Gets the page's first screen from the first source that has it, stores it, and schedules the next one. */
export default async function getFirstScreen(this: AbilityContext, options: DataOptions) {
  this.store.set("pageData", emptyPageData());
  const isStale = watchForReset(this.store);
  try {
    await loadFirstScreen(this, options, isStale);
  } catch (error) {
    if (isStale()) return;
    this.log?.("get first screen data error, will show error page", error);
    pushTubeError({
      code: "tubes_data-ability_fetchScreenDataError",
      message: messageOf(error) || "fetchScreenDataError",
    });
    showErrorPage(options.bottomFallbackUrl);
    this.suspend();
  }
}

async function loadFirstScreen(context: AbilityContext, declared: DataOptions, isStale: () => boolean) {
  const { store } = context;
  const url = requestUrl(declared);
  const options = withPageOverrides(declared, url);
  const requestOptions = screenRequestOptions(options);
  const requestScreen: RequestScreen = (params, overrides) =>
    requestPageData(context, { url, ...params }, { ...requestOptions, ...overrides });
  prepareGateway(options.gatxConfig, options.gatxApiName);

  context.hook("pageDataBeforeFirstScreen");
  const embedded = [window.static_data, store.get("ssr.data"), store.get("prender.data")].find(isPlainObject);
  const screen = embedded ? repairPageDocument(embedded) : await requestScreen();
  if (isStale()) return;

  if (window.__prerender?.dom || window.__ignoreSSR === true) delete screen.html;
  context.hook("pageDataAfGetFirstScreenDataBfStore", screen);
  redirectIfOffline(screen);
  store.set("pageData.pvuuid", screen.pvuuid);
  store.set("pageData.schemaVersion", screen.pageInfo?.schemaVersion);
  store.set("pageData.allUI", screen.allUI);
  store.set("pageData.pageInfo", screen.pageInfo);
  store.set("pageData.seed", screen.seed);

  const hasFailApp = hasFailedData(screen);
  if (hasFailApp) {
    await refillFailedData(context, screen);
    if (isStale()) return;
  }
  mergeScreen(store, screen);
  followWithFellowScreens(context, screen, options, requestScreen);
  context.hook("pageDataAfterFirstScreen", { hasFailApp, ...prefetchOf(screen) });
}

function prefetchOf({ isPrefetch, gatxPrefetch, prefetchType }: PageDocument) {
  const byGateway = String(gatxPrefetch) === "true";
  return {
    isPrefetch: isPrefetch === true || byGateway,
    prefetchType: prefetchType || (byGateway ? "gatx" : undefined),
  };
}
