import { JSERR, type LogRecord } from "./log-record";

/** Records that wait to be sent. Of equal script errors only the first one waits, and counts the others. */
export function createLogQueue() {
  let waiting: LogRecord[] = [];
  let errors = new Map<string, LogRecord>();

  /** True when an error with the same content hash waits. */
  const countAgain = (hash: string) => {
    const earlier = errors.get(hash);
    if (earlier) earlier.w_cnt++;
    return !!earlier;
  };

  return {
    countAgain,
    /** False when the record was merged into an earlier one. */
    add(record: LogRecord) {
      if (record.category === JSERR) {
        if (countAgain(record._hash)) return false;
        errors.set(record._hash, record);
      }
      waiting.push(record);
      return true;
    },
    takeAll() {
      const all = waiting;
      waiting = [];
      errors = new Map();
      return all;
    },
  };
}
