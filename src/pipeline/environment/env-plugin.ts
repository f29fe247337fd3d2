import type { AbilityContext } from "../engine/ability-context";
import { isHydrate, writeEnv } from "./write-env";

/** The first render hydrates the server's markup, when there is some; later ones only update. */
export default function trackHydration(this: AbilityContext) {
  this.hook("pageDataAfterFirstScreen", () => {
    const pageData = this.store.get("pageData.resultValue");
    if (pageData && "html" in pageData) writeEnv(this, isHydrate, true);
  });
  this.hook("afterModuleRender", () => writeEnv(this, isHydrate, false));
}
