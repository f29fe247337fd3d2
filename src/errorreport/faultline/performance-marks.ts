import { broadcast, wholeNow } from "./page-state";

/** The time of each mark. */
export const mark: Record<string, number> = {};
const measure: Record<string, number> = {};
const measureEntries: object[] = [];

/** When each name was last marked or measured. */
const times: Record<string, number> = {};

/** Everything that was marked and measured, as it stands in the page-view record. */
export const marksText = () => JSON.stringify({ mark, measure, measureEntries });

/** Sets a mark to a time in milliseconds since navigation start; without one, to now. */
export function markPerformance(name: string, time?: unknown) {
  const given = Number.parseInt(time as string, 10);
  setMark(name, Number.isNaN(given) ? wholeNow() : given);
}

export function setMark(name: string, time: number) {
  const isNew = !(name in mark);
  mark[name] = times[name] = time;
  if (isNew && name === "fsp_canvas") broadcast("_fsp_canvas", time);
}

/** Measures from one mark to another, or to now when that one was never set. */
export function measurePerformance(n: string, sn?: string, en?: string) {
  const start = times[sn!];
  if (start === undefined) return;
  const st = wholeNow();
  const { [en!]: end = st } = times;
  const duration = end - start;
  times[n] = st;
  measure[n] = duration;
  measureEntries.push({ n, st, duration, sn, en });
}
