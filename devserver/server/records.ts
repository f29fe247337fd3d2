import { EventEmitter } from "node:events";
import { decodeSafely, parseQuery } from "../../src/shared/urls/query.ts";
import type { CollectorRecord, RecordFields } from "./collector-record.ts";
import { jsonOf, type ServiceRequest } from "./request.ts";
import { corsHeaders, type ServiceResponse } from "./response.ts";

/** How a collector's requests are read and printed. */
export interface RecordFormat {
  /** Default: {@link decodeFields}, as one entry. */
  decode?(payload: Payload): RecordFields[];
  /** Fields that its senders add to every entry, and that tell a person nothing. */
  boilerplate?: readonly string[];
}

type Payload = Pick<CollectorRecord, "query" | "body">;

/** Strings must be equal, patterns must match. */
export type RecordFilter = Partial<Record<"host" | "path" | "method", string | RegExp>>;

const maxRecords = 2000;
const transparentPixel = Buffer.from("R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7", "base64");

/** The records of all collectors, newest last. */
export class Records extends EventEmitter<{ record: [CollectorRecord] }> {
  readonly all: CollectorRecord[] = [];
  private lastId = 0;

  /** Stores a request, and responds as collectors do: with an empty image. */
  collect(request: ServiceRequest, { decode, boilerplate = [] }: RecordFormat = {}): ServiceResponse {
    const { url, method, body } = request;
    const payload = { query: url.search.slice(1), body };
    const entries = decode?.(payload) ?? [decodeFields(payload)];
    const record = {
      id: ++this.lastId,
      time: Date.now(),
      method,
      host: url.host,
      path: url.pathname,
      ...payload,
      entries,
      boilerplate,
    };
    this.all.push(record);
    if (this.all.length > maxRecords) this.all.shift();
    this.emit("record", record);
    return { type: "gif", body: transparentPixel, headers: corsHeaders(request) };
  }

  find({ host, path, method }: RecordFilter = {}) {
    return this.all.filter(
      (record) => matches(record.host, host) && matches(record.path, path) && matches(record.method, method),
    );
  }

  /** The decoded entries of the matching records, in one array. */
  entries(filter?: RecordFilter) {
    return this.find(filter).flatMap(({ entries }) => entries);
  }

  clear() {
    this.all.length = 0;
  }
}

const matches = (value: string, expected: string | RegExp = value) =>
  typeof expected === "string" ? value === expected : expected.test(value);

/** The pairs of the query and of the body. A body may also be a JSON object, whose strings may be URL-encoded. */
function decodeFields({ query, body }: Payload): RecordFields {
  if (!body.startsWith("{")) return { ...parseQuery(query), ...parseQuery(body) };
  const members = Object.entries(jsonOf({ body }));
  if (!members.length) return { ...parseQuery(query), body };
  const decoded = members.map(([name, value]) => [
    name,
    typeof value === "string" ? decodeSafely(value) : value,
  ]);
  return { ...parseQuery(query), ...Object.fromEntries(decoded) };
}

/** For the group's logs, whose field `gokey` holds further pairs: those become fields too. */
export function decodeWithGokey(payload: Payload): RecordFields[] {
  const fields = decodeFields(payload);
  return [typeof fields.gokey === "string" ? { ...parseQuery(fields.gokey), ...fields } : fields];
}
