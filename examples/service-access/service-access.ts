import { element } from "../../src/shared/markup";
import { accountRoads } from "./roads/account-roads";
import { appRoads } from "./roads/app-roads";
import { gatewayRoads } from "./roads/gateway-roads";
import type { Road } from "./roads/road";
import { storedCopyRoads } from "./roads/stored-copy-roads";

/** The page's parts from top to bottom. */
const groups: Record<string, Road[]> = {
  "API gateway": gatewayRoads,
  Account: accountRoads,
  "Stored copies": storedCopyRoads,
  "The group's apps": appRoads,
};

for (const [title, roads] of Object.entries(groups)) {
  document.getElementById("roads")!.append(element("h2", {}, title), ...roads.map(showRoad));
}

function showRoad({ title, about, run }: Road) {
  const steps = element("ol");
  const button = element("button", { type: "button", onclick: start }, "Run");
  const tell = (text: string, kind = "") => steps.append(element("li", { class: kind }, text));

  async function start() {
    steps.textContent = "";
    button.disabled = true;
    try {
      tell(await run(tell, road), "success");
    } catch (reason) {
      tell(reason instanceof Error ? reason.message : JSON.stringify(reason), "failure");
    }
    button.disabled = false;
  }
  const text = element("div", {}, element("b", {}, title), element("p", { class: "about" }, about));
  const road = element("section", { class: "road" }, text, button, steps);
  return road;
}
