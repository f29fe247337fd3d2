import type { PageInfo } from "../platform/contracts/page-info";

/** A time in milliseconds that a page may leave unset; no time is at or after an unset one. */
const readTime = (time: unknown) => (time === null || time === "" ? Number.NaN : Number(time));

/** Whether a page is yet to start, running or over at that time. */
export function pageStatusAt(timeMs: number, { offlineTime, switchTime }: PageInfo) {
  if (timeMs >= readTime(offlineTime)) return "over";
  return timeMs >= readTime(switchTime) ? "online" : "pre";
}
