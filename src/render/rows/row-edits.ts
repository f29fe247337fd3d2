import type { ModuleId } from "../../pagedata/api";
import type { RowEdit } from "../../platform/contracts/floors";
import { type PageRow, rowId } from "./module-row";
import { rowHeight } from "./row-height";

export const findFirstRow = <Row extends PageRow>(rows: Row[], moduleId: ModuleId) =>
  rows.find((row) => row.rowId === `${moduleId}-0`);

/**
 * Replaces or appends rows of one module, in place; false when the edit doesn't apply. `rows` must hold all of the
 * module's rows or none.
 */
export function editRows(rows: PageRow[], { moduleId, option }: RowEdit): boolean {
  const firstRow = findFirstRow(rows, moduleId);
  const { optType, data, startPos = 0, length = 0 } = option ?? {};
  if (!firstRow || !Array.isArray(data) || (optType !== "update" && optType !== "append")) return false;

  const { moduleInfo, moduleClass = {} } = firstRow;
  const offset = rows.indexOf(firstRow);
  const oldCount = moduleInfo.cellLength ?? 0;
  // An edit never reaches the rows of another module.
  const start = optType === "update" ? clamp(startPos, oldCount) : oldCount;
  const removedCount = clamp(length, oldCount - start);
  const added = data.map((rowData) => ({
    // Numbered below, with the others.
    ...firstRow,
    splitResult: { rowData, layoutHeight: rowHeight(moduleClass, moduleInfo.fullName, rowData) },
  }));
  rows.splice(offset + start, removedCount, ...added);

  const count = oldCount - removedCount + added.length;
  if (count > 0) moduleInfo.cellLength = count;
  rows.slice(offset, offset + count).forEach((row, rowIndex) => {
    row.rowId = rowId(moduleInfo, rowIndex);
    row.rowIndex = rowIndex;
    row.isFirstCell = rowIndex === 0;
    row.isLastCell = rowIndex === count - 1;
  });
  return true;
}

const clamp = (value: number, max: number) => Math.max(0, Math.min(value, max));
