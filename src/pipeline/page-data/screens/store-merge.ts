import type { Screen } from "../../../pagedata/api";
import { onServer } from "../../../shared/runtime";
import { isTrue } from "../../../shared/values/flags";
import type { Store } from "../../engine/ability-context";
import type { PageData } from "../../engine/store-values";
import type { DataBuild } from "../data-build";
import { markFallbackData } from "./fallback-marks";

/** What the store holds before any data has come. */
export const emptyPageData = (): PageData => ({
  isFirstScreen: true,
  hasMoreModules: true,
  modules: [],
  excludes: [],
  pvuuid: "",
  schemaVersion: "",
  sequence: 1,
  allUI: [],
  fri: {},
  pageInfo: {},
  seed: {},
  data: {},
  dataTraceMap: {},
});

/** Adds one screen to the store: what came before stays. */
export function mergeScreen(build: DataBuild, store: Store, screen: Screen | undefined) {
  if (!screen) return store.set("pageData.hasMoreModules", false);
  const before = store.get("pageData") ?? emptyPageData();
  store.set("pageData.resultValue", screen);
  store.set("pageData.hasMoreModules", isTrue(screen.hasMoreModules));
  // The floor titles' code may come later than several screens.
  if (before.fri && before.fri !== store.get("floorTitle.fri")) {
    store.set("floorTitle.missedFri", [...(store.get("floorTitle.missedFri") ?? []), before.fri]);
  }
  store.set("pageData.fri", screen.fri);
  // A module whose code comes late still has to know the server's time.
  if (screen.sysInfo && !onServer) screen.sysInfo.receivedAt ??= Date.now();
  store.set("pageData.sysInfo", screen.sysInfo);
  store.set("pageData.excludes", [...before.excludes, ...build.excludesOf(screen)].sort());
  store.set("pageData.data", { ...before.data, ...screen.data });
  const traceIds = { ...before.dataTraceMap };
  for (const id of Object.keys(screen.data ?? {})) traceIds[id] = screen.traceId;
  store.set("pageData.dataTraceMap", traceIds);
  markFallbackData(screen, build.marksEveryModule);
  const modules = [...before.modules, ...screen.modules];
  modules.forEach((module, at) => {
    module.index ??= at;
  });
  store.set("pageData.modules", modules);
}
