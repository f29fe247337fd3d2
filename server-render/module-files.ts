// The built modules, run outside a browser.
import { fileURLToPath } from "node:url";
import { createContext, Script } from "node:vm";
import { Compiler } from "../build/compile.ts";
import type { ManifestItem } from "../build/manifest.ts";
import type { PageKind, PublishedItem } from "../build/published.ts";
import { findModule } from "../build/seed.ts";
import type { Foreign } from "../src/shared/foreign.ts";

/** What `npm run build` writes: the manifest's modules, and the contents of files by their paths below `dist/`. */
export interface BuiltFiles {
  modules: ManifestItem[];
  read(paths: string[]): Promise<(string | undefined)[]>;
}

const componentLayer: PublishedItem = {
  id: "@orvq/vyxa-components/index",
  kind: "module",
  entry: fileURLToPath(new URL("./component-layer.ts", import.meta.url)),
  release: "server",
  file: "",
  budget: Number.POSITIVE_INFINITY,
  isExample: false,
  tableSources: [],
};

const compiler = new Compiler();
/** Compiles what no built file holds. Otherwise the first render does it. */
export const compileLayer = () => compiler.compile(componentLayer, []);

/** By path, as long as the code there stays the same. */
const scripts = new Map<string, { code: string; script: Script }>();

/** The files of some modules and of all that they require. Those that nobody publishes are missing. */
export function findFiles({ modules }: BuiltFiles, ids: string[], kind: PageKind) {
  const items = new Set<ManifestItem | undefined>(ids.map((id) => findModule(modules, id, kind)));
  for (const item of items)
    for (const id of item?.dependencies ?? []) items.add(findModule(modules, id, kind));
  return [...items].filter((item) => item !== undefined).filter(({ id }) => !id.endsWith(".css"));
}

/** The scripts of those files by module id. */
export async function loadScripts(files: BuiltFiles, items: ManifestItem[]) {
  const [codes, layer] = await Promise.all([files.read(items.map(({ file }) => file)), compileLayer()]);
  const byId = new Map<string, Script>();
  items.forEach(({ id, also = [], file }, index) => {
    const code = id === componentLayer.id ? layer.code : (codes[index] ?? "");
    const known = scripts.get(file);
    const script = known?.code === code ? known.script : new Script(code, { filename: file });
    scripts.set(file, { code, script });
    // All that we build is ES2017, so each module is its own "-es6" entry.
    for (const name of [id, `${id}-es6`, ...also]) byId.set(name, script);
  });
  return byId;
}

type Factory = (require: ModuleRequire, exports: object, module: { exports: object }) => void;
export type ModuleRequire = (id: string) => Foreign;

/** A synchronous loader for the scripts, in a new context with the given globals. */
export function createRequire(byId: Map<string, Script>, globals: object) {
  const instances = new Map<Script, { exports: object }>();

  function nativeRequire(id: string): Foreign {
    if (id.endsWith(".css")) return {};
    const script = byId.get(id);
    if (!script) throw new Error(`${id} is not available on the server`);
    const known = instances.get(script);
    if (known) return known.exports;
    const factory: Factory = script.runInContext(context);
    const module = { exports: {} };
    factory(nativeRequire, module.exports, module);
    instances.set(script, module);
    return module.exports;
  }

  // A file is one call of `define`, so what that returns is the file's value.
  const context = createContext({ ...globals, nativeRequire, define: (...args: unknown[]) => args.at(-1) });

  /** The markup of a tree. Components that don't come to an end are stopped. */
  function draw(tree: unknown, limitMs: number) {
    Object.assign(context, { draw: () => nativeRequire(componentLayer.id).renderToString(tree) });
    return String(new Script("draw()").runInContext(context, { timeout: limitMs }));
  }

  return { nativeRequire, draw };
}
