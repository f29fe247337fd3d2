import { dataModuleId, type ModuleId, type ModuleInfo } from "../../pagedata/api";
import type { ModuleClass, ModuleRow } from "../../render/api";
import { isTrue } from "../../shared/values/flags";
import { commonBlocks, type ModuleRows } from "../row-splitting/module-rows";

/** In design units. */
const titleHeight = 62;

/** Puts a title row before the first row of each module that asks for one and has none yet. */
export function insertTitleRows(
  rows: ModuleRows,
  processed: (ModuleId | undefined)[],
  fullName: string,
  titleClass: ModuleClass | undefined,
) {
  for (const name of Object.values(commonBlocks)) {
    const block = rows[name] ?? [];
    for (const row of block.slice()) {
      const { rowIndex, moduleInfo } = row;
      // A title of an earlier pass, whose code was late.
      if (moduleInfo.fullName === fullName) row.moduleClass ??= titleClass;
      const id = dataModuleId(moduleInfo);
      if (rowIndex !== 0 || !wantsTitle(moduleInfo) || processed.includes(id)) continue;
      processed.push(id);
      block.splice(block.indexOf(row), 0, titleRow(moduleInfo, fullName, titleClass));
    }
  }
}

function wantsTitle({ settings }: ModuleInfo) {
  return settings?.floorTitle && isTrue(settings.floorTitleEnable);
}

function titleRow(source: ModuleInfo, fullName: string, moduleClass: ModuleClass | undefined): ModuleRow {
  const rowId = `${dataModuleId(source)}-floorTitle`;
  return {
    rowId,
    rowIndex: 0,
    moduleClass,
    splitResult: {
      rowData: { settings: source.settings, isPlatformBuildIn: true },
      layoutHeight: titleHeight,
    },
    moduleInfo: { fullName, uuid: rowId, modSpec: "1.0", cellLength: 1 },
  };
}
