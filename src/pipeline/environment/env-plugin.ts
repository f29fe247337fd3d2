import { globalScope } from "../../shared/runtime";
import type { AbilityContext } from "../engine/ability-context";
import { isHydrate, writeEnv } from "./write-env";

/** Keeps up with what changes of the environment: whether there is markup to hydrate, and the kind of device. */
export default function trackEnvironment(this: AbilityContext) {
  // The first render hydrates the server's markup, when there is some; later ones only update.
  this.hook("pageDataAfterFirstScreen", () => {
    const pageData = this.store.get("pageData.resultValue");
    if (pageData && "html" in pageData) writeEnv(this, isHydrate, true);
  });
  this.hook("afterModuleRender", () => writeEnv(this, isHydrate, false));

  // A phone that is unfolded, or a tablet in split view, may be another device to the page's shell.
  globalScope.addEventListener?.("resize", () => {
    const device = globalScope.__detectedDevice;
    const known = this.store.get("env.device");
    if (!device || !known || device === known) return;
    writeEnv(this, "device", device);
    this.tube.rerun?.();
  });
}
