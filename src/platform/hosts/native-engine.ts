// The native engine natyx runs page code without a browser and brings modules of its own.
import { globalScope } from "../../shared/runtime";

interface EngineConfig {
  container?: string;
  bundleType?: string;
  bundleUrl?: string;
  /** Inside the group's browser; its parameters are JSON. */
  browzo?: { browzoParams?: string };
}

declare global {
  interface Window {
    callNative?: unknown;
    nativeLog?: unknown;
    /** `platform` is "Web" where the engine's own web renderer runs in a browser. */
    NatyxEnvironment?: { platform?: string; [key: string]: unknown };
    __natyx_options__?: { natyx?: { config?: EngineConfig } };
    __natyx_require__?(id: string): unknown;
    natyx?: {
      config?: { bundleUrl?: string };
      requireModule(name: "cookie"): { getAllObjects(): { name: string; value: string }[] | undefined };
    };
  }
}

/** One of the engine's modules; throws where there is none of that name. */
export function engineModule<Module>(name: string): Module {
  if (!globalScope.__natyx_require__) throw new Error(`no native engine to provide ${name}`);
  return globalScope.__natyx_require__(`@natyx-module/${name}`) as Module;
}
