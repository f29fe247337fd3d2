import { watchRejections } from "../../../shared/reporting/error-events";
import { quietly } from "../core/debug";
import { build } from "../core/page-state";
import type { Reporter } from "../reporter/reporter";
import { uncaughtErrorRecord } from "./error-records";

/** Reports what no code of the page caught. The page's own error handler runs first, as before. */
export function reportUncaught(reporter: Reporter) {
  watchRejections(({ reason }) => {
    quietly(() => {
      if (reason === undefined || reason === null || !reporter._isBelowLimit()) return;
      reporter.push(build.rejectionRecord(reason));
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
