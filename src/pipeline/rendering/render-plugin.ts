import { inNativeEngine, onServer } from "../../shared/runtime";
import type { AbilityContext } from "../engine/ability-context";
import { fireListScrollEvents } from "./list-scroll-events";
import { applyTheme } from "./page-theme";

/** Once the first screen's data is there: the page's background, and scroll events for its modules. */
export default function prepareRendering(this: AbilityContext) {
  if (onServer || inNativeEngine) return;
  let isScrollWatched = false;
  const prepare = () => {
    applyTheme(this.store.get("pageData.pageInfo")?.theme);
    if (!isScrollWatched) fireListScrollEvents();
    isScrollWatched = true;
  };
  this.hook("pageDataAfterFirstScreen", prepare);
  if (this.isLate) prepare();
}
