import type { ModuleClass } from "./module-class";

/** A row's height in units of a 750-wide page; one that its module can't tell counts 0. */
export function rowHeight(moduleClass: ModuleClass, fullName: string, rowData: unknown): number {
  const given = ownHeight(moduleClass, rowData);
  const height = Number(given);
  if (!Number.isNaN(height)) return height;
  console.error(`mod split row height is not a number: ${fullName} ${given}`);
  return 0;
}

function ownHeight(moduleClass: ModuleClass, rowData: unknown): unknown {
  const { getModuleRowHeight } = moduleClass;
  if (typeof getModuleRowHeight === "number") return getModuleRowHeight;
  if (typeof getModuleRowHeight !== "function") return moduleClass.getModuleRows ? 300 : 0;
  try {
    return getModuleRowHeight.call(moduleClass, rowData);
  } catch (error) {
    return error;
  }
}
