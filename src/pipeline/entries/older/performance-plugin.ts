/*
 * Creates the performance plugin from the older performance build.
 */
import { olderPerformance } from "../../performance/builds";
import { createPerformancePlugin } from "../../performance/performance-plugin";

export default createPerformancePlugin(olderPerformance);
