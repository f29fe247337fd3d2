import { containerModuleId, type ElevatorEntry, type PageInfo, type SysInfo } from "../../pagedata/api";
import { type ComponentType, h, useMemo } from "../../platform/components";
import type { ModuleRow } from "../../render/api";
import type { DeviceLevel } from "../../shared/apps/device-level";
import type { UnknownRecord } from "../../shared/values/objects";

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
  // On the cross-border mall's pages
  /** The module's index in its block, and that block. */
  floorIndex?: number;
  renderBlock?: string;
  pageTabIndex?: unknown;
  /** For the footer of a card flow: the right column, which it may fill too. */
  rightContainer?: HTMLElement;
  /** For a hybrid feed: the cards that it mixes in. */
  embedMods?: UnknownRecord[];
}

interface Props {
  row: ModuleRow;
  moduleProps: ModuleProps;
  /** The module's part of the SPM code. */
  spm: string;
}

const isComponent = (value: unknown): value is ComponentType<UnknownRecord> => typeof value === "function";

/** One row of a module. It renders again only when its data or its place change, or what a card block hands it. */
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
  }, [
    rowId,
    !!isFirstCell,
    !!isLastCell,
    // An experiment's code may come after the first render.
    spm,
    data,
    Module,
    // A phone may be unfolded.
    moduleProps.device,
    moduleProps.rightContainer,
    moduleProps.embedMods?.length,
  ]);
}
