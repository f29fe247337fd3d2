import { containerModuleId, type ModuleRow } from "../shared/page-data";

/** The rows of each module, the modules in the order of their first rows. */
export function groupByModule(rows: ModuleRow[]): ModuleRow[][] {
  const groups = new Map<unknown, ModuleRow[]>();
  for (const row of rows) {
    const id = containerModuleId(row.moduleInfo);
    const group = groups.get(id);
    if (group) group.push(row);
    else groups.set(id, [row]);
  }
  return Array.from(groups.values());
}
