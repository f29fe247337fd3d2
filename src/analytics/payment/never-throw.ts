import { attempt } from "../../shared/guarded";

/** Runs the action; what it throws becomes a console warning. */
export const warnOnError = <Result>(action: () => Result) => attempt(action, (error) => console.warn(error));

/** The same methods, for pages to call with anything: a failed log must not break a payment. */
export function neverThrowing<Methods extends object>(methods: Methods): Methods {
  const safe = Object.entries(methods).map(([name, method]) => ({
    [name](...args: unknown[]) {
      return warnOnError(() => method.apply(this, args));
    },
  }));
  return Object.assign({}, ...safe);
}
