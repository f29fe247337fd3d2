import { join } from "node:path";
import type { Plugin } from "rolldown";
import { Compiler } from "./compile.ts";
import { root } from "./paths.ts";
import type { PublishedItem } from "./published.ts";

const compiler = new Compiler();

const itemOf = (entry: string): PublishedItem => ({
  id: entry,
  kind: "program",
  bare: true,
  entry,
  release: "",
  file: "",
  budget: Number.POSITIVE_INFINITY,
  isExample: false,
  tableSources: [],
});

/**
 * `import write from "./x.ts?inline"` gives a function that writes an inline script. That calls the default export of
 * the file with the given data, and holds all that the file imports.
 */
export const inlinePrograms: Plugin = {
  name: "inline-programs",
  load: {
    filter: { id: /\.ts\?inline$/ },
    async handler(id) {
      const { code, inputs } = await compiler.compile(itemOf(id.replace(/\?inline$/, "")), []);
      for (const input of inputs) this.addWatchFile(input);
      const program = code
        .replace(/^var \w+=|;\s*$/g, "")
        // The compiler does the same with the end of a script element.
        .replace(/<!--/g, "\\x3C!--");
      return {
        code: `import { inlineJson } from ${JSON.stringify(join(root, "build", "escape.ts"))};
export default (...data) => ${JSON.stringify(`(${program})(`)} + inlineJson(data).slice(1, -1) + ");";`,
        moduleType: "js",
      };
    },
  },
};
