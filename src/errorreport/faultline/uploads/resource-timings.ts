import { attempt } from "../../../shared/guarded";
import { withoutSecrets } from "../../../shared/reporting/credential-removal";
import { oneIn } from "../../../shared/reporting/sampling";
import { asRecord } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { isDebug, print, quietly } from "../core/debug";
import { build } from "../core/page-state";
import { post } from "../core/senders";

/** One in this many page views is followed by the page's resource timings. */
const sampling = 4;
const maxEntriesLength = 56_000;

/** Now and then sends all performance entries of the page, compressed. */
export function sampleResourceTimings(firstScreenMs?: number) {
  if (isDebug() || oneIn(sampling)) quietly(() => send(firstScreenMs));
}

function send(firstScreenMs?: number) {
  const { query, limitsEncodedLength, hasFirstScreen } = build.upload;
  const compressed = compressEntries(performance.getEntries());
  const entries = encodeText(compressed);
  if ((limitsEncodedLength ? entries : compressed).length > maxEntriesLength) return;
  const timing = encodeText(JSON.stringify(performance.timing));
  const pairs = `entries=${entries}&name=performance&type=resource-timing&sampling=50&performance=${timing}&msg=compress1`;
  post(query(pairs, hasFirstScreen && { sfsp: firstScreenMs }));
}

/**
 * Names and numbers go into two tables, and the entries refer to them by hexadecimal index: one line a member,
 * a carriage return between entries.
 */
export function compressEntries(entries: object[]) {
  const names: Table = new Map();
  const numbers: Table = new Map();
  const formatMember = (name: string, value: unknown) => {
    const index = indexIn(names, name);
    switch (typeof value) {
      case "boolean":
        return `${index},B,${+value}`;
      case "object":
        return `${index},O,${withoutSecrets(JSON.stringify(value))}`;
      case "number":
        return value ? `${index},${indexIn(numbers, formatNumber(value))}` : index;
      default:
        return `${index},S,${withoutSecrets(String(value))}`;
    }
  };
  const blocks = entries.map(asRecord).map((entry) => {
    const lines: string[] = [];
    // The members of performance entries are on their prototypes, where only for…in finds them.
    for (const name in entry) {
      if (typeof entry[name] === "function") continue;
      attempt(
        () => lines.push(formatMember(name, entry[name])),
        () => print("warn", "entries stringify failed."),
      );
    }
    return lines.join("\n");
  });
  const tables = [names, numbers].map((table) => [...table.keys()].join("\n"));
  return [...tables, blocks.join("\r")].join("\r\r");
}

const formatNumber = (value: number) => value.toFixed(Number.isInteger(value) ? 0 : 2);

/** Strings with their indexes, in hexadecimal. */
type Table = Map<string, string>;

function indexIn(table: Table, key: string) {
  const index = table.get(key) || table.size.toString(16);
  table.set(key, index);
  return index;
}
