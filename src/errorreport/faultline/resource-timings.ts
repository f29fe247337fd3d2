import { encodeText } from "../../shared/text-encoding";
import type { FirstScreen } from "./first-screen/detector";
import { build } from "./page-state";
import { say } from "./quietly";
import { type LogRecord, post, stringify } from "./senders";

const longestText = 56000;

/** What records begin with that don't go through `push`: the configuration and the current values. */
export function sourceText(config: LogRecord, more: LogRecord) {
  const address = { utdid: "", origin_url: encodeText(location.href) };
  return stringify({ ...config, ...build.momentFields(), ...address, ...more });
}

/** Sends everything that the browser measured, in a compact form. */
export function sendResourceTimings(config: LogRecord, result?: FirstScreen) {
  const { cost: sfsp } = result || ({} as Partial<FirstScreen>);
  const entries = encodeText(compactText(performance.getEntries()));
  if (entries.length > longestText) return;
  const timing = encodeText(JSON.stringify(performance.timing));
  post(
    `${sourceText(config, { sfsp })}&entries=${entries}&name=performance&type=resource-timing&sampling=50&performance=${timing}&msg=compress1`,
  );
}

/**
 * Names and numbers stand in two tables, and the entries refer to them by hexadecimal index: one line a member,
 * a carriage return between entries.
 */
export function compactText(entries: object[]) {
  const names: Table = new Map();
  const numbers: Table = new Map();
  const write = (name: string, value: unknown) => {
    const index = indexIn(names, name);
    switch (typeof value) {
      case "boolean":
        return `${index},B,${+value}`;
      case "object":
        return `${index},O,${JSON.stringify(value)}`;
      case "number":
        return value ? `${index},${indexIn(numbers, writeNumber(value))}` : index;
      default:
        return `${index},S,${value}`;
    }
  };
  const texts = entries.map((entry: any) => {
    const lines: string[] = [];
    // Members of performance entries stand on their prototypes.
    for (const name in entry) {
      if (typeof entry[name] === "function") continue;
      try {
        lines.push(write(name, entry[name]));
      } catch {
        say("warn", "entries stringify failed.");
      }
    }
    return lines.join("\n");
  });
  const tables = [names, numbers].map((table) => [...table.keys()].join("\n"));
  return [...tables, texts.join("\r")].join("\r\r");
}

const writeNumber = (value: number) => value.toFixed(Number.isInteger(value) ? 0 : 2);

/** Texts with their places, in hexadecimal. */
type Table = Map<string, string>;

function indexIn(table: Table, text: string) {
  const place = table.get(text) || table.size.toString(16);
  table.set(text, place);
  return place;
}
