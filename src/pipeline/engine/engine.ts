import type { AbilityDeclaration, AbilityEntry } from "../../platform/contracts/abilities";
import { createEmitter } from "../../shared/async/emitter";
import { withTimeout } from "../../shared/async/with-timeout";
import { requestJsonp } from "../../shared/network/jsonp";
import { flatten } from "../../shared/values/arrays";
import type { AbilityContext, Run, StartOptions } from "./ability-context";
import { engineModules, gatewayClient, moduleId } from "./ability-modules";
import { createHooks } from "./hooks";
import { createModuleLoading, type Loader, mainExport } from "./load-modules";
import { fetchClasses, fetchEntries, isClassUnderWay, prefetchClasses } from "./module-classes";
import { createPasses } from "./passes";
import { createStore } from "./store";

/** What survives a reset: facts about the document, and the flags of listeners that stay. */
const survivesReset = ["ssr", "modSplit.inited", "wakeClient", "tkDF"];

const isAny = (loadedIds: string[]) => loadedIds.length > 0;

/** The page's deferred scripts hold up the later steps no longer than this. */
const scriptsLimitMs = 3000;

export interface EngineOptions {
  /** For a package without options of its own, the package under which pages declare them. */
  optionAliases?: Record<string, string>;
  startOptions?: StartOptions;
  /** Settles once the page's deferred scripts have run. They may hold the later steps, so nothing is fetched twice. */
  pageReady?: Promise<unknown>;
  /** The pass may have gone without code that is overdue, and may still arrive. */
  onPassEnd?(codeState: { isCodeOverdue: boolean }): void;
  /** Code that was lost has come after all. */
  onCodeFound?(): void;
}

/**
 * Runs the abilities that a page declares: every plugin once, then the steps in their order. All of them
 * share the context; nothing runs before `start`.
 */
