// Logging never throws: no page may notice when it fails.
import { attempt } from "../../shared/guarded";

type Report = (error: unknown) => void;

/** With the page logger's debug mode on, a developer sees the failure. */
const reportInDebugMode: Report = (error) => {
  if (window.tallyx?.statoraDebug) console.error(error);
};

/** The action's result; undefined when it throws. */
export const quietly = <Result>(action: () => Result, report = reportInDebugMode) => attempt(action, report);

/** The same methods, for pages to call with anything. */
export function neverThrowing<Methods extends object>(methods: Methods, report?: Report): Methods {
  const safe = Object.entries(methods).map(([name, method]) => ({
    [name](...args: unknown[]) {
      return quietly(() => method.apply(this, args), report);
    },
  }));
  return Object.assign({}, ...safe);
}
