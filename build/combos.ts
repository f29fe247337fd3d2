import { splitId } from "./module-id.ts";
import type { Seed } from "./seed.ts";

/**
 * The given modules of a seed with all that they require, as addresses for a page that brings them itself in
 * place of its loader: scripts joined in lists, style sheets in one. What the page has `before` is left out.
 */
export function combos(seed: Seed, ids: string[], before: string[] = []) {
  const seen = new Set<string>();
  const files: string[] = [];
  const add = (id: string) => {
    if (seen.has(id)) return;
    seen.add(id);
    const { requires = [], alias = [] } = seed.modules[id] ?? {};
    for (const other of [...requires, ...alias]) add(other);
    // What a module requires stands before it, so that its own styles have the last word.
    if (!alias.length) files.push(id);
  };
  before.forEach(add);
  files.length = 0;
  ids.forEach(add);
  const styles = files.filter((id) => id.endsWith(".css"));
  const scripts = files.filter((id) => !id.endsWith(".css"));
  const lists: string[] = [];
  const most = seed.comboMaxFileNum ?? 40;
  for (let at = 0; at < scripts.length; at += most) lists.push(join(seed, scripts.slice(at, at + most)));
  return { scripts: lists, styles, styleSheet: styles.length ? join(seed, styles) : undefined };
}

function join(seed: Seed, ids: string[]) {
  const addresses = ids.map((id) => {
    const { package: name, entry } = splitId(id);
    return seed.packages[name]!.path + (entry.endsWith(".css") ? entry : `${entry}.js`);
  });
  const host = /^\/\/[^/]+\//.exec(addresses[0]!)![0];
  return addresses.length === 1 ? addresses[0]! : `${host}??${addresses.map((a) => a.slice(host.length))}`;
}
