import { asArray, type UnknownRecord } from "../../shared/values/objects";
import { fillSlots } from "./steps/fill-slots";
import { listFloorTitles } from "./steps/floor-titles";
import { applyHeaderTheme, dropHeaderSettings } from "./steps/header-theme";
import { fixModuleList } from "./steps/module-list";
import { filterModules, markRedirect, removeSeed, setPageStatus } from "./steps/page-steps";
import { prepare } from "./steps/prepare";
import { lampRecommendation, replaceData, utcpRecommendation } from "./steps/replace-data";
import { split } from "./steps/split";
import type { Context, Draft, Step } from "./types";
import { addRegion } from "./visitor-region";

/** Steps by their names, in the order in which they run. */
type Steps = Record<string, Step>;

/** What a page in a browser goes through. */
export const pageSteps: Steps = {
  prepare,
  filterModules,
  setPageStatus,
  applyHeaderTheme,
  dropHeaderSettings,
  markRedirect,
  addRegion,
  fixModuleList,
  listFloorTitles,
  replaceData: (draft, context) => replaceData(lampRecommendation, draft, context),
  split,
  fillSlots,
  removeSeed,
};

/** The minimum that makes a screen, for hosts that bring no list of their own. */
const builtInSteps: Steps = {
  prepare,
  fixModuleList,
  listFloorTitles,
  replaceData: (draft, context) => replaceData(utcpRecommendation, draft, context),
  split,
  fillSlots,
  removeSeed,
};

/** Turns a page's information into one screen. A step that throws rejects the whole call. */
export class Workflow {
  constructor(private steps = builtInSteps) {}

  async handle(info: Draft, context: Context) {
    let draft = info;
    const note = context.debug ? startDebugging(draft, context) : undefined;
    for (const [name, step] of Object.entries(this.steps)) {
      const replacement = await step(draft, context);
      if (replacement) draft = replacement;
      else note?.("workflow", name);
    }
    return draft;
  }
}

/** Records all requests in the screen's `debug`, and returns the function that adds entries there. */
function startDebugging(draft: Draft, context: Context) {
  const debug: UnknownRecord = {};
  draft.debug = debug;
  const note = (list: string, entry: unknown) => {
    debug[list] = [...asArray(debug[list]), entry];
  };
  const request = context.getResFromDataSource;
  context.getResFromDataSource = async (req) => {
    const res = await request(req);
    note("dataSource req->res", { req, res });
    return res;
  };
  return note;
}
