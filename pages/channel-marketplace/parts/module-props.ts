import type { CommonData, ModuleDataTypes } from "../data-types";

/** What a module of this page gets for each of its rows. */
export interface ModuleProps<Name extends keyof ModuleDataTypes> {
  data: ModuleDataTypes[Name] & CommonData;
  /** The row's place in its module. */
  rowIndex: number;
  sysInfo?: { serverTime?: number | string };
}

/** The rows of a module that is one piece: its data, or nothing when that can't be had. */
export const onePiece = (data: CommonData) => (data._hiddenData ? [] : [data]);
