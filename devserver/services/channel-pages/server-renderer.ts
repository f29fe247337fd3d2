import { fileURLToPath } from "node:url";
import { createContext, Script } from "node:vm";
import { Compiler } from "../../../build/compile.ts";
import type { ManifestItem } from "../../../build/manifest.ts";
import type { PageKind, PublishedItem } from "../../../build/published.ts";
import { findModule } from "../../../build/seed.ts";
import type { PageDocument } from "../../../src/pagedata/api.ts";
import { type AbilityDeclaration, engineModules, type Solution } from "../../../src/pipeline/api.ts";
import type { UseCallbacks } from "../../../src/platform/contracts/loader.ts";
import type { Foreign } from "../../../src/shared/foreign.ts";
import { asRecord, asString } from "../../../src/shared/values/objects.ts";
import type { Marketplace } from "../../server/api.ts";

export interface Pipeline {
  kind: PageKind;
  solution: string;
  ability: AbilityDeclaration;
}

export interface Visit {
  url: string;
  device: string;
  userAgent?: string;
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
/** By file, as long as its code stays the same. */
const scripts = new Map<string, { code: string; script: Script }>();

/**
 * The markup of a first screen, made by the same built modules as in a browser. Each call has a context of its
 * own, without `window` and `document`, so that no visit sees another's state.
 */
export async function renderOnServer(
  marketplace: Marketplace,
  pipeline: Pipeline,
  screen: PageDocument,
  visit: Visit,
) {
  const { opening, later } = engineModules(pipeline.ability);
  const title = Object.values(pipeline.ability.config ?? {}).find(
    (options) => "titleComponenntFullName" in options,
  );
  const classes = [
    asString(asRecord(title).titleComponenntFullName) || "@orvq/pcom-floor-title",
    ...(screen.modules ?? []).map(({ fullName }) => fullName),
  ];
  // The data is there already, so the gateway client, which comes first, is not needed.
  const ids = [pipeline.solution, ...opening.slice(1), ...later, ...classes.map((name) => `${name}/index`)];
  const files = await loadFiles(marketplace, ids, pipeline.kind);

  const timers: NodeJS.Timeout[] = [];
  const nativeRequire = createRequire(files, {
    location: new URL(visit.url),
    navigator: { userAgent: visit.userAgent ?? "" },
    __detectedDevice: visit.device,
    __isSSR: true,
    console: { ...console, debug() {}, warn() {} },
    setTimeout: (...args: Parameters<typeof setTimeout>) => (timers[timers.length] = setTimeout(...args)),
    clearTimeout,
  });
  try {
    const tree = await assemble(
      nativeRequire(pipeline.solution).default,
      pipeline.ability,
      nativeRequire,
      screen,
    );
    if (!tree) throw new Error("the pipeline made no page");
    return String(nativeRequire(componentLayer.id).renderToString(tree));
  } finally {
    for (const timer of timers) clearTimeout(timer);
  }
}

/** Runs one pass of the pipeline, and gives the page's tree. */
function assemble(
  solution: Solution,
  ability: AbilityDeclaration,
  load: (id: string) => Foreign,
  screen: PageDocument,
) {
  const loader = {
    use([id = ""]: string | string[], callbacks?: UseCallbacks) {
      if (typeof callbacks === "object") callbacks.success?.(load(id));
    },
    retry() {},
  };
  return new Promise((resolve) => {
    let tree: unknown;
    // The steps write into the data, which the page is to get as it came.
    const startOptions = { ssr: { data: structuredClone(screen) } };
    const { context, start } = solution(ability, loader, { startOptions, onPassEnd: () => resolve(tree) });
    context.hook("afterModuleRender", ({ params }) => (tree = params?.component));
    start();
  });
}

/** The built files of the modules and of all that they require, by id. Those that nobody publishes are missing. */
async function loadFiles({ content }: Marketplace, ids: string[], kind: PageKind) {
  const { modules } = await content.manifest();
  const items = new Set<ManifestItem | undefined>(ids.map((id) => findModule(modules, id, kind)));
  for (const item of items)
    for (const id of item?.dependencies ?? []) items.add(findModule(modules, id, kind));
  const found = [...items].filter((item) => item !== undefined).filter(({ id }) => !id.endsWith(".css"));
  const codes = await content.files(found.map(({ file }) => file));
  const layer = await compiler.compile(componentLayer, []);

  const files = new Map<string, Script>();
  found.forEach(({ id, also = [], file }, index) => {
    const code = id === componentLayer.id ? layer.code : (codes[index] ?? "");
    const known = scripts.get(file);
    const script = known?.code === code ? known.script : new Script(code, { filename: file });
    scripts.set(file, { code, script });
    // All that we build is ES2017, so each module is its own "-es6" entry.
    for (const name of [id, `${id}-es6`, ...also]) files.set(name, script);
  });
  return files;
}

type Factory = (require: (id: string) => Foreign, exports: object, module: { exports: object }) => void;

/** A synchronous loader for the files, in a new context with the given globals. */
function createRequire(files: Map<string, Script>, globals: object) {
  const instances = new Map<Script, { exports: object }>();

  function nativeRequire(id: string): Foreign {
    if (id.endsWith(".css")) return {};
    const script = files.get(id);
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
  return nativeRequire;
}
