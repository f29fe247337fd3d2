import type { ManifestItem } from "./manifest.ts";
import { splitId } from "./module-id.ts";
import type { PageKind } from "./published.ts";

/** The loader configuration that a page carries: where its modules lie and what each one requires. */
export interface Seed {
  packages: Record<string, { path: string; version: string; group: string; ignorePackageNameInUri: true }>;
  modules: Record<string, { requires?: string[]; alias?: string[] }>;
  combine: true;
  crossorigin?: boolean;
  comboMaxFileNum?: number;
}

/** The seed of a page that starts from the given modules; it holds them and all that they require. */
export function makeSeed(modules: ManifestItem[], ids: string[], assetsHost: string, page?: PageKind): Seed {
  const seed: Seed = { packages: {}, modules: {}, combine: true };
  const waiting = [...ids];
  const seen = new Set<string>();
  for (const id of waiting) {
    if (seen.has(id)) continue;
    seen.add(id);
    const item = findModule(modules, id, page);
    if (!item) {
      throw new Error(
        `It asks for the module ${id}, which nothing publishes${page ? ` for ${page} pages` : ""}.`,
      );
    }
    if (item.error) throw new Error(item.error);
    const name = splitId(item.id).package;
    const known = seed.packages[name];
    if (known && known.version !== item.release) {
      throw new Error(
        `${name} is published as ${known.version} and as ${item.release} for one kind of page.`,
      );
    }
    seed.packages[name] = {
      path: `//${assetsHost}/${folderOf(item)}`,
      version: item.release,
      group: "lmr",
      ignorePackageNameInUri: true,
    };
    if (item.id !== id) {
      seed.modules[id] = { alias: [item.id] };
      waiting.push(item.id);
    } else if (item.dependencies.length) {
      seed.modules[id] = { requires: item.dependencies };
      waiting.push(...item.dependencies);
    }
  }
  return seed;
}

/** Where the loader looks for a module's package: the path of its file, without what the id says of it. */
function folderOf({ id, file }: ManifestItem) {
  const { entry } = splitId(id);
  const name = id.endsWith(".css") ? entry : `${entry}.js`;
  if (!file.endsWith(`/${name}`)) throw new Error(`The loader can't find ${id} at ${file}.`);
  return file.slice(0, -name.length);
}

/** Whose release a kind of page takes where it has none of its own. */
const parentKinds: Partial<Record<PageKind, PageKind>> = {
  "cross-border": "pipeline",
  "older-pipeline": "pipeline",
  "older-cross-border": "cross-border",
};

/** The release of a module that a kind of page loads. */
export function findModule(modules: ManifestItem[], id: string, page?: PageKind): ManifestItem | undefined {
  const own = modules.find(
    (item) => (item.id === id || item.also?.includes(id)) && item.page === (page ?? "any"),
  );
  return own ?? (page && findModule(modules, id, parentKinds[page]));
}
