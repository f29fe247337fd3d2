import { cleanCallUrl, cleanRecord } from "../../shared/reporting/credential-removal";
import { jsonOf } from "../../shared/reporting/finite-json";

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

/** A record once a reporter has added its fields. */
export interface QueuedRecord extends LogRecord {
  /** How many equal errors it stands for. */
  w_cnt: number;
  _hash: string;
}

// Categories of records. From 100 on they are the page's own.
export const JSERR = 1;
export const API = 2;
export const PERF = 3;
export const RESERR = 4;
export const PVUV = 5;
export const BKPG = 6;
export const HARLOG = 7;
export const LONGTASK = 8;
export const INPD = 15;
/** What explains a blank or slow page: its markup, and the timings of its resources. */
export const MAINDOC = 100000;
export const RESTIMING = 100001;

/** These wait a moment, so that they are sent together. */
export const isDelayed = (category: unknown) => category === JSERR || category === API || category === RESERR;
export const delayMs = 3000;

/** A copy without credentials. Throws at what refers to itself: such a record is dropped whole. */
export function cleanLogRecord(record: LogRecord) {
  jsonOf(record);
  const clean = cleanRecord(record);
  if (record.category === API && record.w_res) clean.w_res = cleanCallUrl(record.w_res);
  return clean;
}

/** Like a spread, but a member that is undefined hides no earlier value. */
export function mergeDefined(...sources: (object | undefined)[]) {
  const merged: LogRecord = {};
  for (const source of sources) {
    for (const [name, value] of Object.entries(source ?? {})) if (value !== undefined) merged[name] = value;
  }
  return merged;
}
