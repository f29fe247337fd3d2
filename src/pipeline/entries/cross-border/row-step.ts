import type { ModuleId, ModuleInfo, PageDocument } from "../../../pagedata/api";
import type { ClassMap } from "../../engine/store-values";
import { crossBorderRows } from "../../row-splitting/builds";
import { createModuleRows, type ModuleRows } from "../../row-splitting/module-rows";
import { placeModules } from "../../row-splitting/place-modules";
import { createRowStep } from "../../row-splitting/row-splitting-step";

export default createRowStep(crossBorderRows);

interface Earlier {
  rows?: ModuleRows;
  processed?: (ModuleId | undefined)[];
  isUnderWay?(moduleInfo: ModuleInfo): boolean;
}

/** The rows of a page that is not the page's own, such as a tab's. With those that it had, only new ones are added. */
export const splitScreen = (
  screen: PageDocument,
  classes: ClassMap,
  { rows = createModuleRows(crossBorderRows.blocks), processed, isUnderWay }: Earlier = {},
) => placeModules(crossBorderRows, screen, classes, rows, processed, isUnderWay);
