import type { CollectorRecord } from "../../devserver/server/collector-record.ts";
import { readUpload } from "../../devserver/services/monitoring/upload.ts";
import { decodeSafely, parseQuery } from "../../src/shared/urls/query.ts";

/** What a collector received, as the page shows it. */
export interface Received {
  /** In a word or two. */
  kind: string;
  text: string;
  fields: Record<string, string>;
}

interface Watcher {
  name: string;
  /** The script that the page loads for it, in this order. */
  script?: string;
  /** How the paths of its records begin. */
  path: string;
  /** What stands in one request. */
  read(record: CollectorRecord): Received[];
}

/** All that watches the page. One more needs a line here, and a way to read its records. */
export const reporters: Watcher[] = [
  { name: "error reporter", script: "faultline2", path: "/faultline.", read: readErrorReporter },
  // Brings its scripts itself, without holding the page up.
  { name: "monitor", path: "/api/v1/jssdk/upload", read: readMonitor },
];

function readErrorReporter({ query, body }: CollectorRecord): Received[] {
  const fields = parseQuery(body ? decodeSafely(JSON.parse(body).gokey) : query);
  const kinds: Record<string, string> = { pv: "page view", error: "error", manual: "custom", perf: "timing" };
  const { type = "", code, msg, message, stack = "" } = fields;
  const firstScreen = type === "pv" && Math.round(Number(parseQuery(stack).sfsp));
  const text = firstScreen ? `First screen after ${firstScreen} ms` : (msg ?? message ?? code ?? "");
  return [{ kind: kinds[type] ?? (type || "record"), text, fields }];
}

function readMonitor(record: CollectorRecord): Received[] {
  const kinds: Record<string, string> = { flow: "page view", jserr: "error", resloadfail: "resource" };
  return readUpload(record).map((log) => {
    const fields: Record<string, string> = {};
    for (const name of Object.keys(log)) fields[name] = String(log[name]);
    const { type = "record", w_msg, msg, w_url = "", w_cnt } = fields;
    const text = w_msg ?? msg ?? w_url;
    return { kind: kinds[type] ?? type, text: Number(w_cnt) > 1 ? `${text} (${w_cnt} times)` : text, fields };
  });
}
