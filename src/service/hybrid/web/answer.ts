import type { Result } from "../types";

/** Callers may leave the callback out. */
export function answer(callback: unknown, result: Result = {}) {
  if (typeof callback === "function") callback(result);
}

/** Callers may give the one option that matters as a text in place of the options. */
export function optionsOf<Options extends object>(options: string | Options, name: keyof Options): Options {
  return typeof options === "string" ? ({ [name]: options } as Options) : options || {};
}
