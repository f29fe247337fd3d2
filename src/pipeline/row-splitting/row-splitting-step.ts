import { dataModuleId, type ModuleInfo } from "../../pagedata/api";
import type { RowEdit } from "../../platform/contracts/floors";
import { cutBeyond, editRows, findFirstRow } from "../../render/api";
import { globalScope } from "../../shared/runtime";
import type { AbilityContext, AbilityFunction, Store } from "../engine/ability-context";
import { keepAnnouncedTitles } from "../floor-titles/announced-titles";
import { expectsFurtherScreen } from "../shared/further-screens";
import { firstScreenBudget } from "./first-screen-budget";
import { createModuleRows, listsOf, type ModuleRows, releasePendingRows } from "./module-rows";
import { placeModules, type RowsBuild } from "./place-modules";

interface Options {
  /** Milliseconds until the rows beyond the first screen follow, where no further screen does. */
  pendingRowRenderTimeout?: number;
}

const defaultPendingRowDelayMs = 800;

/** Pages whose first screen was cut to the budget. That happens once, whatever resets follow. */
const budgetedPages = new WeakSet<Store>();

/** The step splits the page's modules into rows, sorts them into blocks and holds back what is below the first screen. */
export function createRowStep(build: RowsBuild): AbilityFunction<Options> {
  return function splitRows({ pendingRowRenderTimeout }) {
    const { store } = this;
    const env = store.get("env") ?? {};
    if (!store.get("modSplit.inited") && !env.isNode) {
      store.set("modSplit.inited", true);
      window.addEventListener("optCell", ({ detail }) => {
        if (detail) changeRows(this, (rows) => applyEdit(build, rows, detail));
      });
      keepAnnouncedTitles(store);
    }

    const rows = store.get("moduleRows") ?? createModuleRows(build.blocks);
    const processed = store.get("modSplit.processed") ?? [];
    releasePendingRows(rows);
    const incomplete = store.get("pageData.incomplete") ?? [];
    const isUnderWay = (moduleInfo: ModuleInfo) =>
      incomplete.includes(String(dataModuleId(moduleInfo))) || !!this.module.isUnderWay?.(moduleInfo);
    placeModules(
      build,
      store.get("pageData") ?? {},
      store.get("moduleDefineMap") ?? {},
      rows,
      processed,
      isUnderWay,
    );
    store.set("modSplit.processed", processed);

    if (!env.ignoreFirstScreenLimit && !budgetedPages.has(store)) {
      budgetedPages.add(store);
      const budget = this.isReturning?.()
        ? Number.POSITIVE_INFINITY
        : firstScreenBudget(env, globalScope.screen);
      rows.pendingBodyRows = cutBeyond(budget, rows.bodyModList);
      // Otherwise they come with the next screen, or when that is late (`fellow-screens.ts`).
      if (rows.pendingBodyRows.length && !env.isNode && !expectsFurtherScreen(store)) {
        const delayMs = pendingRowRenderTimeout || defaultPendingRowDelayMs;
        setTimeout(() => changeRows(this, releasePendingRows), delayMs);
      }
    }
    store.set("moduleRows", rows);
  };
}

function applyEdit(build: RowsBuild, rows: ModuleRows, edit: RowEdit) {
  // The first screen may end inside the module, and an edit needs all its rows in one place.
  const moduleInfo = findFirstRow(rows.bodyModList, edit.moduleId)?.moduleInfo;
  const isPartlyPending = rows.pendingBodyRows.some((row) => row.moduleInfo === moduleInfo);
  if (isPartlyPending) releasePendingRows(rows);
  const edited = listsOf(rows).find((list) => editRows(list, edit));
  if (edited) build.onEdit?.(edited);
  return !!edited || isPartlyPending;
}

/** Changes rows outside a pass. When `change` returns true, the later steps run again. */
function changeRows({ store, tube }: AbilityContext, change: (rows: ModuleRows) => boolean) {
  const rows = store.get("moduleRows");
  if (!rows || !change(rows)) return;
  store.set("moduleRows", rows);
  tube.rerun?.();
}
