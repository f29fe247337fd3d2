/*
 * Puts `Tracker` on the page with the settings of `build433`.
 */
import { build433 } from "../builds";
import { defineTracker } from "../define-tracker";

defineTracker(build433);
