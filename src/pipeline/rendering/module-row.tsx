import { containerModuleId, type ElevatorEntry, type PageInfo, type SysInfo } from "../../pagedata/api";
import { type ComponentType, h, useMemo } from "../../platform/components";
import type { ModuleRow } from "../../render/api";
import type { DeviceLevel } from "../../shared/device-level";
import type { UnknownRecord } from "../../shared/objects";

/** What every module of a block gets. */
export interface ModuleProps {
  isHydrate?: boolean;
  /** The block: "background", "header", "cell" for the list body, "footer", or a position of the page's own. */
  type: string;
  device?: string;
  deviceLevel?: DeviceLevel;
  allUI: ElevatorEntry[];
  pageInfo?: PageInfo;
  sysInfo?: SysInfo;
}

interface Props {
  row: ModuleRow;
  moduleProps: ModuleProps;
  /** The module's part of the SPM code. */
  spm: string;
}

const isComponent = (value: unknown): value is ComponentType<UnknownRecord> => typeof value === "function";

/** One row of a module. It renders again only when its data or its place in the module change. */
export function ModuleRowView({ row, moduleProps, spm }: Props) {
  const { rowId, rowIndex, isFirstCell, isLastCell, moduleInfo, moduleClass: Module } = row;
  const data = row.splitResult.rowData;
  return useMemo(() => {
    if (!Module || !data) return null;
    if (!isComponent(Module)) {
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
  }, [rowId, !!isFirstCell, !!isLastCell, data, Module]);
}
