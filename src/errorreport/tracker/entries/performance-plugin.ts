import { recordPageTiming } from "../plugins/page-timing";

window.performanceTrackerPlugin = recordPageTiming;
