/** What a page module may declare on its class to say how it is cut and where it goes. */
export interface ModuleClass {
  /** Items of the module's list that make one row. */
  gSize?: number;
  gsize?: number;
  getModuleRows?(
    data: any,
    theme: any,
    attributes: any,
    pageInfo: any,
    sysInfo: any,
    dataConfig: any,
    moduleId: string | number | undefined,
  ): object[] | undefined;
  /** A row's height in units of a 750-wide page. */
  getModuleRowHeight?: number | ((rowData: any) => number);
  /** "background", "top" or "bottom"; anything else is the list body. */
  modulePosition?: string;
}
