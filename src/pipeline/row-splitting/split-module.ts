/*
 * Turns one module and its data into row records. Three ways of cutting are tried in turn: slices
 * of a list by the class's group size, rows computed by the class itself, and the whole data as
 * one row. Whichever applies, its results get an id, a height and their position, and the outer
 * ones are marked as the module's ends.
 */
import { dataModuleId, type ModuleInfo, type ModuleRow } from "../shared/page-data";
import type { ModuleClass } from "./module-class";
import { rowHeight } from "./row-height";

/** A module's data by key, with `$attr`, `$theme` and `$config` for the whole module. */
type Data = Record<string, any>;

export interface PageFacts {
  pageInfo: any;
  sysInfo: any;
}

/** Cuts a module into its rows. One that fails or has nothing to show gives none. */
export function splitModule(
  moduleInfo: ModuleInfo,
  moduleClass: ModuleClass | undefined,
  data: Data,
  page: PageFacts,
): ModuleRow[] {
  const { fullName } = moduleInfo;
  if (!moduleClass) {
    console.error(`can't get module class define of ${fullName}`);
    return [];
  }
  // `??` moves on only at undefined. An empty array means that this way applied and gave no rows.
  const rows = (
    cutByGroupSize(moduleClass, data) ??
    askForRows(moduleInfo, moduleClass, data, page) ??
    takeWhole(moduleInfo, data)
  ).map(
    (rowData, rowIndex): ModuleRow => ({
      rowId: rowId(moduleInfo, rowIndex),
      splitResult: { rowData, layoutHeight: rowHeight(moduleClass, fullName, rowData) },
      rowIndex,
      moduleInfo,
      moduleClass,
    }),
  );
  if (rows.length) {
    // A single row carries both marks.
    rows[0]!.isFirstCell = true;
    rows[rows.length - 1]!.isLastCell = true;
  }
  return rows;
}

export const rowId = (moduleInfo: ModuleInfo, rowIndex: number) => `${dataModuleId(moduleInfo)}-${rowIndex}`;

/** Slices of the module's only list, each with the fields that all rows share. */
function cutByGroupSize(moduleClass: ModuleClass, data: Data): Data[] | undefined {
  // Without a size this is NaN, which fails the comparison below just as 1 does.
  const size = Number(moduleClass.gSize ?? moduleClass.gsize);
  if (!(size > 1)) return undefined;
  const { $config: _, ...shared } = data;
  const lists = Object.keys(shared).filter(
    (key) => key !== "$theme" && key !== "$attr" && Array.isArray(data[key]),
  );
  // With several lists it would be unclear which one to slice.
  if (lists.length !== 1) return undefined;
  const [key] = lists as [string];
  const rows: Data[] = [];
  // Five items at size 2 give rows of 2, 2 and 1; an empty list gives none.
  for (let start = 0; start < data[key].length; start += size) {
    rows.push({ ...shared, [key]: data[key].slice(start, start + size) });
  }
  return rows;
}

function askForRows(
  moduleInfo: ModuleInfo,
  moduleClass: ModuleClass,
  data: Data,
  { pageInfo, sysInfo }: PageFacts,
): Data[] | undefined {
  if (!moduleClass.getModuleRows) return undefined;
  const { $theme, $attr } = data;
  try {
    const id = dataModuleId(moduleInfo);
    const rows = moduleClass.getModuleRows(data, $theme, $attr, pageInfo, sysInfo, moduleInfo.dataConfig, id);
    // Writes to the class's own row objects, replacing any `$theme` and `$attr` they had.
    return (rows ?? [])
      .filter((row) => typeof row === "object" && row !== null)
      .map((row) => Object.assign(row, { $theme, $attr }));
  } catch (error) {
    console.error("exec getModuleRows function error:", error);
    // Not undefined, or the module would be taken whole after its own cutting failed.
    return [];
  }
}

function takeWhole(moduleInfo: ModuleInfo, data: Data): Data[] {
  console.warn(
    `module ${dataModuleId(moduleInfo)} ${moduleInfo.fullName} did not have getModuleRows function`,
  );
  moduleInfo.data = data;
  return [data];
}
