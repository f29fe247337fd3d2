/*
 * Replaces the framework's module functions with ones that hand their work to the page's loader.
 * Plain members are copied over first, then `config`, `use`, `require` and `add` are set as
 * wrappers that keep the framework as what callbacks see. Only then are the built-in modules
 * registered, because that step calls the new `config` and `add`.
 */
import type { PageLoader } from "../../platform/contracts/loader";
import { coreAliases } from "../../platform/tessel/core-aliases";
import type { Callback, UseCallbacks } from "../../platform/tessel/module-system";
import type { Tessel } from "../../platform/tessel/page-framework";
import { layeredFolder } from "../../platform/tessel/release";
import { assetsHost } from "../../shared/settings/cdn";
import { olderStaticHosts } from "../../shared/settings/mall";

/** Not `version`: framework code branches on the framework's own. */
const loaderMembers = [
  "Env",
  "Config",
  "Loader",
  "getScript",
  "getModule",
  "getPackage",
  "undef",
  "init",
  "ready",
  "noConflict",
] as const;

/** Makes the framework's module functions run on the loader: one registry, one configuration, one way of fetching. */
export function runOnLoader(framework: Tessel, loader: PageLoader) {
  for (const name of loaderMembers) Object.assign(framework, { [name]: loader[name] });
  Object.assign(framework, moduleFunctions(framework, loader));
  loader.config({
    debug: false,
    base: `//${assetsHost}/${layeredFolder}/`,
    packages: { core: { filter: "min" } },
  });
  Object.assign(window, { S: framework });
  registerBuiltIns(framework);
}

function moduleFunctions(framework: Tessel, loader: PageLoader) {
  // Callbacks expect the framework both as `this` and as first argument: a call with `dom` reaches
  // them as `(framework, dom)`.
  const withFramework =
    (callback: Function) =>
    (...args: unknown[]) =>
      callback.call(framework, framework, ...args);

  return {
    // `Reflect.apply` keeps the loader as `this` and passes on however many arguments came.
    config(...args: unknown[]) {
      Reflect.apply(loader.config, loader, args);
    },
    // A bare function counts as `success`. An `error` in the callbacks object wins over `onError`,
    // which steps in only when that is undefined.
    use(names: string | string[], callbacks?: UseCallbacks, onError?: Callback) {
      const { success, error = onError } =
        typeof callbacks === "function" ? { success: callbacks } : callbacks || {};
      loader.use(names, { success: success && withFramework(success), error: error && withFramework(error) });
      return framework;
    },
    // The loader's own `require` would resolve aliases.
    require: (name?: string) => (name ? loader.getModule(name).exports : undefined),
    // Takes `(name, dependencies, factory or value)`, `(name, factory, settings)` and `(factory)`.
    // A value that is no function is wrapped in one. Other forms register nothing, yet still
    // return the framework for chaining.
    add(...args: unknown[]) {
      const [first, second, third] = args;
      const add = (...definition: unknown[]) => Reflect.apply(loader.add, loader, definition);
      if (args.length === 3 && Array.isArray(second))
        add(first, second, withFramework(typeof third === "function" ? third : () => third));
      else if (typeof second === "function") add(first, withFramework(second), third);
      else if (args.length === 1 && typeof first === "function") add(withFramework(first));
      return framework;
    },
  };
}

/** The framework's larger modules are not among these: the loader fetches them when they are used. */
function registerBuiltIns(framework: Tessel) {
  const staticHost = olderStaticHosts[location.href.startsWith("https") ? "secure" : "plain"];
  const base = `//${staticHost}/s/tessel/`;
  framework.config({
    modules: coreAliases,
    packages: { gallery: { base }, mobile: { base }, kg: { base: `//${assetsHost}/` } },
  });
  const { UA: ua, Uri: uri, Path: path } = framework;
  // These modules export the very objects that the framework holds, so both ways of reaching them
  // share state. Each call takes the `(name, factory)` form of `add`.
  for (const [id, exports] of Object.entries({ ua, uri, path, json: JSON })) framework.add(id, () => exports);
}
