import {
  dataModuleId,
  type ModuleData,
  type ModuleId,
  type ModuleInfo,
  type PageInfo,
  type SysInfo,
} from "../../pagedata/api";
import type { DeviceLevel } from "../../shared/apps/device-level";
import type { Foreign } from "../../shared/foreign";
import { attempt } from "../../shared/guarded";
import { globalScope } from "../../shared/runtime";
import type { UnknownRecord } from "../../shared/values/objects";
import { type ModuleClass, type PageRow, rowId } from "../rows/module-row";
import { cutBeyond, rowHeight } from "../rows/row-height";
import { splitData } from "../rows/split-module";

declare global {
  interface Window {
    /** Lets a page change a module, or its data, before it is split. The spelling is that of the pages. */
    __onInteceptModuleManage?(
      module: ModuleInfo,
      data: UnknownRecord | undefined,
      deviceLevel: DeviceLevel | undefined,
    ): { mod?: ModuleInfo; data?: UnknownRecord } | undefined;
  }
}

/** Splits the modules of a component page into rows, and holds back those beyond the first screen. */
export class RowManager {
  /** Held rows; they head the result of the next call. */
  prevDelayRows: PageRow[] = [];
  /** The next module's position on the page. */
  moduleIndex = 0;

  /** Gives a screen's modules their positions, as soon as it is asked for: their code may come in any order. */
  number(modules: ModuleInfo[], isFirstScreen = false) {
    if (isFirstScreen) this.moduleIndex = 0;
    for (const module of modules) module.index = this.moduleIndex++;
  }

  /** The budget is in design units; without one, all rows are returned. */
  getRenderRows(
    modules: ModuleInfo[],
    exports: Foreign[] = [],
    data: ModuleData = {},
    pageInfo?: PageInfo,
    sysInfo?: SysInfo,
    budget?: number,
    deviceLevel?: DeviceLevel,
  ): [rows: PageRow[], emptyRowModIds: (ModuleId | undefined)[]] {
    const rows = this.prevDelayRows;
    const emptyRowModIds: (ModuleId | undefined)[] = [];
    modules.forEach((givenModule, position) => {
      const id = this._getModuleId(givenModule);
      const moduleClass = exports[position]?.default ?? exports[position];
      const givenData = data[String(id)];
      const changes = attempt(
        () => globalScope.__onInteceptModuleManage?.(givenModule, givenData, deviceLevel),
        console.error,
      );
      if (typeof moduleClass !== "function") {
        console.warn(`cannot find module define of ${id}`);
        return;
      }
      const module = changes?.mod ?? givenModule;
      module.index = givenModule.index;
      const moduleRows = this._splitModuleData(
        module,
        moduleClass,
        changes?.data ?? givenData,
        pageInfo,
        sysInfo,
      );
      if (moduleRows.length) module.cellLength = moduleRows.length;
      else emptyRowModIds.push(id);
      rows.push(...moduleRows);
    });
    this.prevDelayRows = budget ? cutBeyond(budget, rows) : [];
    return [rows, emptyRowModIds];
  }

  /** Gives up the held rows of one module. */
  release(module: ModuleInfo) {
    const released = this.prevDelayRows.filter(({ moduleInfo }) => moduleInfo === module);
    this.prevDelayRows = this.prevDelayRows.filter(({ moduleInfo }) => moduleInfo !== module);
    return released;
  }

  _splitModuleData(
    module: ModuleInfo,
    moduleClass: ModuleClass,
    data: UnknownRecord = {},
    pageInfo?: PageInfo,
    sysInfo?: SysInfo,
  ) {
    const heightOf = (rowData?: object) => rowHeight(moduleClass, module.fullName, rowData, 0);
    const parts = splitData(module, moduleClass, data, { pageInfo, sysInfo });
    if (parts) {
      return parts.map((rowData, index) =>
        this._getOneRowInfo(module, { rowData, layoutHeight: heightOf(rowData) }, index, moduleClass),
      );
    }
    console.warn(`module ${this._getModuleId(module)} did not have getModuleRows function`);
    module.data = data;
    return [this._getOneRowInfo(module, { layoutHeight: heightOf() }, 0, moduleClass)];
  }

  _getOneRowInfo(
    moduleInfo: ModuleInfo,
    splitResult: PageRow["splitResult"],
    rowIndex = 0,
    moduleClass?: ModuleClass,
  ): PageRow {
    return { rowId: rowId(moduleInfo, rowIndex), splitResult, rowIndex, moduleInfo, moduleClass };
  }

  _getModuleId(module: ModuleInfo) {
    return dataModuleId(module);
  }
}
