import { flatten } from "../../shared/values/arrays";

/**
 * The ids that an id resolves to. `aliasOf` gives the entries configured for an id, or the id itself; several
 * entries are resolved in turn. An id without entries, or one that leads back to itself, is reported and skipped.
 */
export function resolveAlias(
  id: string,
  aliasOf: (id: string) => string[],
  onUnusable: (id: string) => void,
  path: string[] = [],
): string[] {
  const entries = path.includes(id) ? [] : aliasOf(id);
  if (!entries.length) onUnusable(id);
  if (entries[0] === id || entries.length < 2) return entries;
  const others = entries.filter((entry) => entry !== id);
  return flatten(others.map((entry) => resolveAlias(entry, aliasOf, onUnusable, [...path, id])));
}

/** The light DOM library doesn't run before Internet Explorer 10; there its entries are aliases of the full one. */
export function oldBrowserAliases() {
  const aliases: Record<string, string> = {};
  for (const entry of "event form fx fx_methods gesture ie selector stack touch index".split(" ")) {
    aliases[`mui/light-dom/${entry}`] = "mui/dom/index";
  }
  return aliases;
}
