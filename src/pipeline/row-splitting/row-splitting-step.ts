import type { AbilityContext, Store } from "../engine/ability-context";
import { expectsFurtherScreen } from "../shared/further-screens";
import { dataModuleId, type ModuleData, type ModuleInfo } from "../shared/page-data";
import { cutBeyond, firstScreenBudget } from "./first-screen-budget";
import type { ModuleClass } from "./module-class";
import { blockListOf, type ModuleRows, readModuleRows, releaseHeldRows } from "./module-rows";
import { editRows } from "./row-edits";
import { splitModule } from "./split-module";

interface Options {
  /** Milliseconds until the rows beyond the first screen follow; 800 by default. */
  pendingRowRenderTimeout?: number;
}

/** Pages whose first screen was cut to the budget. That happens once, also when the page starts over. */
const cutPages = new WeakSet<Store>();

/** Cuts the page's modules into rows, sorts the rows into blocks and holds back what is below the first screen. */
export default function splitRows(this: AbilityContext, { pendingRowRenderTimeout }: Options) {
  const { store } = this;
  const isNode = store.get("env.isNode");
  if (!store.get("modSplit.inited") && !isNode) {
    store.set("modSplit.inited", true);
    listenForEdits(this);
  }

  const rows = readModuleRows(store);
  releaseHeldRows(rows);
  const processed: ReturnType<typeof dataModuleId>[] = store.get("modSplit.processed") ?? [];
  const classes: Record<string, ModuleClass> = store.get("moduleDefineMap") ?? {};
  const data: ModuleData = store.get("pageData.data") ?? {};
  const page = { pageInfo: store.get("pageData.pageInfo"), sysInfo: store.get("pageData.sysInfo") };
  for (const moduleInfo of (store.get("pageData.modules") ?? []) as ModuleInfo[]) {
    const id = dataModuleId(moduleInfo);
    if (processed.includes(id)) continue;
    processed.push(id);
    const moduleClass = classes[moduleInfo.fullName];
    const own = splitModule(moduleInfo, moduleClass, data[id!] ?? {}, page);
    if (own.length) {
      moduleInfo.cellLength = own.length;
      rows[blockListOf(moduleClass)].push(...own);
    } else rows.emptyRowModIds.push(id);
  }

  if (!store.get("env.ignoreFirstScreenLimit") && !cutPages.has(store)) {
    cutPages.add(store);
    const isIOS = store.get("env.isIOS");
    const deviceLevel = store.get("env.deviceLevel");
    const budget = firstScreenBudget({ isNode, isIOS, deviceLevel }, isNode ? undefined : screen);
    rows.pendingBodyRows = cutBeyond(budget, rows.bodyModList);
    if (rows.pendingBodyRows.length && !expectsFurtherScreen(store)) {
      setTimeout(() => changeRows(this, releaseHeldRows), pendingRowRenderTimeout || 800);
    }
  }
  store.set("moduleRows", rows);
  store.set("modSplit.processed", processed);
}

/** Modules replace and append their own rows with the window event `optCell`. */
function listenForEdits(context: AbilityContext) {
  window.addEventListener("optCell", (event) => {
    const { detail } = event as CustomEvent;
    if (detail) changeRows(context, (rows) => editRows(rows, detail));
  });
}

/** Changes rows between two passes; when `change` says that it did, the page follows. */
function changeRows({ store, tube }: AbilityContext, change: (rows: ModuleRows) => boolean) {
  const rows = readModuleRows(store);
  if (!change(rows)) return;
  store.set("moduleRows", rows);
  tube.rerun?.();
}
