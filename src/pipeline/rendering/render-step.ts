import type { AbilityContext } from "../engine/ability-context";
import { pageTree } from "./page-tree";
import { showTree } from "./show-tree";

/** Renders a page of the marketplace from the store. */
export default function renderPage(this: AbilityContext) {
  showTree(this, () =>
    pageTree(this.store, (firstRow) => this.event.$emit("Render.Module.onAppear", firstRow)),
  );
}
