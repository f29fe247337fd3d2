import type { ModuleRows } from "../row-splitting/module-rows";
import { dataModuleId, type ModuleInfo, type ModuleRow } from "../shared/page-data";

type ModuleId = ReturnType<typeof dataModuleId>;

/** Puts a title row before the first row of each module that asks for one and has none yet. */
export function insertTitleRows(rows: ModuleRows, processed: ModuleId[], fullName: string, titleClass: any) {
  for (const list of [rows.backgroundModList, rows.headerModList, rows.bodyModList, rows.footerModList]) {
    for (let at = 0; at < list.length; at++) {
      const { rowIndex, moduleInfo } = list[at]!;
      const id = dataModuleId(moduleInfo);
      if (rowIndex !== 0 || !wantsTitle(moduleInfo) || processed.includes(id)) continue;
      processed.push(id);
      list.splice(at++, 0, titleRow(moduleInfo, fullName, titleClass));
    }
  }
}

function wantsTitle({ settings }: ModuleInfo) {
  return settings?.floorTitle && String(settings.floorTitleEnable) === "true";
}

function titleRow(source: ModuleInfo, fullName: string, moduleClass: any): ModuleRow {
  const rowId = `${dataModuleId(source)}-floorTitle`;
  return {
    rowId,
    rowIndex: 0,
    moduleClass,
    splitResult: { rowData: { settings: source.settings, isPlatformBuildIn: true }, layoutHeight: 62 },
    moduleInfo: { fullName, uuid: rowId, modSpec: "1.0", cellLength: 1 },
  };
}
