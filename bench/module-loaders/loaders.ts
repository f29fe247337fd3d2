/*
 * Builds the same module tree for three loaders, so that their own work is what differs. Each
 * `page` wraps every module's body in its loader's format, stores the files under the loader's own
 * folder and returns HTML that starts from `m0`. The bodies expect an array `values` in the order
 * of `requires`, and each wrapper fills it in its own way. All pages state the dependencies up
 * front and end by setting the global `total`.
 */
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { minify } from "rolldown/utils";
import type { ManifestItem } from "../../build/manifest.ts";
import { root } from "../../build/paths.ts";
import { makeSeed } from "../../build/seed.ts";
import type { Content } from "../../devserver/server/content.ts";
import { assetsHost } from "../../src/shared/settings/cdn.ts";
import type { TreeModule } from "./module-tree.ts";

/** A way to load the tree: its files go to the CDN, its page starts from `m0` and sets `total`. */
export interface Loader {
  /**
   * Also the path of the page in the measurement, so it has to be fit for a URL.
   */
  name: string;
  /** Parts of the URLs under which its own code runs. */
  scripts: string[];
  /**
   * Adds to `files` as a side effect, and has to finish before the page is opened.
   */
  page(tree: TreeModule[], files: Content["added"]): Promise<string>;
}

const library = (file: string) => readFile(join(root, "node_modules", file), "utf8");
/**
 * The empty icon keeps the browser from requesting a favicon, which would be counted as a file.
 */
const html = (...lines: string[]) => `<!doctype html><link rel="icon" href="data:,">\n${lines.join("\n")}`;

export const loaders: Loader[] = [
  {
    name: "rozadere",
    scripts: ["rozadere.js"],
    async page(tree, files) {
      const idOf = (name: string) => `@bench/${name}/index`;
      const items = tree.map(({ name, requires, body }): ManifestItem => {
        const file = `@bench/${name}/1.0.0/index.js`;
        const dependencies = requires.map(idOf);
        const values = dependencies.map((id) => `require("${id}")`);
        const list = JSON.stringify(dependencies);
        files.set(
          file,
          `define("${idOf(name)}",${list},function(require,exports,module){var values=[${values}];${body}});`,
        );
        return { id: idOf(name), release: "1.0.0", page: "any", file, bytes: 0, compressed: 0, dependencies };
      });
      // The seed carries the dependencies to the page, which names only `m0` itself.
      const seed = makeSeed(items, [idOf("m0")], assetsHost);
      return html(
        `<script>g_config={seed:${JSON.stringify(seed)}}</script>`,
        `<script src="//${assetsHost}/??rozadere/5.0.14/rozadere.js,page-seed/1.0.0/page-seed.js"></script>`,
        `<script>require(["${idOf("m0")}"],function(value){total=value})</script>`,
      );
    },
  },
  {
    name: "systemjs",
    scripts: ["system/s.js"],
    async page(tree, files) {
      files.set("system/s.js", await library("systemjs/dist/s.min.js"));
      const folder = `//${assetsHost}/system/`;
      for (const { name, requires, body } of tree) {
        // SystemJS hands each dependency to the setter at the same position, before `execute`
        // runs. For `m10`, which requires `m31`, `m32`, `m33` and `m11`, the fourth setter fills
        // `values[3]`.
        const setters = requires.map((_, index) => `function(m){values[${index}]=m.default}`);
        files.set(
          `system/${name}.js`,
          `System.register(${JSON.stringify(requires.map((id) => `./${id}.js`))},function(e){var values=[];` +
            `return{setters:[${setters}],execute:function(){e("default",function(){${body}}())}}});`,
        );
      }
      // With the dependencies known beforehand, nothing waits for another module's file.
      const depcache = Object.fromEntries(
        tree
          .filter(({ requires }) => requires.length)
          .map(({ name, requires }) => [`${folder}${name}.js`, requires.map((id) => `./${id}.js`)]),
      );
      // Only `m0` needs an entry among the imports; the other modules are required relative to the
      // file that names them.
      return html(
        `<script type="systemjs-importmap">${JSON.stringify({ imports: { m0: `${folder}m0.js` }, depcache })}</script>`,
        `<script src="${folder}s.js"></script>`,
        `<script>System.import("m0").then(function(module){total=module.default})</script>`,
      );
    },
  },
  {
    name: "requirejs",
    scripts: ["requirejs/require.js"],
    async page(tree, files) {
      // Minified as a classic script, because the modules and the page use its top-level `define`
      // and `require` as globals.
      const { code } = await minify("require.js", await library("requirejs/require.js"), { module: false });
      files.set("requirejs/require.js", code);
      // RequireJS passes the dependencies as arguments in the order of the list. The copy turns
      // them into a real array, as the body calls `reduce` on it.
      for (const { name, requires, body } of tree) {
        files.set(
          `requirejs/${name}.js`,
          `define(${JSON.stringify(requires)},function(){var values=[].slice.call(arguments);${body}});`,
        );
      }
      // `deps` names every module, so that nothing waits for another module's file.
      const config = { baseUrl: `//${assetsHost}/requirejs`, deps: tree.map(({ name }) => name) };
      // The order matters: RequireJS takes an existing global `require` object as its
      // configuration and then puts its function there, which the last script calls.
      return html(
        `<script>require=${JSON.stringify(config)}</script>`,
        `<script src="//${assetsHost}/requirejs/require.js"></script>`,
        `<script>require(["m0"],function(value){total=value})</script>`,
      );
    },
  },
];
