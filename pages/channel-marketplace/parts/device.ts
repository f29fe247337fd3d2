import { globalScope } from "../../../src/shared/runtime";

/** Is there room for more than a phone shows? The shell decides that once, when the page opens. */
export const isWide = globalScope.__detectedDevice === "pc";
