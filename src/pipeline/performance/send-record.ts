import { callLogger } from "../../platform/logger";
import type { TimingRecord } from "./first-screen-record";
import { page } from "./page-facts";

/** Sends a timing record to the page logger and, one in `sampling`, to the error reporter. */
export function sendRecord(logkey: string, record: TimingRecord, sampling: number) {
  const text = Object.keys(record)
    .map((name) => `${name}=${record[name]}`)
    .join("&");
  callLogger("record", logkey, "EXP", text, "GET");
  page.Faultline2?.push?.({ msg: text, type: "act", sampling });
}

/** How many pages like this one stand for one report: main pages are opened more often than others. */
export function reportSampling() {
  const { $mosaiko } = page;
  if (!$mosaiko) return 20;
  const pageFactor = $mosaiko.path?.includes("/main-") ? 5 : 2.5;
  const given = Number($mosaiko.customConfig?.faultlineRatio);
  const groupFactor = given > 0 ? given : $mosaiko.$pageConfig?.type === "dailyGroup" ? 2 : 4;
  return Math.ceil(pageFactor * groupFactor);
}
