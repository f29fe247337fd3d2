import { globalsByName } from "../runtime";
import { addScript, type ScriptOptions } from "./script-element";

export interface JsonpOptions extends ScriptOptions {
  timeoutMs: number;
}

/** Why a JSONP request ended without data. */
export type JsonpFailure = "timeout" | "error";

/**
 * Loads a script that hands its data to the global function `callbackName`, which the URL has to mention
 * itself. Rejects with a {@link JsonpFailure}.
 *
 * Static files have fixed callback names, so requests may share one, even across bundles: each passes the calls
 * of other scripts on to the function that it found under the name.
 */
export function requestJsonp(url: string, callbackName: string, options: JsonpOptions): Promise<unknown> {
  return new Promise((resolve, reject: (reason: JsonpFailure) => void) => {
    const earlier = globalsByName[callbackName];
    globalsByName[callbackName] = callback;
    const { element, loaded } = addScript(url, options);
    const timer = setTimeout(() => {
      // The script still runs when it arrives, so the callback has to stay for it.
      element.remove();
      reject("timeout");
    }, options.timeoutMs);
    loaded.catch(() => {
      cleanUp();
      reject("error");
    });

    function callback(data: unknown) {
      const caller = document.currentScript || element;
      if (caller !== element && typeof earlier === "function") return earlier(data);
      cleanUp();
      resolve(data);
    }

    function cleanUp() {
      clearTimeout(timer);
      element.remove();
      if (globalsByName[callbackName] !== callback) return;
      if (typeof earlier === "function") globalsByName[callbackName] = earlier;
      else delete globalsByName[callbackName];
    }
  });
}

/** A callback's name as a query value. Fallback files have names with parameters in them, which a link may fill. */
export const callbackQueryValue = (name: string) => name.replace(/[&#]/g, encodeURIComponent);
