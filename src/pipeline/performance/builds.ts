/*
 * Sets the two builds of performance measurement apart by their follow-up reports and the
 * `isEarlier` flag.
 */
import { sendEarlierReports, sendReports } from "./follow-up/reports";
import type { PerformanceBuild } from "./performance-plugin";

export const marketplacePerformance: PerformanceBuild = { followUp: sendReports };

export const olderPerformance: PerformanceBuild = { isEarlier: true, followUp: sendEarlierReports };