export function createEngine(
  declaration: AbilityDeclaration,
  loader: Loader,
  { optionAliases = {}, startOptions, pageReady, onPassEnd, onCodeFound }: EngineOptions = {},
) {
  const { plugins = [], tubes, config = {} } = declaration;
  const { opening, extras, openingSteps, later, needed, dataStage } = engineModules(declaration);
  const store = createStore();
  const bus = createEmitter();
  const log = Object.assign((...details: unknown[]) => console.debug("[vndq]", ...details), {
    error: (...details: unknown[]) => console.error("[vndq]", ...details),
  });

  let isStarted = false;
  /** The stage that brought the page's data. What has run until then doesn't run again. */
  let loadedAt = -1;
  const hasRun = new Set<AbilityEntry>();
  /** Its first screen may be an empty one. */
  const hasData = () => !!store.get("pageData.resultValue");

  const loading = createModuleLoading(loader, (id) => {
    resumeWith(id);
    onCodeFound?.();
  });
  /** Runs the steps again from the one that had to do without some code. */
  const catchUp = (stage: number) => {
    if (isStarted) passes.request(stage);
  };
  /** One for each stage, so that a module that many passes go without is caught up on once. */
  const catchUpFrom = tubes.map((_, stage) => () => catchUp(stage));
  const stageOf = (id: string) =>
    tubes.findIndex((steps) => flatten([steps]).some((step) => moduleId(step) === id));
  let laterMayLoad: Promise<unknown> | undefined;
  let laterLoaded: Promise<void> | undefined;
  function loadLater() {
    laterMayLoad ??= withTimeout(Promise.resolve(pageReady), scriptsLimitMs, () => {});
    laterLoaded ??= laterMayLoad.then(() =>
      loading.load(later, {
        isEnough: (loaded) => needed.every((id) => loaded.includes(id)),
        onLate: (id) => catchUp(stageOf(id)),
      }),
    );
    return laterLoaded;
  }

  const passes = createPasses(
    tubes.map((steps, at) => async (isLive) => {
      await (at > dataStage ? loadLater() : loading.whenSettled(openingSteps));
      const group = Array.isArray(steps) ? steps : [steps];
      if (!isLive()) return;
      const hadData = hasData();
      await Promise.all(group.map((step) => runAbility(step, at)));
      if (isLive() && !hadData && hasData()) loadedAt = at;
    }),
    () => onPassEnd?.({ isCodeOverdue: loading.isAnyMissed() }),
  );

  /** Runs one ability: a plugin, or the step `at` some stage. Its failure is logged and stops nothing. */
  async function runAbility(ability: AbilityEntry, at = -1) {
    if (at <= loadedAt && hasRun.has(ability)) return;
    const id = moduleId(ability);
    try {
      const operation = mainExport(loading.exportsOf(id));
      if (typeof operation !== "function") throw new Error("not available");
      hasRun.add(ability);
      const own = Object.create(context, {
        tube: { value: tubeFrom(at + 1) },
        isLate: { value: isStarted && hasData() },
        ...(at >= 0 && { module: { value: modulesFor(at) } }),
      });
      const alias = optionAliases[ability.package];
      await operation.call(own, config[ability.package] ?? (alias && config[alias]) ?? {});
    } catch (error) {
      log.error(id, error);
    }
  }

  /** Has the page use a module that comes late. A plugin has missed hooks; those of rendering fire again now. */
  async function resumeWith(id: string) {
    // Steps that went without it hear of it at the same moment: that makes one pass.
    if (!loading.exportsOf(id)) await loading.whenSettled([id]);
    if (!loading.exportsOf(id)) return;
    const plugin = plugins.find((ability) => moduleId(ability) === id);
    if (plugin && !hasRun.has(plugin)) await runAbility(plugin);
    // Before there is data, a plugin has missed nothing that another pass could bring.
    if (!plugin || hasData()) catchUp(0);
  }

  const tubeFrom = (stage: number): AbilityContext["tube"] => ({
    suspend: passes.suspend,
    rerun: (update) => passes.request(stage, update),
  });

  /** Has all code that failed requested again, that of steps included. */
  function forgetFailures() {
    laterLoaded = undefined;
    loading.forgetFailures();
  }

  const modulesFor = (stage: number): AbilityContext["module"] => {
    const onLate = catchUpFrom[stage];
    return {
      ...modules,
      async fetchAll(wanted) {
        const { run } = context;
        const classes = await fetchClasses(loading, wanted, {
          isEnough: isAny,
          interruption: passes.whenRequested(),
          onLate,
        });
        // With nothing to show, this pass only holds up the next one: that of a screen whose code may come first.
        const isUseless = !run.isOver && !Object.keys(classes).length;
        return isUseless && passes.giveWay(stage) ? new Promise(() => {}) : classes;
      },
      fetch: (wanted, limitMs) => fetchEntries(loading, wanted, { limitMs, onLate }),
    };
  };

  const modules: AbilityContext["module"] = {
    fetchAll: (wanted, onLate) => fetchClasses(loading, wanted, { isEnough: onLate && isAny, onLate }),
    fetch: (wanted, limitMs) => fetchEntries(loading, wanted, { limitMs }),
    prefetch: (wanted) => prefetchClasses(loading, wanted),
    isUnderWay: (module) => isClassUnderWay(loading, module),
    forgetFailures,
  };

  const context: AbilityContext & { run: Run } = {
    run: { isOver: false },
    startOptions,
    store,
    log,
    hook: createHooks(),
    event: { $on: bus.on, $emit: bus.emit },
    define(name, operation) {
      Object.assign(context, { [name]: operation });
    },
    module: modules,
    suspend: passes.suspend,
    tube: tubeFrom(0),
    reset() {
      context.run.isOver = true;
      context.run = { isOver: false };
      store.clear(survivesReset);
      loadedAt = -1;
      forgetFailures();
      passes.restart();
    },
    async gatx(request) {
      await loading.load([gatewayClient]);
      const client = loading.exportsOf(gatewayClient);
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
      const openingLoaded = loading.load(opening, {
        isEnough: (loaded) => opening.every((id) => loaded.includes(id) || extras.includes(id)),
      });
      loadLater();
      await openingLoaded;
      // The page can do without a plugin, and with fallback data without the gateway; not without its data.
      await loading.whenSettled(openingSteps);
      const missing = plugins.filter((plugin) => !loading.exportsOf(moduleId(plugin)));
      for (const plugin of plugins) if (!missing.includes(plugin)) await runAbility(plugin);
      isStarted = true;
      missing.map(moduleId).forEach(resumeWith);
      passes.request(0);
    },
  };
}
