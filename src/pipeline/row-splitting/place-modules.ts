import { dataModuleId, type ModuleId, type ModuleInfo, type PageDocument } from "../../pagedata/api";
import type { ModuleClass, ModuleRow, splitModule } from "../../render/api";
import type { ClassMap } from "../engine/store-values";
import { type BlockTable, listNamed, type ModuleRows } from "./module-rows";

/** Where the builds of the row splitting differ. `builds.ts` fills it in. */
export interface RowsBuild {
  blocks: BlockTable;
  /** The name of the list that takes a module's rows. */
  listFor(moduleInfo: ModuleInfo, moduleClass: ModuleClass): string;
  split: typeof splitModule;
  onMissingClass?(moduleInfo: ModuleInfo): void;
  /** Called with each list that a module has edited. */
  onEdit?(list: ModuleRow[]): void;
}

/**
 * Splits the modules that are not yet `processed`, and puts their rows in place. One without a class doesn't
 * count as processed: its code may only be late, so every pass tries again. Those whose code or data `isUnderWay`
 * are passed over.
 */
export function placeModules(
  build: RowsBuild,
  { modules = [], data, pageInfo, sysInfo }: Pick<PageDocument, "modules" | "data" | "pageInfo" | "sysInfo">,
  classes: ClassMap,
  rows: ModuleRows,
  processed: (ModuleId | undefined)[] = [],
  isUnderWay?: (moduleInfo: ModuleInfo) => boolean,
) {
  const earlierIds = new Set<ModuleId | undefined>();
  for (const moduleInfo of modules) {
    const id = dataModuleId(moduleInfo);
    earlierIds.add(id).add(`${id}-floorTitle`);
    if (processed.includes(id) || isUnderWay?.(moduleInfo)) continue;

    const moduleClass: ModuleClass | undefined = classes[moduleInfo.fullName];
    if (!moduleClass) {
      if (rows.emptyRowModIds.includes(id)) continue;
      console.error(`can't get module class define of ${moduleInfo.fullName}`);
      build.onMissingClass?.(moduleInfo);
      rows.emptyRowModIds.push(id);
      continue;
    }

    processed.push(id);
    rows.emptyRowModIds = rows.emptyRowModIds.filter((other) => other !== id);
    const newRows = build.split(moduleInfo, moduleClass, data?.[String(id)] ?? {}, { pageInfo, sysInfo });
    if (newRows.length) {
      moduleInfo.cellLength = newRows.length;
      insertAfterModules(listNamed(rows, build.listFor(moduleInfo, moduleClass)), earlierIds, newRows);
    } else rows.emptyRowModIds.push(id);
  }
  return rows;
}

/** Usually that is the end of the list, but a late module finds those below it already there. */
function insertAfterModules(list: ModuleRow[], moduleIds: Set<ModuleId | undefined>, newRows: ModuleRow[]) {
  let index = list.length;
  while (index > 0 && !moduleIds.has(dataModuleId(list[index - 1]!.moduleInfo))) index--;
  list.splice(index, 0, ...newRows);
}
