import { Loader } from "../../loader/api";
import type { GatewayRequestParams } from "../../service/api";
import type { AbilityContext, AbilityFunction } from "./ability-context";
import { gatewayClient } from "./ability-modules";
import { createEngine } from "./engine";

export interface Stubs {
  /** Full name of a page module to its class. What is not listed can't be loaded. */
  modules?: Record<string, unknown>;
  /** Steps that are declared after the tested one; they run when it calls `tube.rerun()`. */
  laterSteps?: AbilityFunction[];
  gatx?: (request: GatewayRequestParams) => unknown;
  jsonp?: AbilityContext["jsonp"];
}

/**
 * The context of a real engine over the real loader, for testing one ability alone:
 * `await step.call(abilityContext({…}), options)`. Only modules and requests are stubs.
 */
export function abilityContext({ modules = {}, laterSteps = [], gatx, jsonp }: Stubs = {}) {
  const exportsById: Record<string, object> = {
    [gatewayClient]: { request: async (request: GatewayRequestParams) => gatx?.(request) },
  };
  for (const [fullName, moduleClass] of Object.entries(modules)) {
    for (const entry of ["index", "index-es6"])
      exportsById[`${fullName}/${entry}`] = { default: moduleClass };
  }
  const tubes = laterSteps.map((step, at) => {
    exportsById[`later-step-${at}/tube`] = { default: step };
    return { package: `later-step-${at}`, entry: "tube" };
  });
  const { context } = createEngine({ plugins: [], tubes }, loaderWith(exportsById));
  if (jsonp) context.jsonp = jsonp;
  return context;
}

/** A loader that has the given modules; the files of all others are missing. */
export function loaderWith(exportsById: Record<string, object>) {
  const loader = new Loader();
  loader.Config.loadModsFn = (_, { error }) => Promise.resolve().then(() => error?.call(document.body));
  for (const [id, exports] of Object.entries(exportsById)) loader.add(id, () => exports);
  return loader;
}
