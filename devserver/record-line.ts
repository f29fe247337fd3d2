import { decodeSafely, parseQuery } from "../src/shared/query.ts";
import type { CollectorRecord } from "./records.ts";
import { readUpload } from "./services/monitoring-collector.ts";

/** What loggers add to each record, and what says nothing to a person. */
const technical = new RegExp(
  `^(${[
    "logtype|scr|cna|page_cna|cache|lver|jsver|pver|_p_url|gokey",
    "screen|ua|headlessType|rtt|downlink|_version_|_v_type_|uniqId|timeOrigin|v|p_sampling|network|overview",
    "maxLogCount|noPostAtIOS|logSeq|uid|wid|category|w_(spa|frmid|tm|ref|query|title|send_mode)|log_src",
    "sdk_ver|pluginVer|referrer|dsp_.*|net",
  ].join("|")})$`,
);

/** A record in one line for people: where it went, and what it says that others don't. */
export function recordLine(record: CollectorRecord) {
  const uploaded = readUpload(record);
  const all = uploaded.length ? uploaded : [readFields(record.query || record.body)];
  return all.map((fields) => lineOf(record, fields)).join("\n");
}

function lineOf({ time, method, host, path }: CollectorRecord, fields: Record<string, unknown>) {
  const own = typeof fields.gokey === "string" ? parseQuery(fields.gokey) : {};
  const pairs = Object.entries({ ...fields, ...own })
    .filter(([name, value]) => !technical.test(name) && !["", "OTHER", undefined].includes(value as string))
    .map(
      ([name, value]) => `${name}=${shorten(typeof value === "string" ? value : JSON.stringify(value), 80)}`,
    );
  const clock = new Date(time).toTimeString().slice(0, 8);
  return shorten(`${clock} ${method} ${host}${path}  ${pairs.join("  ")}`, 300);
}

/** Records are pairs, or a JSON object whose texts are encoded; of anything else the text counts. */
function readFields(text: string): Record<string, unknown> {
  if (!text.startsWith("{")) return parseQuery(text);
  try {
    return JSON.parse(text, (_, value) => (typeof value === "string" ? decodeSafely(value) : value));
  } catch {
    return { text };
  }
}

function shorten(text: string, length: number) {
  const line = text.replace(/\s*\n\s*/g, " ");
  return line.length > length ? `${line.slice(0, length)}…` : line;
}
