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

export const inNativeEngine = /* @__PURE__ */ (() => {
  const { callNative, NatyxEnvironment } = globalScope;
  return typeof callNative === "function" || (!!NatyxEnvironment && NatyxEnvironment.platform !== "Web");
})();

/** In the server renderer. */
export const onServer = typeof window === "undefined" && !inNativeEngine;

export const inMiniAppEngine = /* @__PURE__ */ (() =>
  inNativeEngine && globalScope.__natyx_options__?.natyx?.config?.container === "rotemba")();

export const inMiniProgram = /* @__PURE__ */ (() => typeof globalScope.my?.alert === "function")();
