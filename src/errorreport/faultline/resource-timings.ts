import { encodeText } from "../../shared/text-encoding";
import type { FirstScreen } from "./first-screen/detector";
import { readFields } from "./page-fields";
import { build } from "./page-state";
import { say } from "./quietly";
import { type LogRecord, post, stringify } from "./senders";

const longestText = 56000;

/** What records begin with that don't go through `push`: the configuration and the current values. */
export function sourceText(config: LogRecord, more: LogRecord) {
  const address = { utdid: "", origin_url: encodeText(location.href) };
  return stringify({ ...config, ...readFields(build.momentFields), ...address, ...more });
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
  const names = createTable();
  const numbers = createTable();
  const write = (name: string, value: unknown) => {
    const index = names.indexOf(name);
    switch (typeof value) {
      case "boolean":
        return `${index},B,${value ? 1 : 0}`;
      case "object":
        return `${index},O,${JSON.stringify(value)}`;
      case "number":
        return value ? `${index},${numbers.indexOf(writeNumber(value))}` : index;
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
  return [names.text(), numbers.text(), texts.join("\r")].join("\r\r");
}

const writeNumber = (value: number) => String(Number.isInteger(value) ? value : value.toFixed(2));

function createTable() {
  const places = new Map<string, string>();
  return {
    indexOf(text: string) {
      const known = places.get(text) || places.size.toString(16);
      places.set(text, known);
      return known;
    },
    text: () => [...places.keys()].join("\n"),
  };
}
