import type { PageDocument } from "../../../pagedata/api";
import type { ClassMap } from "../../engine/store-values";
import { crossBorderRows } from "../../row-splitting/builds";
import { createModuleRows } from "../../row-splitting/module-rows";
import { placeModules } from "../../row-splitting/place-modules";
import { createRowStep } from "../../row-splitting/row-splitting-step";

export default createRowStep(crossBorderRows);

/** The rows of a screen that is not the page's own, such as a tab's. */
export const splitScreen = (screen: PageDocument, classes: ClassMap) =>
  placeModules(crossBorderRows, screen, classes, createModuleRows(crossBorderRows.blocks));
