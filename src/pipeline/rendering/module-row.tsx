import { h, useMemo } from "../../platform/components";
import { containerModuleId, type ModuleRow } from "../shared/page-data";

/** What every module of a block gets. */
export interface ModuleProps {
  isHydrate: boolean;
  /** The block: "background", "header", "cell" for the list body, "footer", or a position of the page's own. */
  type: string;
  device: string;
  deviceLevel: string;
  allUI: object[];
  pageInfo: Record<string, any>;
  sysInfo: Record<string, any>;
}

interface Props {
  row: ModuleRow;
  moduleProps: ModuleProps;
  /** The module's part of the position code. */
  spm: string;
}

/** One row of a module. It is made again only when its data or its place in the module change. */
export function ModuleRowView({ row, moduleProps, spm }: Props) {
  const { rowId, rowIndex, isFirstCell, isLastCell, moduleInfo, moduleClass: Module } = row;
  const data = row.splitResult.rowData;
  return useMemo(() => {
    if (!Module || !data) return null;
    if (typeof Module !== "function") {
      console.error("模块渲染异常", new TypeError(`${moduleInfo.fullName} is no component`));
      return null;
    }
    return (
      <Module
        {...moduleProps}
        key={`${rowId}-mod`}
        data={data}
        moduleId={containerModuleId(moduleInfo)}
        id={rowId}
        dataSpm={spm}
        spm={spm}
        isFirstCell={isFirstCell}
        isLastCell={isLastCell}
        rowIndex={rowIndex}
        index={moduleInfo.index ?? 0}
        moduleInfo={moduleInfo}
        cellLength={moduleInfo.cellLength}
        dataConfig={moduleInfo.dataConfig}
      />
    );
  }, [rowId, !!isFirstCell, !!isLastCell, data]);
}
