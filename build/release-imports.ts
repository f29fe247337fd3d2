import type { Plugin, PluginContext } from "rolldown";
import { type PublishedItem, readPublished } from "./published.ts";

/** Imports such as "release:gatx", whose code is made from what stands behind the prefix. */
export const importsFor = (
  prefix: string,
  write: (id: string, context: PluginContext) => Promise<string>,
): Plugin => ({
  name: `${prefix}-imports`,
  resolveId: {
    filter: { id: new RegExp(`^${prefix}:`) },
    handler: (source) => `\0${source}`,
  },
  load: {
    filter: { id: new RegExp(`^\0${prefix}:`) },
    async handler(source) {
      return { code: await write(source.slice(prefix.length + 2), this), moduleType: "js" };
    },
  },
});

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
