/*
 * Folds one service document into the `pageData` values of the store. Lists and maps are rebuilt
 * from the earlier values plus the new ones, while `fri`, `sysInfo` and `resultValue` are simply
 * replaced.
 */
import { isPlainObject } from "../../shared/objects";
import type { AbilityContext } from "../engine/ability-context";
import { dataModuleId, type ModuleInfo, type PageDocument } from "../shared/page-data";
import { markBackups } from "./backup-marks";

/** What the page's store holds before any data has come. */
export const emptyPageData = () => ({
  isFirstScreen: true,
  hasMoreModules: true,
  modules: [] as ModuleInfo[],
  excludes: [] as string[],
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

/** Adds one screen to the page's store: what came before stays. */
export function mergeScreen({ store }: AbilityContext, document: PageDocument | undefined) {
  const set = (key: string, value: unknown) => store.set(`pageData.${key}`, value);
  // No document means the end of the page; everything merged so far stays.
  if (!document) return set("hasMoreModules", false);
  const pageData = store.get("pageData") ?? {};
  const { data, traceId } = document;
  if (!Array.isArray(document.modules)) document.modules = [];
  // Cleans the document in place before its modules are read, because the id lookup and the index
  // below need real objects.
  document.modules = document.modules.filter(isPlainObject);
  set("resultValue", document);
  set("hasMoreModules", String(document.hasMoreModules) === "true");
  set("fri", document.fri);
  set("sysInfo", document.sysInfo);
  set("excludes", [...(pageData.excludes ?? []), ...document.modules.map(dataModuleId)].sort());
  // Merges by module id only: a repeated id gets its new data whole, not key by key.
  set("data", { ...pageData.data, ...data });
  const traces: Record<string, unknown> = { ...pageData.dataTraceMap };
  for (const id of Object.keys(data ?? {})) traces[id] = traceId;
  set("dataTraceMap", traces);
  markBackups(document);
  const modules: ModuleInfo[] = [...(pageData.modules ?? []), ...document.modules];
  modules.forEach((module, at) => {
    // Earlier modules keep their index; after two of them, the first new one gets 2.
    module.index ??= at;
  });
  set("modules", modules);
}
