import { relative } from "node:path";
import type { Plugin, PluginContext } from "rolldown";
import { messageOf } from "./error-message.ts";
import { root } from "./paths.ts";
import { type PublishedItem, readPublished } from "./published.ts";

/** Imports such as "release:gatx", whose code is made from what stands behind the prefix. */
export const importsFor = (
  prefix: string,
  write: (id: string, context: PluginContext) => Promise<string>,
): Plugin => {
  /** The file that was the first to import each. */
  const importers = new Map<string, string>();
  return {
    name: `${prefix}-imports`,
    resolveId: {
      filter: { id: new RegExp(`^${prefix}:`) },
      handler(source, importer = "") {
        const id = `\0${source}`;
        if (!importers.has(id)) importers.set(id, importer);
        return id;
      },
    },
    load: {
      filter: { id: new RegExp(`^\0${prefix}:`) },
      async handler(id) {
        try {
          return { code: await write(id.slice(prefix.length + 2), this), moduleType: "js" };
        } catch (error) {
          throw new Error(`${relative(root, importers.get(id) ?? "")}: ${messageOf(error)}`);
        }
      },
    },
  };
};

/**
 * `import release from "release:faultline2"` gives the release under which the tables publish that id. Of a module
 * with several releases it is the one for all pages; "?page=component" behind the id names another.
 */
export const releaseImports = (read: () => Promise<PublishedItem[]> = readPublished) =>
  importsFor("release", async (idAndPage, context) => {
    const [id, page] = idAndPage.split("?page=");
    const item = (await read()).find((other) => other.id === id && other.page === page);
    if (!item) throw new Error(`release:${idAndPage} names nothing that is published.`);
    for (const file of item.tableSources) context.addWatchFile(file);
    return `export default ${JSON.stringify(item.release)}`;
  });
