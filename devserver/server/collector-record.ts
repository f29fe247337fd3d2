// Apart from records.ts, since example pages read records too and know nothing of Node.

export type RecordFields = Record<string, unknown>;

/** A request that a collector received. */
export interface CollectorRecord {
  /** Counts up from 1. */
  id: number;
  time: number;
  method: string;
  host: string;
  path: string;
  /** The query string after "?", not decoded. */
  query: string;
  body: string;
  /** The decoded fields of each log entry in the request. Most requests carry one. */
  entries: RecordFields[];
  /** The fields that are left out when it is printed. */
  boilerplate: readonly string[];
}
