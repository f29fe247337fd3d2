/*
 * Publishes `recordPageTiming` as the global `performanceTrackerPlugin`, where
 * `startConsoleTracker` looks for it.
 */
import { globalScope } from "../../../shared/runtime";
import { recordPageTiming } from "../plugins/page-timing";

globalScope.performanceTrackerPlugin = recordPageTiming;
