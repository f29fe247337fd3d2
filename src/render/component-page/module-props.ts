import type { ElevatorEntry, ModuleId, PageInfo } from "../../pagedata/api";
import type { DeviceLevel } from "../../shared/apps/device-level";
import type { UnknownRecord } from "../../shared/values/objects";

/** What a component page tells all its modules. */
export interface SharedModuleProps {
  pageInfo?: PageInfo;
  deviceLevel?: DeviceLevel;
  /** The page's floors when the row was drawn; `onRefreshAllUI` brings changes. */
  allUI: ElevatorEntry[];
  isHydrating: boolean;
  isSSring: boolean;
  /** The context object `__vyxaAppContext`. */
  context: unknown;
}

/** What a module of a component page gets for each of its rows. */
export interface ComponentModuleProps<Data = UnknownRecord> extends SharedModuleProps {
  /** The row's data; of a module that isn't split, all its data. */
  data: Data;
  /** The row's id, as the next two are. */
  id: string;
  dataSpm: string;
  spm: string;
  moduleId?: ModuleId;
  /** The module's position on the page. */
  index: number;
  rowIndex?: number;
  name: string;
  dataConfig: unknown;
  theme: unknown;
  config: unknown;
  /** The number of the module's rows. */
  cellLength?: number;
  isFirstCell: boolean;
  isLastCell: boolean;
}
