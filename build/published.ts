import { readdirSync } from "node:fs";
import { dirname, join } from "node:path";
import { loadFresh } from "./load-fresh.ts";
import { splitId } from "./module-id.ts";
import { root, sourceFolders } from "./paths.ts";

/** Some modules exist in several releases at once; the kind of page decides which one answers. */
export type PageKind = "pipeline" | "component";

interface Entry {
  release: string;
  /** The entry file, named as seen from the table. */
  entry: string;
  /** The kind of page that this release is for; without it, every page. */
  page?: PageKind;
}

/** A module that pages load by id through the loader. */
export interface PublishedModule extends Entry {
  id: string;
  /** Further ids under which pages ask for the same module. */
  also?: string[];
  /** The default export is the module's whole value, not its member `default`. */
  bare?: true;
}

/** A classic page script, complete in itself. */
export interface PublishedScript extends Entry {
  /** Also the name of its file, if that isn't given. */
  id: string;
  /** The path of its file, where other scripts look for it under a name of their own. */
  file?: string;
}

/** What a subsystem ships: the contents of its `published.ts`. */
export interface PublishedTable {
  modules?: PublishedModule[];
  scripts?: PublishedScript[];
}

export interface PublishedItem extends PublishedModule {
  kind: "module" | "script";
  /** Path below the content host's root. */
  file: string;
}

/** Everything the project ships, with absolute entry files. */
export async function readPublished(): Promise<PublishedItem[]> {
  const tables = await Promise.all(
    tableFiles().map(async (file) => {
      const { published } = await loadFresh<{ published: PublishedTable }>(file);
      const place = <T extends Entry>(item: T) => ({ ...item, entry: join(dirname(file), item.entry) });
      return [
        ...(published.modules ?? []).map((item) => ({
          ...place(item),
          kind: "module" as const,
          file: moduleFile(item),
        })),
        ...(published.scripts ?? []).map((item) => ({
          ...place(item),
          kind: "script" as const,
          file: scriptFile(item),
        })),
      ];
    }),
  );
  const items = tables.flat();
  refuseDoubles(items);
  return items;
}

function tableFiles() {
  return sourceFolders.flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true, encoding: "utf8" })
      .filter((file) => /(^|[\\/])published\.ts$/.test(file))
      .map((file) => join(root, folder, file)),
  );
}

function moduleFile({ id, release }: PublishedModule) {
  const parts = splitId(id);
  return `${parts.package}/${release}/${parts.entry}${id.endsWith(".css") ? "" : ".js"}`;
}

function scriptFile({ id, release, file }: PublishedScript) {
  return file ?? `${id}/${release}/${id}.js`;
}

function refuseDoubles(items: PublishedItem[]) {
  const seen = new Map<string, PublishedItem>();
  for (const item of items) {
    const other = seen.get(item.file);
    if (other) throw new Error(`${item.file} is published twice: by ${other.entry} and by ${item.entry}`);
    seen.set(item.file, item);
  }
}
