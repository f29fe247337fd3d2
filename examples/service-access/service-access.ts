/*
 * Draws a heading for each group and a section with a Run button for each scenario. A click clears
 * the old steps, runs the scenario with a log that adds lines to its list, and ends with a line
 * for the result or the failure. Scenarios keep no state here, so they can be run again and beside
 * each other.
 */
import { element } from "../../src/shared/markup";
import { accountScenarios } from "./scenarios/account";
import { appScenarios } from "./scenarios/apps";
import { fallbackScenarios } from "./scenarios/fallback";
import { gatewayScenarios } from "./scenarios/gateway";
import type { Scenario } from "./scenarios/scenario";

/** The page's parts from top to bottom. */
const groups: Record<string, Scenario[]> = {
  "API gateway": gatewayScenarios,
  Account: accountScenarios,
  "Fallback files": fallbackScenarios,
  "The group's apps": appScenarios,
};

for (const [title, scenarios] of Object.entries(groups)) {
  document.getElementById("scenarios")!.append(element("h2", {}, title), ...scenarios.map(showScenario));
}

function showScenario({ title, about, run }: Scenario) {
  const steps = element("ol");
  const button = element("button", { type: "button", onclick: start }, "Run");
  const log = (text: string, kind = "") => steps.append(element("li", { class: kind }, text));

  async function start() {
    steps.textContent = "";
    // Prevents a second run of the same scenario while one is under way. One that never settles
    // keeps its button disabled.
    button.disabled = true;
    try {
      // The section is declared further down, but this runs on a click, when it exists. The
      // scenario gets it as the place for what it shows.
      log(await run(log, scenario), "success");
    } catch (reason) {
      // The gateway and the bridge may reject with plain objects, which would read "[object
      // Object]" without JSON.
      log(reason instanceof Error ? reason.message : JSON.stringify(reason), "failure");
    }
    button.disabled = false;
  }
  const text = element("div", {}, element("b", {}, title), element("p", { class: "about" }, about));
  const scenario = element("section", { class: "scenario" }, text, button, steps);
  return scenario;
}
