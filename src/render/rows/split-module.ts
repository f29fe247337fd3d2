import { dataModuleId, type ModuleInfo, type PageDocument } from "../../pagedata/api";
import { asArray, asRecord, isObject, type UnknownRecord } from "../../shared/values/objects";
import { type ModuleClass, type ModuleRow, rowId } from "./module-row";
import { rowHeight } from "./row-height";

interface PageContext extends Pick<PageDocument, "pageInfo" | "sysInfo"> {
  /** `getModuleRows` gets the module's descriptor too. */
  passesDescriptor?: boolean;
  /** Called with the reason when the module gives no rows. */
  onEmpty?(reason: string): void;
}

/**
 * Splits a module into its rows; one that fails or has nothing to show gives none. In its data, `$attr`, `$theme`
 * and `$config` hold for the whole module.
 */
export function splitModule(
  moduleInfo: ModuleInfo,
  moduleClass: ModuleClass,
  data: UnknownRecord,
  page: PageContext,
): ModuleRow[] {
  const parts = splitData(moduleInfo, moduleClass, data, page) ?? asSingleRow(moduleInfo, data);
  return parts.map((rowData, rowIndex) => ({
    rowId: rowId(moduleInfo, rowIndex),
    splitResult: { rowData, layoutHeight: rowHeight(moduleClass, moduleInfo.fullName, rowData) },
    rowIndex,
    moduleInfo,
    moduleClass,
    ...(rowIndex === 0 && { isFirstCell: true }),
    ...(rowIndex === parts.length - 1 && { isLastCell: true }),
  }));
}

/** The data of each row; undefined for a module that says nothing of how it is split. */
export function splitData(
  moduleInfo: ModuleInfo,
  moduleClass: ModuleClass,
  data: UnknownRecord,
  page: PageContext,
) {
  return splitByGroupSize(moduleClass, data, page) ?? splitByModule(moduleInfo, moduleClass, data, page);
}

/** Slices of the data's only array, each with the fields that all rows share. */
function splitByGroupSize(moduleClass: ModuleClass, data: UnknownRecord, { onEmpty }: PageContext) {
  const size = Number(moduleClass.gSize ?? moduleClass.gsize);
  if (!(size > 1)) return undefined;
  const { $config: _, ...shared } = data;
  const [arrayKey, ...otherArrayKeys] = Object.keys(shared).filter(
    (key) => key !== "$theme" && key !== "$attr" && Array.isArray(data[key]),
  );
  if (arrayKey === undefined || otherArrayKeys.length) return undefined;
  const items = asArray(data[arrayKey]);
  const rows: UnknownRecord[] = [];
  for (let start = 0; start < items.length; start += size) {
    rows.push({ ...shared, [arrayKey]: items.slice(start, start + size) });
  }
  if (!rows.length) onEmpty?.("split by gsize result empty");
  return rows;
}

function splitByModule(
  moduleInfo: ModuleInfo,
  moduleClass: ModuleClass,
  data: UnknownRecord,
  { pageInfo, sysInfo, passesDescriptor, onEmpty }: PageContext,
) {
  if (!moduleClass.getModuleRows) return undefined;
  const { $theme, $attr } = data;
  try {
    const id = dataModuleId(moduleInfo);
    const descriptor: [ModuleInfo?] = passesDescriptor ? [moduleInfo] : [];
    const result = moduleClass.getModuleRows(
      data,
      $theme,
      $attr,
      pageInfo,
      sysInfo,
      moduleInfo.dataConfig,
      id,
      ...descriptor,
    );
    const rows = (result ?? []).filter(isObject);
    if (!rows.length) onEmpty?.("split by getModuleRows result empty");
    return rows.map((row): UnknownRecord => Object.assign(row, { $theme, $attr }));
  } catch (error) {
    console.error("exec getModuleRows function error:", error);
    onEmpty?.(`split by getModuleRows throws error, result empty, msg: ${asRecord(error).message}`);
    return [];
  }
}

function asSingleRow(moduleInfo: ModuleInfo, data: UnknownRecord) {
  console.warn(
    `module ${dataModuleId(moduleInfo)} ${moduleInfo.fullName} did not have getModuleRows function`,
  );
  moduleInfo.data = data;
  return [data];
}
