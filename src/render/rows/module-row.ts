import {
  dataModuleId,
  type ModuleId,
  type ModuleInfo,
  type PageInfo,
  type SysInfo,
} from "../../pagedata/api";
import type { UnknownRecord } from "../../shared/values/objects";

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
    /** Only on the cross-border mall's pages. */
    moduleInfo?: ModuleInfo,
  ): unknown[] | undefined;
  /** In design units. */
  getModuleRowHeight?: number | ((rowData?: object) => unknown);
  /** "background", "top" or "bottom"; anything else is the list body. */
  modulePosition?: string;
  /** On component pages, "header" makes its rows stick to the top of the list. */
  moduleRenderMode?: string;
  // On the cross-border mall's pages: a position that goes first, a card's height, and "HYBRID_FEEDS".
  moduleRenderPosition?: string;
  moduleHeight?: number | string;
  moduleType?: string;
}

/** A part of a module: what the page lays out one below the other. */
export interface ModuleRow extends Pick<ModuleClass, "moduleHeight" | "moduleType"> {
  rowId: string;
  /** `layoutHeight` is in design units. */
  splitResult: { rowData: object; layoutHeight?: number };
  /** Among the rows of its module. */
  rowIndex: number;
  moduleInfo: ModuleInfo;
  moduleClass?: ModuleClass;
  isFirstCell?: boolean;
  isLastCell?: boolean;
  /** The tab that it belongs to, where a tab's loader says so. */
  pageTabIndex?: number;
}

/** A row of a component page. That of a module which isn't split has no data; a title's has only an id and a module. */
export interface PageRow extends Omit<ModuleRow, "splitResult" | "rowIndex"> {
  splitResult?: Partial<ModuleRow["splitResult"]>;
  rowIndex?: number;
  /** Its module's component starts anew, though the page has had a row of this id. */
  isRenewed?: boolean;
}

export const rowId = (moduleInfo: ModuleInfo, rowIndex: number) => `${dataModuleId(moduleInfo)}-${rowIndex}`;
