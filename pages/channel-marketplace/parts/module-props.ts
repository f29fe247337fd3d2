import type { CommonData, ModuleDataTypes } from "../../shared/module-data";

/** What a module of this page gets for each of its rows. */
export interface ModuleProps<Name extends keyof ModuleDataTypes> {
  data: ModuleDataTypes[Name] & CommonData;
  /** The row's index in its module. */
  rowIndex: number;
  /** `receivedAt`: the visitor's clock at `serverTime`. */
  sysInfo?: { serverTime?: number | string; receivedAt?: number };
  /** `bottomStatus` says which of the data is fallback data. */
  moduleInfo?: { bottomStatus?: Record<string, string> };
}

/** The rows of a module that isn't cut: its data, or none when the data is missing. */
export const singleRow = (data: CommonData) => (data._hiddenData ? [] : [data]);
