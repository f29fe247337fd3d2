import { dataModuleId, maxEmptyScreens, type Screen } from "../../../pagedata/api";
import { watchLine } from "../../../shared/async/line-return";
import { createPageEnd } from "../../../shared/page-end";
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

/** A request that takes longer is announced at the page's end. */
const quietMs = 1000;

/**
 * After the first screen: requests the others, its "fellow" screens, one by one, and has each of them shown. One
 * that fails is asked for again when the line is back, or the visitor comes to the page's end.
 */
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

  let state: "waiting" | "requesting" | "failed" | "stopped" = "waiting";
  let emptyScreens = 0;
  /** What the page's end says of a screen that is late or has failed. */
  let end: "loading" | "failed" | undefined;
  const whenLineIsBack = watchLine();
  const pageEnd = createPageEnd(retry);
  function showEnd(what = end) {
    end = what;
    if (!end || run?.isOver) return;
    // Rows that were to come with that screen don't wait any longer.
    if (store.get("moduleRows")?.pendingBodyRows.length) tube.rerun?.();
    // In the drawer layout the page's end is that of the drawer.
    const container = document.getElementById("drawer-container") ?? document.getElementById("root");
    // A blank page has a notice of its own, and what is pre-loaded has no visitor yet.
    if (container && !lacksAllCode(store) && !store.get("prender.isUnseen")) pageEnd.show(end, container);
  }
  function removeEnd() {
    end = undefined;
    pageEnd.remove();
  }
  // The first floors may come after that.
  context.hook("afterModuleRender", () => showEnd());

  const stop = () => {
    state = "stopped";
    removeEnd();
    if (run?.isOver || !expectsFurtherScreen(store)) return;
    store.set("pageData.hasMoreModules", false);
    // What waits for a complete page hears of it at the end of a pass.
    tube.rerun?.();
  };
  window.addEventListener("stopPageDataRequest", stop, { once: true });

  function retry() {
    if (state === "failed") requestNext();
  }

  async function requestNext() {
    if (state === "stopped" || state === "requesting" || run?.isOver) return;
    const isRetry = state === "failed";
    state = "requesting";
    const announcement = setTimeout(showEnd, isRetry ? 0 : quietMs, "loading");
    try {
      const screen = await requestFellowScreen(context, requestScreen);
      if (run?.isOver) return;
      // Passes see whole screens: one that is under way goes on with those that it began with.
      if (tube.rerun) tube.rerun(() => merge(screen));
      else merge(screen);
    } catch (error) {
      console.error("no further screen", error);
      if (state !== "requesting" || run?.isOver) return;
      state = "failed";
      showEnd(state);
      whenLineIsBack(retry);
    } finally {
      clearTimeout(announcement);
      if (state !== "failed" || run?.isOver) removeEnd();
    }
  }

  function merge(screen: Screen) {
    const { modules = [], excludes = [] } = store.get("pageData") ?? {};
    const knownIds = modules.map(dataModuleId);
    // The cross-border service repeats a module that came without data, and goes on once that is there.
    const bringsNothing =
      screen.modules.every((module) => knownIds.includes(dataModuleId(module))) &&
      build.excludesOf(screen).every((id) => excludes.includes(id));
    store.set("pageData.sequence", (store.get("pageData.sequence") || 1) + 1);
    emptyScreens = bringsNothing ? emptyScreens + 1 : 0;
    mergeScreen(build, store, screen);
    if (state === "stopped" || emptyScreens === maxEmptyScreens) store.set("pageData.hasMoreModules", false);
    else state = "waiting";
    context.hook("pageDataAfterFellowScreen");
    if (expectsFurtherScreen(store)) setTimeout(requestNext, context.isReturning?.() ? 0 : fellowDelayMs);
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
