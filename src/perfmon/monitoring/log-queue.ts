import { JSERR, type QueuedRecord } from "./log-record";

/** Records that wait to be sent. Of equal script errors only the first is queued, with their count. */
export function createLogQueue<Queued extends QueuedRecord>() {
  let queued: Queued[] = [];
  let errors = new Map<string, Queued>();

  /** Raises the count of the queued error with this content hash; false when there is none. */
  const mergeError = (hash: string) => {
    const earlier = errors.get(hash);
    if (earlier) earlier.w_cnt++;
    return !!earlier;
  };

  return {
    mergeError,
    /** False when the record was merged into an earlier one. */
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
