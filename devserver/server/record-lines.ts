import type { CollectorRecord } from "./collector-record.ts";

const maxValueLength = 80;
const maxLineLength = 300;

/** A record for people, one line an entry: where it went, and what it says that others don't. */
export function recordLines({ time, method, host, path, entries, boilerplate }: CollectorRecord) {
  const clock = new Date(time).toTimeString().slice(0, 8);
  return entries.map((fields) => {
    const pairs = Object.entries(fields)
      .filter(([name, value]) => value !== "" && value !== undefined && !boilerplate.includes(name))
      .map(([name, value]) => [name, typeof value === "string" ? value : JSON.stringify(value)] as const)
      .map(([name, value]) => `${name}=${truncate(value, maxValueLength)}`);
    return truncate(printable(`${clock} ${method} ${host}${path}  ${pairs.join("  ")}`), maxLineLength);
  });
}

/** Any page can write a record, and a terminal obeys control characters. */
const printable = (line: string) =>
  line
    .replace(/\s*\n\s*/g, " ")
    .replace(
      /[\p{Cc}\p{Bidi_Control}]/gu,
      (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, "0")}`,
    );

const truncate = (value: string, length: number) =>
  value.length > length ? `${value.slice(0, length)}…` : value;
