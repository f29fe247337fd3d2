import { render, type VNode } from "../../platform/components";
import { driver } from "../../render/driver/pipeline-driver";
import { keepPlace } from "../../shared/visitor-place";
import type { AbilityContext } from "../engine/ability-context";
import { lacksAllCode, modulesWithoutCode } from "../shared/missing-code";
import { keepWaitingFloors } from "./waiting-floors";

/** A render step's work: the tree goes into `#root`, where a later pass updates it, or to the server renderer. */
export function showTree(context: AbilityContext, createTree: () => VNode) {
  const { store } = context;
  if (store.get("env.isNode")) {
    context.hook("beforeModuleRender");
    context.hook("afterModuleRender", { component: createTree() });
    return;
  }
  const root = document.getElementById("root");
  if (!root) throw new Error("The page has no #root element.");
  // A stored snapshot may be there although the data has come without markup.
  const hasMarkup = !!root.querySelector?.("#recyclerview");
  // While no module's code has come, that markup is more than a render would leave.
  if (hasMarkup && lacksAllCode(store)) return;
  context.hook("beforeModuleRender");
  const show = () => render(createTree(), root, { driver, hydrate: store.get("env.isHydrate") || hasMarkup });
  // A floor whose code comes late takes its place above what the visitor is reading.
  keepPlace(() => {
    if (hasMarkup) keepWaitingFloors(root, modulesWithoutCode(store), show);
    else show();
  });
  context.hook("afterModuleRender");
}
