import { globalsByName } from "./runtime";
import { addScript, type ScriptOptions } from "./script-element";

export interface JsonpOptions extends ScriptOptions {
  timeoutMs: number;
  /** Leave the callback in place for a response that comes after the timeout, so that it raises no error. */
  absorbLate?: boolean;
}

/** Why a JSONP request ended without data. */
export type JsonpFailure = "timeout" | "error";

/**
 * Loads a script that hands its data to the global function `callbackName`, which the URL has to mention
 * itself. Rejects with a {@link JsonpFailure}.
 */
export function requestJsonp(url: string, callbackName: string, options: JsonpOptions): Promise<unknown> {
  return new Promise((resolve, reject: (reason: JsonpFailure) => void) => {
    let callback = (data: unknown) => {
      cleanUp();
      resolve(data);
    };
    globalsByName[callbackName] = callback;
    // A later request may have taken the name over.
    const ownsName = () => globalsByName[callbackName] === callback;

    const { element, loaded } = addScript(url, options);
    const timer = setTimeout(() => {
      element.remove();
      if (!options.absorbLate) cleanUp();
      else if (ownsName()) globalsByName[callbackName] = callback = cleanUp;
      reject("timeout");
    }, options.timeoutMs);
    loaded.catch(() => {
      cleanUp();
      reject("error");
    });

    function cleanUp() {
      clearTimeout(timer);
      element.remove();
      if (ownsName()) delete globalsByName[callbackName];
    }
  });
}
