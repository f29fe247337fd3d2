import type { AbilityContext } from "../engine/ability-context";
import { endFurtherScreens, expectsFurtherScreen } from "../shared/further-screens";
import type { PageDocument } from "../shared/page-data";
import type { DataOptions } from "./data-options";
import { hasFailedData, refillFailedData } from "./failed-data-refill";
import { whenSecondScreenIsDue } from "./fellow-trigger";
import type { PageDataRequestOptions } from "./page-data-request";
import { mergeScreen } from "./store-merge";

/** Gets one screen of the page; `params` tell the service which. */
export type RequestScreen = (params?: object, options?: PageDataRequestOptions) => Promise<PageDocument>;

const pause = 800;

/** Ends the wait for further screens. */
let callOff = () => {};

if (typeof window !== "undefined") window.addEventListener("stopPageDataRequest", () => callOff());

/** After the first screen: gets the others one by one and has each of them shown. */
export function followWithFellowScreens(
  context: AbilityContext,
  first: PageDocument,
  options: DataOptions,
  requestScreen: RequestScreen,
) {
  const { store } = context;
  if (!expectsFurtherScreen(store)) return;
  if (first.disableGetFellowScreen === true || options.data) {
    store.set("pageData.hasMoreModules", false);
    return;
  }

  const pageData = store.get("pageData");
  const isOutdated = () => store.get("pageData") !== pageData;
  let isCalledOff = false;
  callOff = () => {
    isCalledOff = true;
    if (!isOutdated()) endFurtherScreens(context);
  };

  const next = async () => {
    if (isCalledOff || isOutdated()) return;
    try {
      const document = await requestFellowScreen(context, requestScreen);
      if (isOutdated()) return;
      pageData.sequence = (pageData.sequence || 1) + 1;
      mergeScreen(context, document);
      // A screen that brings nothing would be asked for again and again.
      if (isCalledOff || !document.modules!.length) pageData.hasMoreModules = false;
      context.hook("pageDataAfterFellowScreen");
      context.tube.rerun?.();
      if (pageData.hasMoreModules) setTimeout(next, pause);
    } catch (error) {
      console.error("no further screen", error);
      if (!isOutdated()) endFurtherScreens(context);
    }
  };
  whenSecondScreenIsDue(context, first, next);
}

async function requestFellowScreen(context: AbilityContext, requestScreen: RequestScreen) {
  const { fri, excludes, pvuuid, schemaVersion, sequence } = context.store.get("pageData");
  context.hook("pageDataBeforeFellowScreen");
  const document = await requestScreen(
    {
      fri: JSON.stringify(fri),
      excludes: excludes.join(";"),
      pvuuid,
      schemaVersion,
      sequence,
      backupParams: "excludes,device",
    },
    // An app has only the first screen ahead.
    { disablePrefetch: true },
  );
  if (hasFailedData(document)) await refillFailedData(context, document);
  return document;
}
