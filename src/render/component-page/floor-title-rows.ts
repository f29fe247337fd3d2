import { containerModuleId, type ModuleId, type ModuleInfo, type PageTheme } from "../../pagedata/api";
import { flatMap } from "../../shared/values/arrays";
import { isTrue } from "../../shared/values/flags";
import type { PageRow } from "../rows/module-row";

/** Stands for the `fullName` of a title's row, which has no module and no class. */
export const floorTitleName = "floor-title";

/** Puts a title's row before the modules whose settings ask for one. */
export class FloorTitleRows {
  floorTitleSurfix = "-floorTitle";

  parse(rows: PageRow[], theme?: PageTheme | null) {
    return flatMap(rows, (row) => {
      const { settings } = row.moduleInfo;
      const hasTitle = row.rowIndex === 0 && isTrue(settings?.floorTitleEnable) && settings?.floorTitle;
      return hasTitle ? [this._makeFloorTitleRow(row.moduleInfo, theme), row] : [row];
    });
  }

  isFloorTitle(row: PageRow, moduleId: ModuleId) {
    return row.rowId === moduleId + this.floorTitleSurfix;
  }

  _makeFloorTitleRow(module: ModuleInfo, theme?: PageTheme | null): PageRow {
    const rowId = `${containerModuleId(module) || module.rmcId}${this.floorTitleSurfix}`;
    const data = { settings: module.settings, theme, elevatorId: rowId, isPlatformBuildIn: true };
    return { rowId, moduleInfo: { fullName: floorTitleName, uuid: rowId, index: module.index, data } };
  }
}
