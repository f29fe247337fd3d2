import { callLogger } from "../../platform/logger";
import { joinPairs } from "../../shared/urls/query";
import type { TimingRecord } from "./first-screen-record";

// The error reporter's sampling is the product of a page's factor and its group's. Busier pages report less often.
const defaultSampling = 20;
const pageFactors = { main: 5, other: 2.5 };
const groupFactors = { daily: 2, other: 4 };

/** Sends a timing record to the page logger and, one in `sampling`, to the error reporter. */
export function sendRecord(logkey: string, record: TimingRecord, sampling: number) {
  const query = joinPairs(record);
  callLogger("record", logkey, "EXP", query, "GET");
  if (query) window.Faultline2?.push?.({ msg: query, type: "act", sampling });
}

/** One page view in how many goes to the error reporter. */
export function reportSampling() {
  const { $mosaiko } = window;
  if (!$mosaiko) return defaultSampling;
  const pageFactor = $mosaiko.path?.includes("/main-") ? pageFactors.main : pageFactors.other;
  const groupFactor = $mosaiko.$pageConfig?.type === "dailyGroup" ? groupFactors.daily : groupFactors.other;
  const configuredFactor = Number($mosaiko.customConfig?.faultlineRatio);
  return Math.ceil(pageFactor * (configuredFactor > 0 ? configuredFactor : groupFactor));
}
