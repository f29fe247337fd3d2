import { EventEmitter } from "node:events";
import type { Answer, Call } from "./service.ts";

/** What a collector received. */
export interface CollectorRecord {
  time: number;
  method: string;
  host: string;
  path: string;
  /** The query text after "?", undecoded. */
  query: string;
  body: string;
}

const pixel = Buffer.from("R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7", "base64");

/** The records of all collectors, newest last. */
export class Records extends EventEmitter<{ record: [CollectorRecord] }> {
  readonly all: CollectorRecord[] = [];

  /** Keeps a request and answers it as a collector does: with an empty picture. */
  take(call: Call): Answer {
    const record = {
      time: Date.now(),
      method: call.method,
      host: call.url.host,
      path: call.url.pathname,
      query: call.url.search.slice(1),
      body: call.body,
    };
    this.all.push(record);
    if (this.all.length > 2000) this.all.shift();
    this.emit("record", record);
    const origin = String(call.headers.origin ?? "*");
    return {
      type: "gif",
      body: pixel,
      headers: { "access-control-allow-origin": origin, "access-control-allow-credentials": "true" },
    };
  }

  clear() {
    this.all.length = 0;
  }
}
