import type { AbilityContext } from "../engine/ability-context";
import { isHydrate, writeEnv } from "./write-env";

/** The first render takes over the server's markup, when there is some. Later ones change what stands. */
export default function (this: AbilityContext) {
  this.hook("pageDataAfterFirstScreen", () => {
    const pageData = this.store.get("pageData.resultValue");
    if (pageData && "html" in pageData) writeEnv(this, isHydrate, true);
  });
  this.hook("afterModuleRender", () => writeEnv(this, isHydrate, false));
}
