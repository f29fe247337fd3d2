/*
 * Defines, fetches and runs the modules of one framework. `add` stores a definition in the
 * registry, and `use` fetches in rounds until everything needed is defined, then attaches it and
 * calls back. `attach` runs factories, dependencies first, while `require` only hands out what is
 * already there. The status on each shared record ties these together: the comparisons rely on its
 * values rising from ERROR through LOADING and ATTACHING to ATTACHED.
 */
import type { Foreign } from "../../shared/foreign";
import { guarded, throwLater } from "../../shared/guarded";
import { asArray, asRecord, asString } from "../../shared/values/objects";
import { readBrowserFlags } from "../modules/browser-flags";
import { createGetScript } from "../modules/get-script";
import { normalizePath } from "../modules/ids";
import { addPackage } from "../modules/packages";
import { createCssPoller } from "../modules/stylesheet-poll";
import { createFetcher, type Definition, define } from "./fetching";
import { createRegistry, type FrameworkModule } from "./module-record";
import { ATTACHED, ATTACHING, ERROR, INIT, LOADING, READY_TO_ATTACH } from "./status";

/** Gets the framework, and then exports or failed records. */
export type Callback = (framework: Foreign, ...values: Foreign[]) => unknown;
export type UseCallbacks = Callback | { success?: Callback; error?: Callback };

