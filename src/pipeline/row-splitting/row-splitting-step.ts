import { dataModuleId, type ModuleId } from "../../pagedata/api";
import type { RowEdit } from "../../platform/contracts/floors";
import {
  cutBeyond,
  editRows,
  findFirstRow,
  type ModuleClass,
  type ModuleRow,
  splitModule,
} from "../../render/api";
import type { AbilityContext, Store } from "../engine/ability-context";
import { expectsFurtherScreen } from "../shared/further-screens";
import { firstScreenBudget } from "./first-screen-budget";
import { blockFor, blocksOf, createModuleRows, type ModuleRows, releasePendingRows } from "./module-rows";

interface Options {
  /** Milliseconds until the rows beyond the first screen follow. */
  pendingRowRenderTimeout?: number;
}

const defaultPendingRowDelayMs = 800;

/** Pages whose first screen was cut to the budget. That happens once, whatever resets follow. */
const budgetedPages = new WeakSet<Store>();

/** Splits the page's modules into rows, sorts the rows into blocks and holds back what is below the first screen. */
export default function splitRows(this: AbilityContext, { pendingRowRenderTimeout }: Options) {
  const { store } = this;
  const env = store.get("env") ?? {};
  if (!store.get("modSplit.inited") && !env.isNode) {
    store.set("modSplit.inited", true);
    window.addEventListener("optCell", ({ detail }) => {
      if (detail) changeRows(this, (rows) => applyEdit(rows, detail));
    });
  }

  const rows = store.get("moduleRows") ?? createModuleRows();
  releasePendingRows(rows);
  splitNewModules(store, rows);

  if (!env.ignoreFirstScreenLimit && !budgetedPages.has(store)) {
    budgetedPages.add(store);
    rows.pendingBodyRows = cutBeyond(
      firstScreenBudget(env, env.isNode ? undefined : screen),
      rows.bodyModList,
    );
    if (rows.pendingBodyRows.length && !expectsFurtherScreen(store)) {
      setTimeout(
        () => changeRows(this, releasePendingRows),
        pendingRowRenderTimeout || defaultPendingRowDelayMs,
      );
    }
  }
  store.set("moduleRows", rows);
}

/** A module without a class doesn't count as processed: its code may only be late, so every pass tries again. */
function splitNewModules(store: Store, rows: ModuleRows) {
  const processed = store.get("modSplit.processed") ?? [];
  const { modules = [], data, pageInfo, sysInfo } = store.get("pageData") ?? {};
  const earlierIds = new Set<ModuleId | undefined>();
  for (const moduleInfo of modules) {
    const id = dataModuleId(moduleInfo);
    earlierIds.add(id).add(`${id}-floorTitle`);
    if (processed.includes(id)) continue;

    const moduleClass: ModuleClass | undefined = store.get("moduleDefineMap")?.[moduleInfo.fullName];
    if (!moduleClass) {
      if (rows.emptyRowModIds.includes(id)) continue;
      console.error(`can't get module class define of ${moduleInfo.fullName}`);
      rows.emptyRowModIds.push(id);
      continue;
    }

    processed.push(id);
    rows.emptyRowModIds = rows.emptyRowModIds.filter((other) => other !== id);
    const newRows = splitModule(moduleInfo, moduleClass, data?.[String(id)] ?? {}, { pageInfo, sysInfo });
    if (newRows.length) {
      moduleInfo.cellLength = newRows.length;
      insertAfterModules(blockFor(rows, moduleClass), earlierIds, newRows);
    } else rows.emptyRowModIds.push(id);
  }
  store.set("modSplit.processed", processed);
}

/** Usually that is the end of the block, but a late module finds those below it already there. */
function insertAfterModules(block: ModuleRow[], moduleIds: Set<ModuleId | undefined>, newRows: ModuleRow[]) {
  let index = block.length;
  while (index > 0 && !moduleIds.has(dataModuleId(block[index - 1]!.moduleInfo))) index--;
  block.splice(index, 0, ...newRows);
}

function applyEdit(rows: ModuleRows, edit: RowEdit) {
  // The first screen may end inside the module, and an edit needs all its rows in one place.
  const moduleInfo = findFirstRow(rows.bodyModList, edit.moduleId)?.moduleInfo;
  const isPartlyPending = rows.pendingBodyRows.some((row) => row.moduleInfo === moduleInfo);
  if (isPartlyPending) releasePendingRows(rows);
  return blocksOf(rows).some((block) => editRows(block, edit)) || isPartlyPending;
}

/** Changes rows outside a pass. When `change` returns true, the later steps run again. */
function changeRows({ store, tube }: AbilityContext, change: (rows: ModuleRows) => boolean) {
  const rows = store.get("moduleRows");
  if (!rows || !change(rows)) return;
  store.set("moduleRows", rows);
  tube.rerun?.();
}
