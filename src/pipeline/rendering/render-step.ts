import { render } from "../../platform/components";
import { driver } from "../../render/driver/pipeline-driver";
import type { AbilityContext } from "../engine/ability-context";
import { pageTree } from "./page-tree";

/** Renders the page from the store; a later pass updates only what has changed. */
export default function renderPage(this: AbilityContext) {
  const { store, event } = this;
  this.hook("beforeModuleRender");
  const tree = pageTree(store, (firstRow) => event.$emit("Render.Module.onAppear", firstRow));
  if (store.get("env.isNode")) {
    this.hook("afterModuleRender", { component: tree });
    return;
  }
  const root = document.getElementById("root");
  if (!root) throw new Error("The page has no #root element.");
  render(tree, root, { driver, hydrate: store.get("env.isHydrate") });
  this.hook("afterModuleRender");
}
