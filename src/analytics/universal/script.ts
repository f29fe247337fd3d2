import { globalScope } from "../../shared/runtime";
import type { Common } from "./core/common";
import { createSdk } from "./dispatch";

declare global {
  interface Window {
    /** The cross-container SDK, where it came as a script. */
    statora_universal?: Common;
  }
}

globalScope.statora_universal ??= createSdk();
