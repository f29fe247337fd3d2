import { pathValue } from "../../shared/urls/fallback-key";

/** A script on the CDN that hands a recent response to a global function. Both names are fixed. */
export interface FallbackFile {
  url: string;
  callbackName: string;
}

/**
 * The fallback file in `directory` for one set of parameters, taken in the order given. `name` stands for the
 * directory in the callback's name.
 */
export function fallbackFile(directory: string, name: string, params: [string, unknown][]): FallbackFile {
  const path = params.map(([key, value]) => `/${pathValue(key)}=${pathValue(String(value))}`).join("");
  const suffix = params.map(([key, value]) => `_${key}_${value}`).join("");
  return { url: `${directory}${path}/data.jsonp`, callbackName: `callback_${name}${suffix}` };
}
