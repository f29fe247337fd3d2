// The built modules, run outside a browser.
import { fileURLToPath } from "node:url";
import { promiseHooks } from "node:v8";
import { createContext, Script } from "node:vm";
import { Compiler } from "../build/compile.ts";
import type { ManifestItem } from "../build/manifest.ts";
import type { PageKind, PublishedItem } from "../build/published.ts";
import { findModule } from "../build/seed.ts";
import type { Foreign } from "../src/shared/foreign.ts";
import { attempt } from "../src/shared/guarded.ts";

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
export const compileComponents = () => compiler.compile(componentLayer, []);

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
  const [codes, layer] = await Promise.all([files.read(items.map(({ file }) => file)), compileComponents()]);
  const byId = new Map<string, Script>();
  items.forEach(({ id, also = [], file }, index) => {
    const code = id === componentLayer.id ? layer.code : (codes[index] ?? "");
    const known = scripts.get(file);
    // A file that was cut costs only its module.
    const script = known?.code === code ? known.script : attempt(() => new Script(code, { filename: file }));
    if (!script) return;
    scripts.set(file, { code, script });
    // All that we build is ES2017, so each module is its own "-es6" entry.
    for (const name of [id, `${id}-es6`, ...also]) byId.set(name, script);
  });
  return byId;
}

type Factory = (require: ModuleRequire, exports: object, module: { exports: object }) => void;
export type ModuleRequire = (id: string) => Foreign;

/**
 * A synchronous loader for the scripts, in a new context with the given globals. There is no time in it: timers
 * never fire. `run` gives what an action returns once it and its promises have come to an end, and stops what is
 * still going on after the limit.
 */
export function createRuntime(byId: Map<string, Script>, globals: object, limitMs: number) {
  const endsAt = Date.now() + limitMs;
  const instances = new Map<Factory, { exports: object }>();
  let defined: Factory | undefined;
  const context = createContext(
    {
      ...globals,
      nativeRequire: load,
      setTimeout: () => 0,
      clearTimeout() {},
      define(...args: unknown[]) {
        defined = args.at(-1) as Factory;
      },
    },
    { microtaskMode: "afterEvaluate" },
  );
  // The context's own: that of another realm takes several times as long, and endless code makes many promises.
  const then: Promise<unknown>["then"] = new Script("Promise.prototype.then").runInContext(context);

  /** What throws, or takes until the limit, costs only its caller. Its promises are over with it. */
  function evaluate(script: Script) {
    const promises: Promise<unknown>[] = [];
    const stopCollecting = promiseHooks.onInit((promise) => promises.push(promise));
    try {
      return script.runInContext(context, { timeout: Math.max(1, endsAt - Date.now()) });
    } finally {
      stopCollecting();
      // Node ends the whole server for a rejection that nobody has handled.
      for (const promise of promises) then.call(promise, undefined, () => {});
    }
  }

  // Now, since promises of the context go on whenever one of its scripts ends.
  const factories = new Map<Script, Factory | undefined>();
  for (const script of new Set(byId.values())) {
    defined = undefined;
    attempt(() => evaluate(script));
    factories.set(script, defined);
  }

  function load(id: string): Foreign {
    if (id.endsWith(".css")) return {};
    const script = byId.get(id);
    const factory = script && factories.get(script);
    if (!factory) throw new Error(`${id} is not available on the server`);
    const known = instances.get(factory);
    if (known) return known.exports;
    const module = { exports: {} };
    factory(load, module.exports, module);
    instances.set(factory, module);
    return module.exports;
  }

  function run<Result>(action: () => Result): Result {
    Object.assign(context, { action });
    return evaluate(new Script("action()"));
  }

  return { load, run, toMarkup: (tree: unknown): string => load(componentLayer.id).renderToString(tree) };
}
