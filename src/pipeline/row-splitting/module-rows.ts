import type { Store } from "../engine/ability-context";
import type { ModuleRow } from "../shared/page-data";
import type { ModuleClass } from "./module-class";

/** The page's rows by the block that shows them, as the store holds them in `moduleRows`. */
export interface ModuleRows {
  backgroundModList: ModuleRow[];
  headerModList: ModuleRow[];
  bodyModList: ModuleRow[];
  footerModList: ModuleRow[];
  /** Modules that gave no row. */
  emptyRowModIds: (string | number | undefined)[];
  /** Rows of the list body that wait until the first screen stands. */
  pendingBodyRows: ModuleRow[];
}

export type BlockList = "backgroundModList" | "headerModList" | "bodyModList" | "footerModList";

export function readModuleRows(store: Store): ModuleRows {
  return (
    store.get("moduleRows") ?? {
      backgroundModList: [],
      headerModList: [],
      bodyModList: [],
      footerModList: [],
      emptyRowModIds: [],
      pendingBodyRows: [],
    }
  );
}

export function blockListOf(moduleClass?: ModuleClass): BlockList {
  switch (moduleClass?.modulePosition) {
    case "background":
      return "backgroundModList";
    case "top":
      return "headerModList";
    case "bottom":
      return "footerModList";
    default:
      return "bodyModList";
  }
}

/** Puts the rows that were held back behind those already shown; false when none were. */
export function releaseHeldRows(rows: ModuleRows) {
  const held = rows.pendingBodyRows;
  rows.bodyModList.push(...held);
  rows.pendingBodyRows = [];
  return held.length > 0;
}
