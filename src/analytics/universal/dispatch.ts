import { attempt } from "../../shared/guarded";
import { globalScope } from "../../shared/runtime";
import { isObject } from "../../shared/values/objects";
import { Common, createTallyxInstance, printError } from "./core/common";
import { hostObjects, isNatyx, isVNDQ } from "./core/environment";
import { StatoraRotembaCoinvera } from "./http/http-logger";
import { StatoraNatyx } from "./native/natyx";
import { StatoraRotemba } from "./native/rotemba";
import { StatoraWeb } from "./web";

/** The SDK object for this environment. Where none can be made, one whose operations do nothing. */
export const createSdk = (): Common =>
  attempt(() => createTallyxInstance(chooseAdapter()), printError) ?? Common.create();

function chooseAdapter(): typeof Common {
  if (isNatyx()) return StatoraNatyx;
  if (typeof window !== "undefined" && "onload" in window) return StatoraWeb;
  if (isMiniProgram()) return isVNDQ() ? StatoraRotemba : StatoraRotembaCoinvera;
  // Code that was written for pages refers to it.
  if (typeof window === "undefined") Object.assign(globalScope, { window: {} });
  return Common;
}

function isMiniProgram() {
  const { my, wx, tt, swan } = hostObjects();
  const host = my || wx || tt || swan;
  return isObject(host) && !!host.getSystemInfo && !!(host.request || host.httpRequest);
}
