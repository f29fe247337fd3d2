/** One event of a page. Members whose name begins with "_" are never sent. */
export interface LogRecord {
  category?: number;
  /** Follows from the category, unless the record names its own. */
  type?: string;
  /** The share of such records that is sent: a number up to 1, or a percentage such as "5%". */
  sampleRate?: number | string;
  /** Too large for a beacon or a URL. */
  _forcePost?: boolean;
  [field: string]: unknown;
}

/** A record once the reporter has added its fields. */
export interface CompleteRecord extends LogRecord {
  category: number;
  /** How many equal errors it stands for. */
  w_cnt: number;
  _url: string;
  _hash: string;
  /** The record as it was reported, if that was before the reporter was ready. */
  _dirty?: LogRecord;
}

// Categories of records. From 100 on they are the page's own.
export const JSERR = 1;
export const API = 2;
export const PERF = 3;
export const RESERR = 4;
export const PVUV = 5;
export const BKPG = 6;
export const LONGTASK = 8;
export const INPD = 15;

const types: Record<number, string> = {
  [JSERR]: "jserr",
  [API]: "api",
  [PERF]: "jsfsperf",
  [RESERR]: "resloadfail",
  [PVUV]: "flow",
  [BKPG]: "bkpg",
  [LONGTASK]: "longtask",
  [INPD]: "inputdelay",
};

/** The name under which collectors store a category, and sampling rules refer to it. */
export const typeOf = (category: number) => types[category] ?? "jssdkidx";

/** Like a spread, but a member that is undefined hides no earlier value. */
export function mergeDefined(...sources: (object | undefined)[]) {
  const merged: LogRecord = {};
  for (const source of sources) {
    for (const [name, value] of Object.entries(source ?? {})) if (value !== undefined) merged[name] = value;
  }
  return merged;
}
