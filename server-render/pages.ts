// The pages whose first screen a server can render, by their names in the manifest.
import type { PageKind } from "../build/published.ts";
import { ability as mallAbility } from "../pages/channel-cross-border/ability.ts";
import { ability as campaignAbility } from "../pages/channel-marketplace/ability.ts";
import { componentFlags } from "../pages/import-channel/location.ts";
import { mallSolution, marketplaceSolution } from "../src/loader/api.ts";
import type { AbilityDeclaration } from "../src/pipeline/api.ts";

interface AnyPage {
  /** The query parameters that change its markup. No other one reaches that. */
  markupParams: string[];
}

/** A page that the pipeline assembles. */
export interface PipelinePage extends AnyPage {
  kind: Exclude<PageKind, "component">;
  solution: string;
  ability: AbilityDeclaration;
}

/** A page of component modules, of the older generation. */
interface ComponentPage extends AnyPage {
  kind: "component";
  /** For which its shell is written, whatever the visitor has. */
  device: string;
  /** What its shell sets before any script. */
  flags: object;
}

export type RenderedPage = PipelinePage | ComponentPage;

/** For developers. */
const pipelineParams = ["ssrThrowError"];

const campaign: RenderedPage = {
  kind: "pipeline",
  solution: marketplaceSolution,
  ability: campaignAbility,
  markupParams: pipelineParams,
};
const mall: RenderedPage = {
  kind: "cross-border",
  solution: mallSolution,
  ability: mallAbility,
  markupParams: pipelineParams,
};
const importChannel: RenderedPage = {
  kind: "component",
  device: "phone",
  flags: componentFlags,
  markupParams: ["hckj_phone_ear_height", "hckj_phone_ear_color", "hckj_tab_bar_height"],
};

export const renderedPages = new Map<string, RenderedPage>([
  ["channel-marketplace", campaign],
  ["channel-cross-border", mall],
  ["channel-cross-border-plain", mall],
  ["channel-cross-border-drawer", mall],
  ["import-channel", importChannel],
]);
