import { attempt } from "../../../shared/guarded";
import { readMember } from "../../../shared/reporting/error-events";
import { landingPagesMonitoringPrefix } from "../../../shared/settings/monitoring";
import { asArray, asRecord } from "../../../shared/values/objects";
import { obslyReporter } from "../factory";
import type { ObslyReporter } from "../reporter";
import { hostAppNoise } from "./host-app-noise";

/** The categories under which the filter reports what it finds odd. */
const faults = { noErrorValue: 100, injectedScript: 101, filterFailed: 102, noEvent: 103 };
const faultRate = 0.05;
/** Scripts that an app injects count as the first lines of the document. */
const lastInjectedLine = 2;

/** Keeps out the errors that apps cause in their web views. A second reporter samples what it drops. */
export function createErrorFilter(ignores: unknown) {
  const noise = [...hostAppNoise, ...asArray(ignores).map(String)];
  let faultReporter: ObslyReporter | undefined;

  function reportFault(category: number, data: unknown) {
    faultReporter ??= obslyReporter({
      bid: `${landingPagesMonitoringPrefix}_bad_error`,
      onlyCustom: true,
    }).install();
    if (category === faults.filterFailed || Math.random() < faultRate) {
      faultReporter.report({ category, msg: `bad-error:${JSON.stringify(data)}` });
    }
  }

  return (event: unknown) => {
    const fault = attempt(
      () => findFault(event),
      (error) => reportFault(faults.filterFailed, readMember(error, "stack")),
    );
    if (fault) {
      reportFault(fault.category, fault.data);
      return false;
    }
    const message =
      typeof event === "string" ? event : readMember(event, "message") || readMember(event, "type");
    return !attempt(() => noise.some((part) => String(message ?? "").includes(part)));
  };
}

function findFault(event: unknown) {
  if (!event) return { category: faults.noEvent, data: `empty-event:${event}` };
  const { error, filename, lineno, colno, message } = asRecord(event);
  const data = { filename, lineno, colno, message };
  if (!error) return { category: faults.noErrorValue, data };
  const isInjected =
    filename && location.href.startsWith(String(filename)) && Number(lineno) <= lastInjectedLine;
  return isInjected ? { category: faults.injectedScript, data } : undefined;
}
