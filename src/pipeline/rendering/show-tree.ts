import { render, type VNode } from "../../platform/components";
import { driver } from "../../render/driver/pipeline-driver";
import type { AbilityContext } from "../engine/ability-context";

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
  if (hasMarkup && lacksAllCode(context)) return;
  context.hook("beforeModuleRender");
  render(createTree(), root, { driver, hydrate: store.get("env.isHydrate") || hasMarkup });
  context.hook("afterModuleRender");
}

function lacksAllCode({ store }: AbilityContext) {
  const modules = store.get("pageData.modules") ?? [];
  const classes = store.get("moduleDefineMap") ?? {};
  return modules.length > 0 && !modules.some(({ fullName }) => classes[fullName]);
}
