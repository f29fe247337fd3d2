import { addScript, type ScriptOptions } from "./script-element";

export interface JsonpOptions extends ScriptOptions {
  /** Milliseconds. */
  timeout: number;
  /** Keep the function for an answer that comes after the time-out, so that it raises no error. */
  absorbLate?: boolean;
}

/** Why a JSONP request ended without data. */
export type JsonpFailure = "timeout" | "error";

/**
 * Loads a script that hands its data to the page-wide function `name`, which the address has to mention
 * itself. Rejects with a {@link JsonpFailure}.
 */
export function requestJsonp<T = any>(address: string, name: string, options: JsonpOptions): Promise<T> {
  return new Promise((resolve, reject: (reason: JsonpFailure) => void) => {
    const page = window as any;
    const receive = (data: T) => {
      end();
      resolve(data);
    };
    page[name] = receive;
    const { element, loaded } = addScript(address, options);
    const timer = setTimeout(() => {
      element.remove();
      if (options.absorbLate) replace(end);
      else end();
      reject("timeout");
    }, options.timeout);
    loaded.catch(() => {
      end();
      reject("error");
    });

    let own: unknown = receive;
    function replace(successor: () => void) {
      if (page[name] === own) page[name] = own = successor;
    }
    function end() {
      clearTimeout(timer);
      element.remove();
      // A later request may have taken the name over.
      if (page[name] === own) delete page[name];
    }
  });
}
