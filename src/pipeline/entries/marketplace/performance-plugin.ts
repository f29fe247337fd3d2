/*
 * Creates the performance plugin with the marketplace's own settings.
 */
import { marketplacePerformance } from "../../performance/builds";
import { createPerformancePlugin } from "../../performance/performance-plugin";

export default createPerformancePlugin(marketplacePerformance);
