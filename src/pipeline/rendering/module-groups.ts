import { containerModuleId, type ModuleId } from "../../pagedata/api";
import type { ModuleRow } from "../../render/api";

/** The rows of one module. */
export type RowGroup = [first: ModuleRow, ...others: ModuleRow[]];

/** The rows of each module, the modules in the order of their first rows. */
export function groupByModule(rows: ModuleRow[]): RowGroup[] {
  const groups = new Map<ModuleId | undefined, RowGroup>();
  for (const row of rows) {
    const id = containerModuleId(row.moduleInfo);
    const group = groups.get(id);
    if (group) group.push(row);
    else groups.set(id, [row]);
  }
  return Array.from(groups.values());
}
