import { existsSync, readdirSync } from "node:fs";
import { dirname, join, relative, sep } from "node:path";
import { sourceError } from "./error-message.ts";
import { loadFresh, sourcesOf } from "./load-fresh.ts";
import { splitId } from "./module-id.ts";
import { root, sourceFolders } from "./paths.ts";

/** Some modules exist in several releases at once; the kind of page decides which one is loaded. */
export type PageKind = "pipeline" | "component" | "cross-border" | "older-pipeline" | "older-cross-border";

/** How a module registers itself: with our loader's `define`, or with `TESSEL.add` on the older mall pages. */
export type ModuleFormat = "define" | "tessel";

interface Entry {
  id: string;
  release: string;
  /** The entry file, relative to the table. */
  entry: string;
  /** The most that the file may weigh with gzip, in KB. `npm run build` fails above it. */
  budget: number;
  /** The kind of page that this release is for; without it, every page. */
  page?: PageKind;
  /** The file's path on the CDN, where others look for it under a name of their own. "{release}" is the release. */
  file?: string;
  /** Further paths on the CDN that hold the same file. */
  copies?: string[];
  /**
   * It leads a combo that a first screen waits for. The browser is asked to compile all of that combo in the
   * background while it downloads, instead of each function on the main thread at its first call.
   */
  eager?: true;
}

/** A module that pages load by id. Its file is `<package>/<release>/<entry>.js` by default. */
export interface PublishedModule extends Entry {
  /** Further ids under which pages ask for the same module. Each gets a file of its own. */
  also?: string[];
  /** The default export is the module's whole value, not its member `default`. */
  bare?: true;
  /** Default: "define". */
  format?: ModuleFormat;
  /** The budget of the style sheet beside the entry, which ships as "<id>.css" where there is one. */
  stylesBudget?: number;
}

/** A classic script, complete in itself. Its file is `<id>/<release>/<id>.js` by default. */
export type PublishedScript = Entry;

/** What an area ships: the contents of its `published.ts`. */
export interface PublishedTable {
  modules?: PublishedModule[];
  scripts?: PublishedScript[];
}

export interface PublishedItem extends PublishedModule {
  /** A program is a function that the build puts into documents. No table names one. */
  kind: "module" | "script" | "program";
  /** Path below the CDN's root. */
  file: string;
  /** The files of the further ids, by id. */
  alsoFiles?: Record<string, string>;
  /** Served by `npm start`, never shipped. */
  isExample: boolean;
  /** The table that names it, and the files which that imports. */
  tableSources: string[];
  /** Why it can't be compiled. */
  error?: string;
}

/** Everything that the tables name, with absolute entry files. */
export async function readPublished(): Promise<PublishedItem[]> {
  const tables = sourceFolders.flatMap((folder) => findTables(join(root, folder)));
  const items = (await Promise.all(tables.map(readTable))).flat();
  markDoubles(items);
  return items;
}

function findTables(folder: string, depth = 0): string[] {
  const table = join(folder, "published.ts");
  const maxDepth = 2;
  const below = depth < maxDepth ? readdirSync(folder, { withFileTypes: true }) : [];
  return [
    ...(existsSync(table) ? [table] : []),
    ...below.flatMap((entry) => (entry.isDirectory() ? findTables(join(folder, entry.name), depth + 1) : [])),
  ];
}

export async function readTable(table: string): Promise<PublishedItem[]> {
  const { published } = await loadFresh<{ published?: PublishedTable }>(table);
  if (!published) throw sourceError("It has to export `published`.", table);
  const { modules = [], scripts = [] } = published;
  for (const { id, entry, release, budget } of [...modules, ...scripts]) {
    // The compiler says so too, but `npm run build` and `npm start` don't ask it.
    if (!id || !entry) throw sourceError(`${id || entry} needs an id and an entry file.`, table);
    if (!/^\d+(\.\d+)+$/.test(release)) throw sourceError(`${id} needs a release such as "1.0.0".`, table);
    if (!(budget > 0)) throw sourceError(`${id} needs a budget.`, table);
  }
  const tableSources = sourcesOf(table);
  const locate = ({ entry }: Entry) => ({
    entry: join(dirname(table), entry),
    isExample: relative(root, table).startsWith(`examples${sep}`),
    tableSources,
  });
  return [
    ...modules.flatMap(withStyles(dirname(table))).map((item) => ({
      ...item,
      ...locate(item),
      kind: "module" as const,
      file: ownFile(item) ?? moduleFile(item.id, item.release),
      alsoFiles: item.also && Object.fromEntries(item.also.map((id) => [id, moduleFile(id, item.release)])),
    })),
    ...scripts.map((item) => ({
      ...item,
      ...locate(item),
      kind: "script" as const,
      file: ownFile(item) ?? `${item.id}/${item.release}/${item.id}.js`,
    })),
  ];
}

const ownFile = ({ file, release }: Entry) => file?.replace("{release}", release);

/** A module, and the style sheet beside its entry where there is one. */
export const withStyles =
  (folder: string) =>
  ({ stylesBudget, ...item }: PublishedModule): PublishedModule[] => {
    const entry = item.entry.replace(/\.tsx?$/, ".css");
    if (!stylesBudget || !existsSync(join(folder, entry))) return [item];
    return [
      item,
      { id: `${item.id}.css`, release: item.release, page: item.page, entry, budget: stylesBudget },
    ];
  };

function moduleFile(id: string, release: string) {
  const parts = splitId(id);
  return `${parts.package}/${release}/${parts.entry}${id.endsWith(".css") ? "" : ".js"}`;
}

/** The file of each of an item's ids. */
export const pathsById = ({ id, file, alsoFiles }: PublishedItem) =>
  Object.entries({ [id]: file, ...alsoFiles });

/** Each file of an item, with the id that it stands for. */
export const filesOf = (item: PublishedItem) => [
  ...pathsById(item).map(([id, file]) => ({ id, file })),
  ...(item.copies ?? []).map((file) => ({ id: item.id, file })),
];

/** Pages would silently take the first of two, so neither is compiled. */
export function markDoubles(items: PublishedItem[]) {
  const seen = new Map<string, PublishedItem>();
  for (const item of items) {
    const forPages = item.page ? ` for ${item.page} pages` : "";
    const ids = pathsById(item).map(([id]) => `The ${item.kind} ${id}${forPages}`);
    for (const name of [...ids, ...filesOf(item).map(({ file }) => file)]) {
      const other = seen.get(name);
      if (other) {
        const error = `${name} is published twice: ${relative(root, other.entry)} and ${relative(root, item.entry)}.`;
        other.error ??= error;
        item.error ??= error;
      }
      seen.set(name, item);
    }
  }
}
