/*
 * Classifies a user agent by tables of tokens. The text is lowercased once, and `classify` then
 * finds the deciding token and the version behind it for each facet; where nothing matches, the
 * table's default name stands with an empty version. The type is settled first, because the device
 * repeats it.
 */
import { type RuleTable, tables } from "./tables";

export interface Facet {
  name: string;
  /** "" when there is none. */
  version: string;
}

export interface Detection extends Record<"app" | "browser" | "engine" | "os", Facet> {
  type: { name: string; version?: "" };
  device: { name: string; type: string };
}

export function detect({ ua = "" }: { ua?: string }): Detection {
  const text = ua.toLowerCase();
  const facet = (table: RuleTable) => classify(text, table) ?? { name: table.defaultValue, version: "" };
  const found = classify(text, tables.type);
  const type: Detection["type"] = found
    ? { name: found.name }
    : { name: tables.type.defaultValue, version: "" };
  return {
    type,
    app: facet(tables.app),
    browser: facet(tables.browser),
    engine: facet(tables.engine),
    os: facet(tables.os),
    device: { name: facet(tables.device).name, type: type.name },
  };
}

/** The rightmost rule decides, the longer of two in one place; failing all rules, the leftmost fallback token. */
function classify(text: string, { greedyValue, ruleValue }: RuleTable): Facet | undefined {
  let token = "";
  let position = -1;
  for (const rule of Object.keys(ruleValue)) {
    const at = greedyValue.includes(rule) ? -1 : text.lastIndexOf(rule);
    // Without `at >= 0`, a rule that is absent would tie with the starting position of -1 and be
    // chosen for its length.
    if (at > position || (at >= 0 && at === position && rule.length > token.length))
      [token, position] = [rule, at];
  }
  if (!token) {
    for (const fallback of greedyValue) {
      const at = text.indexOf(fallback);
      if (at >= 0 && (!token || at < position)) [token, position] = [fallback, at];
    }
  }
  if (!token) return undefined;
  // The version must follow the token directly, after slashes, bars or spaces at most:
  // `chrome/126.0` gives 126.0, while a lone digit gives "".
  const [, version = ""] = /^[/|\s]*(\d[\w.|-]+)/.exec(text.slice(position + token.length)) || [];
  return { name: ruleValue[token] ?? token, version: version.replace(/_/g, ".") };
}