/** The module functions of `framework`, which factories and callbacks get as their first argument. */
export function createModuleSystem(framework: object) {
  const registry = createRegistry();
  const { settings, mods, getModule, resolve } = registry;
  const flags = readBrowserFlags();
  const getScript = createGetScript(settings, { ...flags, ...createCssPoller(flags) });
  const fetcher = createFetcher(registry, getScript);

  // `config` passes the values of these keys to the handlers instead of storing them, so they add
  // to existing settings rather than replace them.
  Object.assign(settings.fns, {
    packages(entries: unknown) {
      for (const [key, entry] of Object.entries(asRecord(entries)))
        addPackage(settings, key, asRecord(entry));
    },
    modules(entries: unknown) {
      for (const [id, entry] of Object.entries(asRecord(entries))) {
        const module = getModule(id);
        // Settings count only before a module is first fetched or defined; later ones must not
        // overwrite a status or a definition.
        if (module.status === INIT) Object.assign(module, entry);
      }
    },
    // New rules go behind the old ones and so work on URLs that those have already rewritten.
    map: (rules: unknown) => Object.assign(settings, { map: [...settings.map, ...asArray(rules)] }),
    base: (base: unknown) => addPackage(settings, "core", { base }),
  });

  function config(key: string | object, value?: unknown) {
    for (const [name, entry] of Object.entries(typeof key === "string" ? { [key]: value } : key)) {
      const handler = settings.fns[name];
      if (handler) handler(entry);
      else if (entry !== undefined) Object.assign(settings, { [name]: entry });
    }
  }

  function add(id: string, factory: Callback, options?: { requires?: string[] }): void;
  function add(id: string, requires: string[], factory: Callback): void;
  function add(factory: Callback, options?: { requires?: string[] }): void;
  function add(...args: unknown[]) {
    // Taking the id off the list leaves the factory or the dependencies first in both the named
    // and the anonymous form.
    const id = typeof args[0] === "string" && asString(args.shift());
    const [first, second] = args;
    const { requires } = asRecord(second);
    // With a list in front, or without any `requires`, the factory gets (require, exports, module)
    // after the framework. With `requires` in the options it gets the exports of those modules
    // instead, in their order.
    const definition: Definition = Array.isArray(first)
      ? { factory: second, requires: first, cjs: true }
      : { factory: first, requires, cjs: !requires };
    if (id) define(getModule(id), definition);
    else fetcher.defineAnonymous(definition);
  }

  /** The modules and all that they need, as far as is known. */
  function withDependencies(ids: string[]) {
    const all = new Set(resolve(ids));
    // A Set also visits what is added during the loop, so this reaches indirect dependencies, and
    // a cycle ends because known records are not added twice. A module that has not loaded may not
    // name its dependencies yet, so callers have to ask again after each file.
    for (const module of all) for (const needed of resolve(module.getRequires())) all.add(needed);
    return [...all];
  }

  /** Runs the factory after those of the dependencies. In a cycle, the others see the exports as they stand. */
  function attach(module: FrameworkModule): boolean {
    const { factory, status } = module;
    // Attached modules, and those being attached further up in a cycle, count as done; failed or
    // unloaded ones fail whatever needs them. No factory runs twice.
    if (status <= LOADING || status >= ATTACHING) return status >= ATTACHING;
    // Must be set before the dependencies are attached, or a cycle would recurse without end.
    module.status = ATTACHING;
    // A factory that is no function is itself the exports, such as null for a stylesheet.
    module.exports = typeof factory === "function" ? {} : factory;
    let isAttached = resolve(module.getRequires()).every(attach);
    if (isAttached && typeof factory === "function") {
      const localRequire = (id: string) => require(normalizePath(module.id, id));
      const args = module.cjs ? [localRequire, module.exports, module] : module.getRequires().map(require);
      try {
        const result: unknown = factory.call(module, framework, ...args);
        // Without a result, whatever the factory put on its exports object stands.
        if (result !== undefined) module.exports = result;
      } catch (error) {
        // Reported outside this call, so that the other modules of the request still get attached.
        throwLater(error);
        isAttached = false;
      }
    }
    module.status = isAttached ? ATTACHED : ERROR;
    return isAttached;
  }

  /** A module's exports. One that has loaded with all that it needs is attached first; nothing is fetched. */
  function require(id: string): Foreign {
    // An alias may stand for several modules; the exports are those of the first.
    const [module] = resolve([id]);
    const canAttach = module && module.status < ATTACHING && withDependencies([id]).every(isDefined);
    if (canAttach) attach(module);
    return module?.exports;
  }

  function use(names: string | string[], callbacks?: UseCallbacks, onError?: Callback) {
    const ids = typeof names === "string" ? names.match(/[^,\s]+/g) || [] : names;
    const { success, error = onError } =
      typeof callbacks === "function" ? { success: callbacks } : callbacks || {};
    // What failed before this request gets one more try.
    const tried = new Set<FrameworkModule>();

    (function step() {
      const needed = withDependencies(ids);
      const missing = needed.filter((module) => !isDefined(module));
      // Fetching marks these as LOADING at once, which the check below relies on. `tried` keeps a
      // file that fails again from being requested forever.
      fetcher.fetch(missing.filter((module) => module.status !== LOADING && !tried.has(module)));
      for (const module of missing) tried.add(module);
      // Each file may reveal new dependencies, so everything is worked out afresh. If only the
      // file of "a" names "b", round one fetches "a", round two "b", and round three attaches "b"
      // before "a".
      if (missing.some(({ status }) => status === LOADING)) return void fetcher.afterNextFile(step);

      // No factory runs while a definition is missing, so a failed file fails the whole request
      // before anything is attached.
      if (!missing.length) {
        for (const module of needed)
          if (module.status !== ERROR) module.status = Math.max(module.status, READY_TO_ATTACH);
        resolve(ids).forEach(attach);
      }
      const failed = needed.filter(({ status }) => status === ERROR);
      if (!failed.length) return guarded(success, framework, framework, ...ids.map(require));
      console.error(`TESSEL: these modules failed: ${failed.map(({ id }) => id)}`);
      guarded(error, framework, framework, ...failed);
    })();
  }

  return {
    Env: { mods },
    Config: settings,
    Loader: { Module: registry.Module },
    getModule,
    getScript,
    config,
    add,
    use,
    require,
  };
}

/**
 * Null is a valid factory, so only undefined means that no definition has arrived.
 */
const isDefined = ({ factory }: FrameworkModule) => factory !== undefined;
