import type { ModuleClass, PageRow } from "./module-row";

/** Assumed for a module that splits itself but names no height. */
const defaultRowHeight = 300;

/** A row's height in design units; 0 when its module gives no number. */
export function rowHeight(
  moduleClass: ModuleClass,
  fullName: string,
  rowData?: object,
  defaultHeight = defaultRowHeight,
): number {
  const declared = declaredHeight(moduleClass, rowData, defaultHeight);
  const height = Number(declared);
  if (!Number.isNaN(height)) return height;
  console.error(`mod split row height is not a number: ${fullName} ${declared}`);
  return 0;
}

function declaredHeight(
  moduleClass: ModuleClass,
  rowData: object | undefined,
  defaultHeight: number,
): unknown {
  const { getModuleRowHeight } = moduleClass;
  if (typeof getModuleRowHeight === "number") return getModuleRowHeight;
  if (typeof getModuleRowHeight !== "function") return moduleClass.getModuleRows ? defaultHeight : 0;
  try {
    return getModuleRowHeight.call(moduleClass, rowData);
  } catch (error) {
    // No number either, so it is logged like one.
    return error;
  }
}

/** Removes and returns the rows beyond a height budget; the row that reaches the budget stays. */
export function cutBeyond<Row extends PageRow>(budget: number, rows: Row[]) {
  let height = 0;
  let count = 0;
  while (count < rows.length && height < budget) height += rows[count++]!.splitResult?.layoutHeight || 0;
  return rows.splice(count);
}
