import { createScreenFeed, type Screen, watchForLastScreen } from "../../../pagedata/api";
import type { UnknownRecord } from "../../../shared/values/objects";
import type { AbilityContext } from "../../engine/ability-context";
import { expectsFurtherScreen } from "../../shared/further-screens";
import { lacksAllCode } from "../../shared/missing-code";
import { prefetchCode } from "../../shared/module-code";
import type { DataBuild } from "../data-build";
import type { DataOptions } from "../data-options";
import type { PageDataRequestOptions } from "../request/page-data-request";
import { completeScreen, hasFailedData } from "./failed-data-refill";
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

  const isOver = () => run?.isOver || !expectsFurtherScreen(store);
  const isFollowed = watchForLastScreen();
  isFollowed(first);
  const feed = createScreenFeed(() => {
    if (isOver()) return undefined;
    // Rows that were to come with the next screen don't wait any longer.
    if (store.get("moduleRows")?.pendingBodyRows.length) tube.rerun?.();
    // A blank page has a notice of its own, and what is pre-loaded has no visitor yet.
    if (lacksAllCode(store) || store.get("prender.isUnseen")) return undefined;
    // In the drawer layout the page's end is that of the drawer.
    return document.getElementById("drawer-container") ?? document.getElementById("root");
  });
  // The first floors may come after a failure.
  context.hook("afterModuleRender", () => feed.showEnd());

  const stop = () => {
    if (isOver()) return;
    store.set("pageData.hasMoreModules", false);
    feed.showEnd();
    // What waits for a complete page hears of it at the end of a pass.
    tube.rerun?.();
  };
  window.addEventListener("stopPageDataRequest", stop, { once: true });

  async function requestNext() {
    const screen = await feed.untilThere(async () =>
      isOver() ? undefined : requestFellowScreen(context, requestScreen),
    );
    if (!screen || run?.isOver) return;
    // Passes see whole screens: one that is under way goes on with those that it began with.
    if (tube.rerun) tube.rerun(() => merge(screen));
    else merge(screen);
  }

  function merge(screen: Screen) {
    const isLast = isOver() || !isFollowed(screen);
    store.set("pageData.sequence", (store.get("pageData.sequence") || 1) + 1);
    mergeScreen(build, store, screen);
    if (isLast) store.set("pageData.hasMoreModules", false);
    context.hook("pageDataAfterFellowScreen");
    if (!isLast) setTimeout(requestNext, context.isReturning?.() ? 0 : fellowDelayMs);
  }

  // After the hooks of the first screen.
  if (context.isReturning?.()) setTimeout(requestNext);
  else build.whenSecondScreenIsDue(context, first, requestNext);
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
  prefetchCode(context, screen.modules);
  if (hasFailedData(screen)) await completeScreen(context, screen);
  return screen;
}
