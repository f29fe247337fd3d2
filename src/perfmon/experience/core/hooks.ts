import { asRecord } from "../../../shared/values/objects";
import type { BeforeHook } from "./contract";

/** Wraps a function so that a hook runs first, and can change or delay the call. An empty array cancels a `log`. */
export function before<Args extends unknown[]>(
  self: object,
  fn: (...args: Args) => unknown,
  hook: BeforeHook<Args>,
) {
  return (...args: Args): unknown => {
    const proceed = (result: unknown) => Reflect.apply(fn, self, Array.isArray(result) ? result : args);
    const result = hook.apply(self, args);
    return typeof asRecord(result).then === "function"
      ? Promise.resolve(result).then(proceed)
      : proceed(result);
  };
}

export function after<Args extends unknown[]>(
  self: object,
  fn: (...args: Args) => unknown,
  hook: (...args: Args) => void,
) {
  return (...args: Args) => {
    const result = fn.apply(self, args);
    hook.apply(self, args);
    return result;
  };
}
