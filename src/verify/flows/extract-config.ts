import type { UnknownRecord } from "../../shared/values/objects";

/** The object that a verification page assigns to `window._config_`. Throws when there is none in JSON. */
export function extractConfig(page: string): UnknownRecord {
  const [, rest = ""] = /window\._config_\s*=\s*(\{[\s\S]*)/.exec(page) ?? [];
  // Strings are matched whole, so that the braces in them don't count.
  const stringOrBrace = /"(?:[^"\\]|\\.)*"|[{}]/g;
  let depth = 0;
  for (let match = stringOrBrace.exec(rest); match; match = stringOrBrace.exec(rest)) {
    if (match[0] === "{") depth++;
    else if (match[0] === "}" && --depth === 0) return JSON.parse(rest.slice(0, stringOrBrace.lastIndex));
  }
  throw new Error("no configuration in the page");
}
