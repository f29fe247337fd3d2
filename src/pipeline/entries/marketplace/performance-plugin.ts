import { marketplacePerformance } from "../../builds";
import { createPerformancePlugin } from "../../performance/performance-plugin";

export default createPerformancePlugin(marketplacePerformance);
