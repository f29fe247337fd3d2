/*
 * Puts `Tracker` on the page with the settings of `build400`.
 */
import { build400 } from "../builds";
import { defineTracker } from "../define-tracker";

defineTracker(build400);
