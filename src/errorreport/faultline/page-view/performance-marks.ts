import { wholeNow } from "../core/clock";
import { broadcast, build } from "../core/page-state";

/** The time of each mark. */
export const mark: Record<string, number> = {};
const measure: Record<string, number> = {};
const measureEntries: object[] = [];

/** When each name was last marked or measured. */
const times = new Map<string | undefined, number>();

/** All marks and measures, for the page-view record. */
export const marksJson = () => JSON.stringify({ mark, measure, measureEntries });

/** Sets a mark to a time in milliseconds since navigation start; without one, to now. */
export function markPerformance(name: string, time?: unknown) {
  if (build.keepsFirstMark && name in mark) return;
  const parsed = Number.parseInt(String(time), 10);
  setMark(name, Number.isNaN(parsed) ? wholeNow() : parsed);
}

export function setMark(name: string, time: number) {
  const isNew = !(name in mark);
  mark[name] = time;
  times.set(name, time);
  if (isNew && name === "fsp_canvas") broadcast("_fsp_canvas", time);
}

/** Measures from one mark to another, or to now when that one was never set. */
export function measurePerformance(name: string, startMark?: string, endMark?: string) {
  const start = times.get(startMark);
  if (start === undefined) return;
  const measuredAt = wholeNow();
  const duration = (times.get(endMark) ?? measuredAt) - start;
  times.set(name, measuredAt);
  measure[name] = duration;
  measureEntries.push({ n: name, st: measuredAt, duration, sn: startMark, en: endMark });
}
