import { quietly } from "../core/debug";
import type { Reporter } from "../reporter/reporter";
import { uncaughtErrorRecord } from "./error-records";
import { serialize } from "./serialize";

/** Reports what no code of the page caught. The page's own error handler runs first, as before. */
export function reportUncaught(reporter: Reporter) {
  window.addEventListener("unhandledrejection", ({ reason }) => {
    quietly(() => {
      if (reason === undefined || reason === null || !reporter._isBelowLimit()) return;
      reporter.push({ message: `unhandledrejection:${serialize(reason)}`, type: "error", sampling: 1 });
    });
  });

  const previous = window.onerror;
  window.onerror = function (...args) {
    quietly(() => {
      if (previous) previous.apply(this, args);
      if (reporter._isBelowLimit()) reporter.push(uncaughtErrorRecord(...args));
    });
  };
}
