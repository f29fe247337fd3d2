/** What is told of one event of a page; members whose name begins with "_" are never sent. */
export type LogRecord = Record<string, any>;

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

/** The name under which collectors keep a category, and sampling rules speak of it. */
export const typeOf = (category: number) => types[category] ?? "jssdkidx";

/** Copies what is there: a member that is undefined hides no earlier value. */
export function fill(target: LogRecord, ...sources: (LogRecord | undefined)[]) {
  for (const source of sources) {
    for (const name of Object.keys(source ?? {})) {
      if (source![name] !== undefined) target[name] = source![name];
    }
  }
  return target;
}
