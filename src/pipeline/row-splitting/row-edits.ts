import type { ModuleRow } from "../shared/page-data";
import type { ModuleClass } from "./module-class";
import { type ModuleRows, releaseHeldRows } from "./module-rows";
import { rowHeight } from "./row-height";
import { rowId } from "./split-module";

/** How a module changes its own rows: the detail of the window event `optCell`. */
export interface RowEdit {
  moduleId: string | number;
  option: {
    optType: "update" | "append";
    data: object[];
    /** For an update: the first row to replace, and how many. */
    startPos?: number;
    length?: number;
  };
}

/** Replaces or appends rows of one module; false when there is nothing to change. */
export function editRows(moduleRows: ModuleRows, { moduleId, option }: RowEdit): boolean {
  const { optType, data, startPos = 0, length = 0 } = option ?? {};
  if (!Array.isArray(data) || (optType !== "update" && optType !== "append")) return false;

  const { bodyModList, backgroundModList, headerModList, footerModList } = moduleRows;
  const isFirstRow = (row: ModuleRow) => row.rowId === `${moduleId}-0`;
  const list = [bodyModList, backgroundModList, headerModList, footerModList].find((rows) =>
    rows.some(isFirstRow),
  );
  if (!list) return false;
  const first = list.findIndex(isFirstRow);
  const { moduleInfo, moduleClass } = list[first]!;
  // The first screen may end inside the module, and an edit needs all its rows in one place.
  if (moduleRows.pendingBodyRows.some((row) => row.moduleInfo === moduleInfo)) releaseHeldRows(moduleRows);

  const count = moduleInfo.cellLength ?? 0;
  const start = optType === "update" ? Math.min(startPos, count) : count;
  const removed = optType === "update" ? Math.min(length, count - start) : 0;
  const added = data.map(
    (rowData): ModuleRow => ({
      rowId: "",
      rowIndex: 0,
      splitResult: {
        rowData,
        layoutHeight: rowHeight(moduleClass as ModuleClass, moduleInfo.fullName, rowData),
      },
      moduleInfo,
      moduleClass,
    }),
  );
  list.splice(first + start, removed, ...added);

  const newCount = count - removed + added.length;
  if (newCount > 0) moduleInfo.cellLength = newCount;
  for (let rowIndex = 0; rowIndex < newCount; rowIndex++) {
    Object.assign(list[first + rowIndex]!, {
      rowId: rowId(moduleInfo, rowIndex),
      rowIndex,
      isFirstCell: rowIndex === 0,
      isLastCell: rowIndex === newCount - 1,
    });
  }
  return true;
}
