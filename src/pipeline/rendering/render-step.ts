import type { AbilityContext } from "../engine/ability-context";
import { pageTree } from "./page-tree";
import { showTree } from "./show-tree";

/** Renders a page of the marketplace from the store. */
export default function renderPage(this: AbilityContext) {
  const { store, event } = this;
  showTree(this, () =>
    pageTree(store, (firstRow) => {
      // The code that logs what is seen may come later than the floors.
      if (!store.get("pageSpm.pvSent"))
        store.set("pageSpm.seenBefore", [...(store.get("pageSpm.seenBefore") ?? []), firstRow]);
      event.$emit("Render.Module.onAppear", firstRow);
    }),
  );
}
