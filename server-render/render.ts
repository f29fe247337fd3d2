import type { PageDocument } from "../src/pagedata/api.ts";
import { engineModules, type Solution } from "../src/pipeline/api.ts";
import type { UseCallbacks } from "../src/platform/contracts/loader.ts";
import { attempt } from "../src/shared/guarded.ts";
import { asRecord, asString } from "../src/shared/values/objects.ts";
import {
  type BuiltFiles,
  createRuntime,
  findFiles,
  loadScripts,
  type ModuleRequire,
} from "./module-files.ts";
import type { PipelinePage, RenderedPage } from "./pages.ts";

interface Visit {
  /** Only with the parameters that may change the markup. */
  url: string;
  device: string;
}

/** Draws the trees of component pages. */
const componentPageTree = "@orvq/pmod-core-render/first-screen-tree";

/** All code that it takes to render a screen. */
export function filesFor(files: BuiltFiles, page: RenderedPage, { modules = [] }: PageDocument) {
  const classes = modules.map(({ fullName }) => fullName);
  if (page.kind === "component") {
    const ids = [componentPageTree, ...classes.map((name) => `${name}/index`)];
    return findFiles(files, ids, page.kind);
  }
  const title = Object.values(page.ability.config ?? {}).find(
    (options) => "titleComponenntFullName" in options,
  );
  classes.push(asString(asRecord(title).titleComponenntFullName) || "@orvq/pcom-floor-title");
  const { opening, later } = engineModules(page.ability);
  // The data is there already, so the gateway client, which comes first, is not needed.
  const ids = [page.solution, ...opening.slice(1), ...later, ...classes.map((name) => `${name}/index`)];
  return findFiles(files, ids, page.kind);
}

/**
 * The markup of a first screen, made by the same built modules as in a browser. Each call has a context of its
 * own, without `window` and `document`, so that no visit sees another's state.
 */
export async function renderScreen(
  files: BuiltFiles,
  page: RenderedPage,
  screen: PageDocument,
  visit: Visit,
  limitMs: number,
) {
  const scripts = await loadScripts(files, filesFor(files, page, screen));
  const globals = {
    location: new URL(visit.url),
    navigator: { userAgent: "" },
    __detectedDevice: visit.device,
    __isSSR: true,
    console: { ...console, debug() {}, warn() {} },
    ...(page.kind === "component" && page.flags),
  };
  const { load, run, toMarkup } = createRuntime(scripts, globals, limitMs);
  // Modules write into the data, which the page is to get as it came.
  const data = structuredClone(screen);
  const made = run(() =>
    page.kind === "component" ? { tree: componentTree(load, data, visit) } : runPipeline(page, load, data),
  );
  if (!made.tree) throw new Error("the page's code made no page");
  return run(() => toMarkup(made.tree));
}

/** Runs one pass of the pipeline. The result has the page's tree once that has come to its end. */
function runPipeline({ solution, ability }: PipelinePage, load: ModuleRequire, data: PageDocument) {
  const start: Solution = load(solution).default;
  const loader = {
    use([id = ""]: string | string[], callbacks?: UseCallbacks) {
      if (typeof callbacks === "object") callbacks.success?.(load(id));
    },
  };
  const made: { tree?: unknown } = {};
  const engine = start(ability, loader, { startOptions: { ssr: { data } } });
  engine.context.hook("afterModuleRender", ({ params }) => (made.tree = params?.component));
  engine.start();
  return made;
}

function componentTree(load: ModuleRequire, data: PageDocument, { url }: Visit) {
  const classes = (data.modules ?? []).map(({ fullName }) => attempt(() => load(`${fullName}/index`)));
  const query = Object.fromEntries(new URL(url).searchParams);
  return load(componentPageTree).default(data, classes, query);
}
