// `ZEV` as pages see it. Its code is in src/perfmon/tes.

/** A `full` record is never merged with others of its name and kind; an `immediate` one is sent at once. */
type Counter = (
  key: string,
  name: string,
  a?: unknown,
  b?: unknown,
  full?: boolean,
  immediate?: boolean,
) => void;

/** Each is started at most once per page, by sampling. */
export type ExperienceMonitorName =
  "longTask" | "tsl" | "animFPS" | "eventTiming" | "timing" | "invalidClick" | "scrollFPS";

/** The module `@orvq/mui-tes/index`, and the global `ZEV`. All moments are epoch milliseconds. */
export interface ExperienceStatistics extends Record<ExperienceMonitorName, () => void> {
  /** Without it the timing operations do nothing. */
  navigationStart?: number;
  /** Every record passes here. The first field is its kind. */
  send(name: string, fields: unknown[], full?: boolean, immediate?: boolean): void;
  record: Counter;
  monitor: Counter;
  /** Full, unless `full` is false. */
  error: Counter;
  math(name: string, a?: unknown, b?: unknown): void;
  /** Starts a timing; with a start and an end, sends one. */
  time(name: string, start?: number, end?: number, extra?: unknown): void;
  timeEnd(name: string, extra?: unknown): void;
  /** Marks a moment, by default now. An object in its place counts as `extra`. */
  timeStamp(name: string, at?: number | object, extra?: unknown): void;
  /** Sends every entry of the performance timeline, once the page has loaded. */
  entries(filter?: unknown): void;
  /** Measures the frame rate until `fpsEnd`. */
  fps(name: string): void;
  fpsEnd(name: string): void;
  /** The starts of running timings. */
  _timeRecord: Record<string, number>;
  /** Calls back with the length of each frame; one sampler runs per id. */
  _fps(id: string, onInterval: (intervalMs: number) => void): void;
}
