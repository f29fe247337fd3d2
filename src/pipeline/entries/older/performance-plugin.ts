import { olderPerformance } from "../../builds";
import { createPerformancePlugin } from "../../performance/performance-plugin";

export default createPerformancePlugin(olderPerformance);
