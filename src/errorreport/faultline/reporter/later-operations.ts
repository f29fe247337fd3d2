// Small sets of methods that the oldest builds lack.

import { changeMode, getMode } from "../core/page-state";
import { markPerformance } from "../page-view/performance-marks";
import type { ErrorFilter } from "./error-filters";
import type { Reporter } from "./reporter";

export const filterOperations = {
  // Replaces earlier filters. A single function is wrapped because `applyFilters` calls `some` on
  // the list at each push.
  setJsErrorFilters(this: Reporter, filters: ErrorFilter | ErrorFilter[]) {
    this._filters = Array.isArray(filters) ? filters : [filters];
  },
};

export const markUpdates = { updatePerformanceMark: markPerformance };

export const modeOperations = {
  getConfig(this: Reporter, key: string) {
    return this._config[key];
  },
  setMode(this: Reporter, nextMode?: string) {
    // The configuration is joined into each record, so the mode is kept there as well as in the
    // page state.
    this._config.mode = nextMode;
    changeMode(nextMode);
  },
  getMode,
};
