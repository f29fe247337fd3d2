import type { AbilityContext, Store } from "../engine/ability-context";
import { expectsFurtherScreen } from "../shared/further-screens";
import { dataModuleId, type ModuleInfo } from "../shared/page-data";
import { cutBeyond, firstScreenBudget } from "./first-screen-budget";
import type { ModuleClass } from "./module-class";
import { blockListOf, readModuleRows, releaseHeldRows } from "./module-rows";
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
  if (!store.get("modSplit.inited") && !store.get("env.isNode")) {
    store.set("modSplit.inited", true);
    listenForEdits(this);
  }

  const rows = readModuleRows(store);
  releaseHeldRows(rows);
  const processed: ReturnType<typeof dataModuleId>[] = store.get("modSplit.processed") ?? [];
  const classes: Record<string, ModuleClass> = store.get("moduleDefineMap") ?? {};
  const { data = {}, pageInfo, sysInfo, modules = [] } = store.get("pageData") ?? {};
  for (const moduleInfo of modules as ModuleInfo[]) {
    const id = dataModuleId(moduleInfo);
    if (processed.includes(id)) continue;
    processed.push(id);
    const moduleClass = classes[moduleInfo.fullName];
    const own = splitModule(moduleInfo, moduleClass, data[id!] ?? {}, { pageInfo, sysInfo });
    if (own.length) {
      moduleInfo.cellLength = own.length;
      rows[blockListOf(moduleClass)].push(...own);
    } else rows.emptyRowModIds.push(id);
  }

  const env = store.get("env") ?? {};
  if (!env.ignoreFirstScreenLimit && !cutPages.has(store)) {
    cutPages.add(store);
    rows.pendingBodyRows = cutBeyond(
      firstScreenBudget(env, env.isNode ? undefined : screen),
      rows.bodyModList,
    );
    if (rows.pendingBodyRows.length && !expectsFurtherScreen(store)) {
      setTimeout(() => {
        if (releaseHeldRows(readModuleRows(store))) this.tube.rerun();
      }, pendingRowRenderTimeout || 800);
    }
  }
  store.set("moduleRows", rows);
  store.set("modSplit.processed", processed);
}

/** Modules replace and append their own rows with the window event `optCell`. */
function listenForEdits({ store, tube }: AbilityContext) {
  window.addEventListener("optCell", (event) => {
    const { detail } = event as CustomEvent;
    const rows = readModuleRows(store);
    if (detail && editRows(rows, detail)) tube.rerun();
  });
}
