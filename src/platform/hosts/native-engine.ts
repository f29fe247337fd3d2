import { host } from "../../shared/runtime";

// The native engine natyx runs page code without a browser and brings modules of its own.

/** One of the engine's modules; throws where there is none of that name. */
export function engineModule<Module>(name: string): Module {
  return host.__natyx_require__(`@natyx-module/${name}`);
}
