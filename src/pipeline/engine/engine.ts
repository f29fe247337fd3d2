import { createEmitter } from "../../shared/emitter";
import { requestJsonp } from "../../shared/jsonp";
import type { AbilityContext, AbilityDeclaration, AbilityEntry } from "./ability-context";
import { engineModules, gatewayClient, moduleId } from "./ability-modules";
import { createHooks } from "./hooks";
import { createModuleLoader, type Modules, mainExport, type PageRequire } from "./load-modules";
import { fetchClasses, fetchEntries } from "./module-classes";
import { createPasses } from "./passes";
import { createStore } from "./store";

/** What outlives a reset: facts about the document, and the marks of listeners that stay. */
const keptOnReset = ["ssr", "modSplit.inited", "wakeClient", "tkDF"];

type WhenReady = (callback: (value: unknown) => void) => void;

/**
 * Runs the abilities that a page declares: every plugin once, then the steps in their order. All of them
 * share the context; nothing runs before `start`.
 */
export function createEngine(
  declaration: AbilityDeclaration,
  pageRequire: PageRequire,
  whenReady: WhenReady = (callback) => callback(undefined),
) {
  const { plugins = [], tubes, config = {} } = declaration;
  const stages = tubes.map((step) => (Array.isArray(step) ? step : [step]));
  const load = createModuleLoader(pageRequire);
  const store = createStore();
  const bus = createEmitter();
  const log = Object.assign((...details: unknown[]) => console.debug("[vndq]", ...details), {
    error: (...details: unknown[]) => console.error("[vndq]", ...details),
  });

  const { opening, later, dataStage } = engineModules(declaration);
  const openingModules = once(() => load(opening));
  // The page may itself bring later code behind its start; once it is ready, all of that has arrived.
  const laterModules = once(() => new Promise<unknown>(whenReady).then(() => load(later)));

  const passes = createPasses(
    stages.map((stage, at) => async () => {
      const modules = await (at > dataStage ? laterModules() : openingModules());
      await Promise.all(stage.map((ability) => run(ability, modules, at + 1)));
    }),
  );

  /** Runs one ability; what goes wrong in it stays its own affair. */
  async function run(ability: AbilityEntry, modules: Modules, following: number) {
    const id = moduleId(ability);
    try {
      const operation = mainExport(modules[id]);
      if (typeof operation !== "function") throw new Error("not available");
      await operation.call(contextFor(following), config[ability.package] ?? {});
    } catch (error) {
      log.error(id, error);
    }
  }

  /** The context for an ability; its `rerun` starts at the given stage. */
  function contextFor(following: number): AbilityContext {
    const tube = { suspend: passes.suspend, rerun: () => passes.request(following) };
    return Object.create(context, { tube: { value: tube } });
  }

  const context: AbilityContext = {
    store,
    log,
    hook: createHooks(),
    event: { $on: bus.on, $emit: bus.emit },
    define(name, operation) {
      context[name] = operation;
    },
    module: {
      fetchAll: (modules) => fetchClasses(load, modules),
      fetch: (modules) => fetchEntries(load, modules),
    },
    suspend: passes.suspend,
    tube: { suspend: passes.suspend, rerun: () => passes.request(0) },
    reset() {
      store.clear(keptOnReset);
      passes.restart();
    },
    async gatx(request) {
      const client = (await openingModules())[gatewayClient];
      if (!client) throw new Error("The gateway client is not available.");
      return (client.request ?? client.default.request)(request);
    },
    jsonp: (url, { timeout, jsonpCallbackFunctionName }) =>
      requestJsonp(url, jsonpCallbackFunctionName, { timeoutMs: timeout }).catch((reason) => {
        throw new Error(`JSONP request to ${url} failed: ${reason}`);
      }),
  };

  return {
    context,
    async start() {
      const modules = openingModules();
      laterModules();
      for (const plugin of plugins) await run(plugin, await modules, 0);
      passes.request(0);
    },
  };
}

function once<Result>(make: () => Result) {
  let made: Result | undefined;
  return () => (made ??= make());
}
