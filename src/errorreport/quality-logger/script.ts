/*
 * Puts one quality logger on the page, unless `XQtyTracker` exists already.
 */
import { createQualityLogger } from "./quality-logger";

window.XQtyTracker ??= createQualityLogger();
