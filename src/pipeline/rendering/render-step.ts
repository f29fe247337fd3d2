import { render } from "../../platform/components";
import { driver } from "../../render/driver/pipeline-driver";
import type { AbilityContext } from "../engine/ability-context";
import { pageTree } from "./page-tree";

/** Shows the page as it stands in the store; a later pass keeps what has not changed. */
export default function renderPage(this: AbilityContext) {
  const { store, event } = this;
  this.hook("beforeModuleRender");
  const tree = pageTree(store, (firstRow) => event.$emit("Render.Module.onAppear", firstRow));
  if (store.get("env.isNode")) {
    this.hook("afterModuleRender", { component: tree });
    return;
  }
  render(tree, document.getElementById("root")!, { driver, hydrate: store.get("env.isHydrate") });
  this.hook("afterModuleRender");
}
