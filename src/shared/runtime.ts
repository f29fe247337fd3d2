// Where this code runs: a web page, the native engine natyx, the mini-app engine on top of it, or a mini-program.
// The globals that tell them apart are declared in platform/hosts.

/**
 * The global object, for code that also runs where there is no `window` (servers and engines); there, the DOM's
 * members are missing. Old phones don't know `globalThis`.
 */
export const globalScope = (typeof window === "undefined" ? globalThis : window) as Window &
  typeof globalThis;

/** The same object, for names that are made at run time, such as JSONP callbacks. Declare all others. */
export const globalsByName = globalScope as unknown as Record<string, unknown>;

/** By the engine's own global. Stricter than `inNativeEngine`: a web page may have a `callNative` of its own. */
export function isNatyx() {
  const { NatyxEnvironment } = globalScope;
  return !!NatyxEnvironment && NatyxEnvironment.platform !== "Web";
}

export const inNativeEngine = /* @__PURE__ */ (() =>
  typeof globalScope.callNative === "function" || isNatyx())();

/** In the server renderer. */
export const onServer = typeof window === "undefined" && !inNativeEngine;

export const inMiniAppEngine = /* @__PURE__ */ (() =>
  inNativeEngine && globalScope.__natyx_options__?.natyx?.config?.container === "rotemba")();

export const inMiniProgram = /* @__PURE__ */ (() => typeof globalScope.my?.alert === "function")();
