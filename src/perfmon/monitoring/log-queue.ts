import { JSERR, type QueuedRecord } from "./log-record";

/** A page can raise errors by the thousand, each another one. The first of each upload tell most. */
const maxErrors = 100;

/** Records that wait to be sent. Of equal script errors only the first is queued, with their count. */
export function createLogQueue<Queued extends QueuedRecord>() {
  let queued: Queued[] = [];
  let errors = new Map<string, Queued>();

  /** Raises the count of the queued error with this content hash. False when the error has a place of its own. */
  const mergeError = (hash: string) => {
    const earlier = errors.get(hash);
    if (earlier) earlier.w_cnt++;
    return !!earlier || errors.size >= maxErrors;
  };

  return {
    mergeError,
    /** False when the record was merged into an earlier one, or dropped. */
    add(record: Queued) {
      if (record.category === JSERR) {
        if (mergeError(record._hash)) return false;
        errors.set(record._hash, record);
      }
      queued.push(record);
      return true;
    },
    takeAll() {
      const all = queued;
      queued = [];
      errors = new Map();
      return all;
    },
  };
}
