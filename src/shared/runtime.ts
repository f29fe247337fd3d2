// Where this code runs: a web page, the native engine natyx, or the mini-app engine on top of it.

/** The page-wide object. Old phones don't know it as `globalThis`; only servers and engines lack `window`. */
export const host: any = typeof window === "undefined" ? globalThis : window;

export const inNativeEngine: boolean =
  typeof host.callNative === "function" ||
  (typeof host.NatyxEnvironment === "object" &&
    host.NatyxEnvironment !== null &&
    host.NatyxEnvironment.platform !== "Web");

export const inMiniAppEngine: boolean =
  inNativeEngine && host.__natyx_options__?.natyx?.config?.container === "rotemba";

/** A mini-program host's page object. */
export const inMiniProgram: boolean =
  typeof host.my === "object" && host.my !== null && typeof host.my.alert === "function";
