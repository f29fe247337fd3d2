import { cleanRecord } from "../../shared/reporting/credential-removal";
import { globalScope, inNativeEngine } from "../../shared/runtime";
import type { ReporterBuild } from "./builds";

const maxReports = 20;

export interface Report {
  /** What the report is about. */
  url: string;
  message?: string;
  type?: string;
  /** One record in this many is sent. */
  sampling?: number | string;
  [field: string]: unknown;
}

export interface FullRecord extends Report {
  isInRotemba: unknown;
}

/** Sends the reports of one page, whatever it runs in. Returns false once the limit is reached. */
export function reportSender({ version, limitsWebOnly, isWebOnly, steps }: ReporterBuild) {
  let calls = 0;
  return (report: Report): false | undefined => {
    const isLimited = !limitsWebOnly || (typeof document !== "undefined" && !inNativeEngine);
    if (++calls > maxReports && isLimited) return false;
    // A report that can't be sent is no reason to stop what it is about.
    try {
      const { width = 0, height = 0 } = globalScope.screen ?? {};
      const record: FullRecord = cleanRecord(
        Object.assign(
          {
            url: report.url,
            screen: `${width}x${height}`,
            sampling: 1,
            version,
            native: inNativeEngine && !isWebOnly ? 1 : 0,
            isInRotemba: 0,
          },
          report,
        ),
      );
      if (globalScope.location?.href.includes("fwlz_debug=1")) record.sampling = 1;
      steps.some((step) => step(record));
    } catch (error) {
      console.warn(error);
    }
  };
}
