import { StatoraWeb } from "../../analytics/api";
import { createPageEnterWrapper } from "../../analytics/universal/page-enter";
import { contentPageBuild, createUniversalReporter } from "../../errorreport/api";

const createTracker = () =>
  Object.assign(createPageEnterWrapper(StatoraWeb.create()), createUniversalReporter(contentPageBuild));

let instance: ReturnType<typeof createTracker> | undefined;

/** The analytics SDK with `launch`, and the error reporter's operations on the same object. */
export const tracker = () => (instance ??= createTracker());

export function recordClick(
  event: "menu" | "download" | "switchTab" | "featureToogle" | "industry",
  gokey = "",
) {
  tracker().record(`/chimeo-official-page2.mobile.${event}`, "CLK", gokey, "GET");
}
