import {
  dataModuleId,
  type ModuleId,
  type ModuleInfo,
  type PageInfo,
  type SysInfo,
} from "../../pagedata/api";
import type { UnknownRecord } from "../../shared/objects";

/** The statics with which a page module says how it is split and where it goes. */
export interface ModuleClass {
  /** How many items of the module's array make one row. */
  gSize?: number;
  gsize?: number;
  /** The data of each row. */
  getModuleRows?(
    data: UnknownRecord,
    theme: unknown,
    attributes: unknown,
    pageInfo: PageInfo | undefined,
    sysInfo: SysInfo | undefined,
    dataConfig: unknown,
    moduleId: ModuleId | undefined,
  ): unknown[] | undefined;
  /** In design units. */
  getModuleRowHeight?: number | ((rowData: object) => unknown);
  /** "background", "top" or "bottom"; anything else is the list body. */
  modulePosition?: string;
}

/** A part of a module: what the page lays out one below the other. */
export interface ModuleRow {
  rowId: string;
  /** `layoutHeight` is in design units. */
  splitResult: { rowData: object; layoutHeight?: number };
  /** Among the rows of its module. */
  rowIndex: number;
  moduleInfo: ModuleInfo;
  moduleClass?: ModuleClass;
  isFirstCell?: boolean;
  isLastCell?: boolean;
}

export const rowId = (moduleInfo: ModuleInfo, rowIndex: number) => `${dataModuleId(moduleInfo)}-${rowIndex}`;
