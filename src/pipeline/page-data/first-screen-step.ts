import type { AbilityContext } from "../engine/ability-context";
import type { PageDocument } from "../shared/page-data";
import { pushTubeError } from "../shared/tube-error";
import type { DataOptions } from "./data-options";
import { showErrorPage } from "./error-page";
import { hasFailedData, refillFailedData } from "./failed-data-refill";
import { followWithFellowScreens, type RequestScreen } from "./fellow-screens";
import { prepareGateway } from "./gateway-settings";
import { leaveIfOffline } from "./offline-redirect";
import {
  requestAddress,
  requestPageData,
  screenRequestOptions,
  withPageOverrides,
} from "./page-data-sources";
import { page } from "./page-globals";
import { emptyPageData, mergeScreen } from "./store-merge";

/** Gets the page's first screen from the first source that has it, stores it, and sets the others going. */
export default async function (this: AbilityContext, given: DataOptions) {
  const { store } = this;
  const url = requestAddress(given);
  const options = withPageOverrides(given, url);
  const requestOptions = screenRequestOptions(options);
  const requestScreen: RequestScreen = (params, more) =>
    requestPageData(this, { url, ...params }, { ...requestOptions, ...more });
  prepareGateway(options.gatxConfig, options.gatxApiName);
  const pageData = emptyPageData();
  store.set("pageData", pageData);
  /** The page has started over in the meantime: what comes now belongs to nobody. */
  const isOutdated = () => store.get("pageData") !== pageData;

  this.hook("pageDataBeforeFirstScreen");
  let document: PageDocument;
  try {
    document =
      page.static_data || store.get("ssr.data") || store.get("prender.data") || (await requestScreen());
  } catch (error) {
    if (!isOutdated()) giveUp(this, error, options);
    return;
  }
  if (isOutdated()) return;

  if (page.__prerender?.dom || page.__ignoreSSR === true) delete document.html;
  this.hook("pageDataAfGetFirstScreenDataBfStore", document);
  leaveIfOffline(document);
  const { pageInfo, pvuuid, allUI, seed } = document;
  Object.assign(pageData, { pvuuid, schemaVersion: pageInfo?.schemaVersion, allUI, pageInfo, seed });

  const hasFailApp = hasFailedData(document);
  if (hasFailApp) {
    await refillFailedData(this, document);
    if (isOutdated()) return;
  }
  mergeScreen(this, document);
  followWithFellowScreens(this, document, options, requestScreen);
  this.hook("pageDataAfterFirstScreen", { hasFailApp, ...prefetchOf(document) });
}

function giveUp(context: AbilityContext, error: unknown, { bottomFallbackUrl }: DataOptions) {
  context.log?.("get first screen data error, will show error page", error);
  pushTubeError({
    code: "tubes_data-ability_fetchScreenDataError",
    message: (error as Error)?.message || "fetchScreenDataError",
  });
  showErrorPage(bottomFallbackUrl);
  context.suspend();
}

function prefetchOf({ isPrefetch, gatxPrefetch, prefetchType }: PageDocument) {
  const byGateway = String(gatxPrefetch) === "true";
  return {
    isPrefetch: isPrefetch === true || byGateway,
    prefetchType: prefetchType || (byGateway ? "gatx" : undefined),
  };
}
