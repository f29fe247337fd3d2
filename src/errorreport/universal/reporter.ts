/*
 * Turns errors, failed requests and free-form events into records with a `url` and a sampling
 * rate, and hands them to a sender made once per reporter. The specialised entry points shape a
 * record and then go through `report`, which merges in defaults that `setConfig` can change later.
 * Since the sender counts its calls, what one reporter sends counts toward one shared limit.
 */
import { globalScope, inNativeEngine } from "../../shared/runtime";
import { amend } from "../../shared/values/amend";
import { hasOwn, type UnknownRecord } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";
import type { ReporterBuild } from "./builds";
import { type Report, reportSender } from "./send-report";

const kinds: Record<string, string> = {
  render: "vyzq_render_err",
  data: "vyzq_data_fetch_err",
  error: "vyxa_error",
};

/** What page modules report with: errors, failed requests, and events of their own. */
export function createReporter(build: ReporterBuild) {
  const send = reportSender(build);
  const defaults: Partial<Report> = { sampling: 1 };

  function report(record?: UnknownRecord | null) {
    const fields: Partial<Report> = { ...defaults, ...record };
    // A record that carries `sampling: undefined` overwrites the default in the spread, so the
    // default is put back; a 0 stays.
    fields.sampling ??= defaults.sampling;
    return send({ ...fields, url: fields.url ?? reportUrl(fields, build) });
  }
  return {
    report,
    reportError(error: unknown, module?: string, code?: string) {
      if (!(error instanceof Error)) return;
      const { stack, name, message } = error;
      const record = { stack: JSON.stringify(stack), name, message, type: "error", module };
      report(code ? { ...record, reverse1: code } : record);
    },
    reportApi(record?: Partial<Report>, module?: string) {
      if (record?.url) report(amend(record, { type: "api", module, sampling: record.sampling || "100" }));
    },
    setConfig(config?: { sampling?: number | string; pid?: string } | null) {
      const { sampling, pid } = config ?? {};
      // 0 is accepted although it is falsy; an empty string or a missing value leaves the earlier
      // default.
      if (sampling || sampling === 0) defaults.sampling = sampling;
      if (pid && build.takesPid) defaults.pid = pid;
    },
  };
}

/** The page, the module and the kind of report, as one URL. */
function reportUrl({ module, type = "" }: Partial<Report>, build: ReporterBuild) {
  // A page ending in `/Item/?id=1`, with module `sku` and type `render`, yields
  // `/item/sku/vyzq_render_err`, or `/Item/sku/…` where the build keeps case.
  const page = (globalScope.location?.href ?? "").replace(/[?#].*/, "").replace(/\/$/, "");
  const customKind = `${type && build.namesCustomTypes ? `${type}/` : ""}vyzq_user_define_err`;
  const url = `${page}/${module ?? ""}/${hasOwn(kinds, type) ? kinds[type] : customKind}`;
  const cased = build.keepsCase ? url : url.toLowerCase();
  return inNativeEngine && !build.isWebOnly ? encodeText(cased) : cased;
}
