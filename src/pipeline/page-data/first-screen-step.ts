import { repairPageDocument } from "../../pagedata/api";
import { watchLine } from "../../shared/async/line-return";
import { openAnew } from "../../shared/open-anew";
import { globalScope, onServer } from "../../shared/runtime";
import { isPlainObject } from "../../shared/values/objects";
import type { AbilityContext, AbilityFunction } from "../engine/ability-context";
import { prefetchCode } from "../shared/module-code";
import { messageOf, pushTubeError } from "../shared/tube-error";
import { type DataOptions, requestUrl, screenRequestOptions } from "./data-options";
import { redirectIfOffline } from "./first-screen/offline-redirect";
import type { DataSources } from "./request/data-sources";
import { prepareGateway } from "./request/gateway-settings";
import { completeScreen, hasFailedData } from "./screens/failed-data-refill";
import { followWithFellowScreens, type RequestScreen } from "./screens/fellow-screens";
import { emptyPageData, mergeScreen } from "./screens/store-merge";

declare global {
  interface Window {
    /** The first screen, when the shell brings it. */
    static_data?: unknown;
    __ignoreSSR?: boolean;
  }
}

/** The step gets the first screen from the first source that has it, stores it, and schedules the next one. */
export function createDataStep(sources: DataSources): AbilityFunction<DataOptions> {
  return async function getFirstScreen(options) {
    const { run } = this;
    const whenLineIsBack = onServer ? undefined : watchLine();
    this.store.set("pageData", emptyPageData());
    try {
      await loadFirstScreen(sources, this, options);
    } catch (error) {
      if (run?.isOver) return;
      if (onServer) throw error;
      this.log?.("get first screen data error, will show error page", error);
      sources.build.reportFailure?.("fallback", error, requestUrl(options));
      pushTubeError({
        code: "tubes_data-ability_fetchScreenDataError",
        message: messageOf(error) || "fetchScreenDataError",
      });
      sources.build.showErrorPage(options);
      this.suspend();
      // The error page may be another script's, and there is nothing to lose.
      whenLineIsBack?.(() => openAnew(() => !run?.isOver));
    }
  };
}

async function loadFirstScreen(sources: DataSources, context: AbilityContext, declared: DataOptions) {
  const { build } = sources;
  const { store, run } = context;
  const url = requestUrl(declared);
  const options = build.withPageOverrides?.(declared, url) ?? declared;
  const requestOptions = screenRequestOptions(options, build);
  const requestScreen: RequestScreen = (params, overrides) =>
    sources.requestPageData(context, { url, ...params }, { ...requestOptions, ...overrides });
  prepareGateway(options.gatxConfig, build.markRequests?.(options.gatxApiName));

  context.hook("pageDataBeforeFirstScreen");
  const embedded = [globalScope.static_data, store.get("ssr.data"), store.get("prender.data")].find(
    isPlainObject,
  );
  const screen = embedded ? repairPageDocument(embedded) : await requestScreen();
  if (run?.isOver) return;
  if (embedded && screen.sysInfo) screen.sysInfo.receivedAt ??= globalScope.docStartTime;

  // A page that was rendered from a snapshot has its markup already.
  if (globalScope.__prerender?.dom || globalScope.__ignoreSSR === true) delete screen.html;
  context.hook("pageDataAfGetFirstScreenDataBfStore", screen);
  if (!onServer) redirectIfOffline(screen, !!build.honoursIgnoreOffline);
  store.set("pageData.pvuuid", screen.pvuuid);
  store.set("pageData.schemaVersion", screen.pageInfo?.schemaVersion);
  store.set("pageData.allUI", screen.allUI);
  store.set("pageData.pageInfo", screen.pageInfo);
  store.set("pageData.seed", screen.seed);
  if (!onServer) prefetchCode(context, screen.modules);

  const hasFailApp = hasFailedData(screen);
  if (hasFailApp) {
    await completeScreen(context, screen);
    if (run?.isOver) return;
  }
  mergeScreen(build, store, screen);
  if (!onServer) followWithFellowScreens(build, context, screen, options, requestScreen);
  context.hook("pageDataAfterFirstScreen", { hasFailApp, ...build.prefetchOf(screen) });
}
