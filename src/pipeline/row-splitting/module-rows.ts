import type { ModuleId } from "../../pagedata/api";
import type { ModuleClass, ModuleRow } from "../../render/api";

/** The page's rows by the block that shows them, as the store holds them in `moduleRows`. */
export interface ModuleRows {
  backgroundModList: ModuleRow[];
  headerModList: ModuleRow[];
  bodyModList: ModuleRow[];
  footerModList: ModuleRow[];
  /** Modules without rows: they have nothing to show, or their code is not there (yet). */
  emptyRowModIds: (ModuleId | undefined)[];
  /** Rows of the list body that wait until the first screen is rendered. */
  pendingBodyRows: ModuleRow[];
}

export const createModuleRows = (): ModuleRows => ({
  backgroundModList: [],
  headerModList: [],
  bodyModList: [],
  footerModList: [],
  emptyRowModIds: [],
  pendingBodyRows: [],
});

export const blocksOf = (rows: ModuleRows) => [
  rows.backgroundModList,
  rows.headerModList,
  rows.bodyModList,
  rows.footerModList,
];

export function blockFor(rows: ModuleRows, { modulePosition }: ModuleClass) {
  switch (modulePosition) {
    case "background":
      return rows.backgroundModList;
    case "top":
      return rows.headerModList;
    case "bottom":
      return rows.footerModList;
    default:
      return rows.bodyModList;
  }
}

/** Appends the pending rows to those already shown; false when there were none. */
export function releasePendingRows(rows: ModuleRows) {
  const pending = rows.pendingBodyRows;
  rows.bodyModList.push(...pending);
  rows.pendingBodyRows = [];
  return pending.length > 0;
}
