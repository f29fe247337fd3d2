import type { GatewayRequestParams } from "../../service/gateway/types";
import type { AbilityContext, AbilityFunction } from "./ability-context";
import { gatewayClient } from "./ability-modules";
import { createEngine } from "./engine";
import type { PageRequire } from "./load-modules";

interface StandIns {
  /** Full name of a page module to its class. What is not listed can't be loaded. */
  modules?: Record<string, any>;
  /** Steps that are declared after the tested one; they run when it calls `tube.rerun()`. */
  laterSteps?: AbilityFunction[];
  gatx?: (request: GatewayRequestParams) => any;
  jsonp?: AbilityContext["jsonp"];
}

/**
 * A real engine's context, for testing one ability alone: `await step.call(abilityContext({…}), options)`.
 * Only modules and requests are stand-ins.
 */
export function abilityContext({ modules = {}, laterSteps = [], gatx, jsonp }: StandIns = {}) {
  const registry: Record<string, any> = {
    [gatewayClient]: { request: async (request: any) => gatx?.(request) },
  };
  for (const [fullName, moduleClass] of Object.entries(modules)) {
    for (const entry of ["index", "index-es6"]) registry[`${fullName}/${entry}`] = { default: moduleClass };
  }
  const tubes = laterSteps.map((step, at) => {
    registry[`later-step-${at}/tube`] = { default: step };
    return { package: `later-step-${at}`, entry: "tube" };
  });
  const { context } = createEngine({ plugins: [], tubes }, standInRequire(registry));
  if (jsonp) context.jsonp = jsonp;
  return context;
}

/** A page loader that has the given modules and no others. */
export function standInRequire(registry: Record<string, any>): PageRequire {
  return (ids, { success, error }) => {
    const missing = ids.filter((id) => !(id in registry));
    if (missing.length) error(...missing.map((id) => ({ id })));
    else success(...ids.map((id) => registry[id]));
  };
}
