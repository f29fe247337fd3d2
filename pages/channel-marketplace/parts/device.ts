import { globalScope } from "../../../src/shared/runtime";

/**
 * Was the page opened where there is room for more than a phone shows? Then the rows of its modules are longer, so that
 * a first screen ends in a full line. The columns themselves follow the window, in the style sheets.
 */
export const isWide = globalScope.__detectedDevice === "pc";
