import type { AbilityDeclaration, AbilityEntry } from "../../platform/contracts/abilities";
import { flatten } from "../../shared/values/arrays";

export const gatewayClient = "@orvq/pcom-gatx/index";

/** What abilities fetch on some visits only. The page's seed has to name it. */
export const fetchedOnDemand = ["@orvq/mui-mvndq-breezel/index", "@orvq/pcom-dynamic/index"];

/** A page shows its floors without these steps too. Late, they run in a pass of their own. */
const canComeLater = /ability-(hippalon-spm|floor-title)$/;

/**
 * Plugins that measure, or add to a page that is right without them. None of them may hold up the others' code. What
 * forwards errors is none of these: it has to be there before the first one.
 */
const isExtra = /ability-(perflog|wake-client)$|union-plugin-track$/;

export const moduleId = (ability: AbilityEntry) => `${ability.package}/${ability.entry}`;

/**
 * Which modules the engine needs for a page, and when: `opening` before the first step, `later` once the
 * page's data is there. The data comes from the first group of steps.
 */
export function engineModules({ plugins = [], tubes }: AbilityDeclaration) {
  const dataStage = tubes.findIndex(Array.isArray);
  const ids = (steps: AbilityDeclaration["tubes"]) => flatten(steps).map(moduleId);
  const openingSteps = ids(tubes.slice(0, dataStage + 1));
  const laterSteps = tubes.slice(dataStage + 1);
  return {
    dataStage,
    openingSteps,
    opening: [gatewayClient, ...ids(plugins), ...openingSteps],
    /** Those of `opening` without which the page starts after a moment. */
    extras: plugins.filter((plugin) => isExtra.test(plugin.package)).map(moduleId),
    later: ids(laterSteps),
    /** Those of `later` without which nothing can be shown. */
    needed: flatten(laterSteps)
      .filter((step) => !canComeLater.test(step.package))
      .map(moduleId),
  };
}
