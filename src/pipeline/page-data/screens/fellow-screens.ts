import type { Screen } from "../../../pagedata/api";
import type { UnknownRecord } from "../../../shared/values/objects";
import type { AbilityContext } from "../../engine/ability-context";
import { endFurtherScreens, expectsFurtherScreen } from "../../shared/further-screens";
import type { DataBuild } from "../data-build";
import type { DataOptions } from "../data-options";
import type { PageDataRequestOptions } from "../request/page-data-request";
import { hasFailedData, refillFailedData } from "./failed-data-refill";
import { fellowDelayMs } from "./fellow-trigger";
import { mergeScreen } from "./store-merge";

/** Gets one screen of the page; `params` tell the service which. */
export type RequestScreen = (params?: UnknownRecord, options?: PageDataRequestOptions) => Promise<Screen>;

/** After the first screen: requests the others, its "fellow" screens, one by one, and has each of them shown. */
export function followWithFellowScreens(
  build: DataBuild,
  context: AbilityContext,
  first: Screen,
  options: DataOptions,
  requestScreen: RequestScreen,
) {
  const { store, tube, run } = context;
  if (!expectsFurtherScreen(store)) return;
  if (first.disableGetFellowScreen === true || options.data) {
    store.set("pageData.hasMoreModules", false);
    return;
  }

  let isStopped = false;
  const stop = () => {
    isStopped = true;
    if (!run?.isOver) endFurtherScreens(context);
  };
  window.addEventListener("stopPageDataRequest", stop, { once: true });

  async function requestNext() {
    if (isStopped || run?.isOver) return;
    try {
      const screen = await requestFellowScreen(context, requestScreen);
      if (run?.isOver) return;
      // A running pass may be waiting for code. It must not come upon modules whose code nobody has asked for.
      if (tube.rerun) tube.rerun(() => merge(screen));
      else merge(screen);
    } catch (error) {
      console.error("no further screen", error);
      stop();
    }
  }

  function merge(screen: Screen) {
    store.set("pageData.sequence", (store.get("pageData.sequence") || 1) + 1);
    mergeScreen(build, store, screen);
    // A screen that brings nothing would be requested again and again.
    if (isStopped || !screen.modules.length) store.set("pageData.hasMoreModules", false);
    context.hook("pageDataAfterFellowScreen");
    if (expectsFurtherScreen(store)) setTimeout(requestNext, fellowDelayMs);
  }

  build.whenSecondScreenIsDue(context, first, requestNext);
}

async function requestFellowScreen(context: AbilityContext, requestScreen: RequestScreen) {
  const { fri, excludes = [], pvuuid, schemaVersion, sequence } = context.store.get("pageData") ?? {};
  context.hook("pageDataBeforeFellowScreen");
  const screen = await requestScreen(
    {
      fri: JSON.stringify(fri),
      excludes: excludes.join(";"),
      pvuuid,
      schemaVersion,
      sequence,
      backupParams: "excludes,device",
    },
    // Apps prefetch only the first screen.
    { disablePrefetch: true },
  );
  if (hasFailedData(screen)) await refillFailedData(context, screen);
  return screen;
}
