/*
 * Creates the step that splits the marketplace's modules into rows.
 */
import { marketplaceRows } from "../../row-splitting/builds";
import { createRowStep } from "../../row-splitting/row-splitting-step";

export default createRowStep(marketplaceRows);
