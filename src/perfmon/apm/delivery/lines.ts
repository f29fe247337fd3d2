// Records and batches as the collector and the container read them: by position.

import version from "release:kelvapm";
import { cleanCallUrl, cleanField } from "../../../shared/reporting/credential-removal";
import type { UnknownRecord } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import type { ApmRecord, RecordType } from "../core/records";
import type { Sdk } from "../core/sdk";

const timingFields = (eleventh: string) =>
  `appcache dns tcp ssl ttfb trans dom res firstbyte fpt ${eleventh} tti ready load total unload redirect begin navtype`;

// `cusp`, `begin`, `blank_domready` and `reserved` only hold their places.
const headerFields = "js_ver pid sid uid puid tag release environment cna";
const commonFields = "t page times sampling pv_id ct sr vp auto ctime cusp";
const bridgeFields =
  "t js_ver page times sampling pid sid uid pv_id tag release environment ct sr vp auto ctime";
const payloadFields: Record<RecordType, string> = {
  pv: "enable_api enable_error enable_perf enable_blank",
  error: "name msg stack file line col",
  api: "url method rt rc type traceid req_query req_body",
  perf: `${timingFields("reserved")} jump`,
  perf_fcp: "fcp",
  perf_fid: "fid",
  blank: "blank_timeout blank_target blank_domready score screen_id",
};

/** Without credentials. Only calls have a `url`. */
const join = (fields: string, values: UnknownRecord) =>
  fields
    .split(" ")
    .map(
      (name) =>
        encodeText((name === "url" ? cleanCallUrl(values.url) : cleanField(name, values[name])) ?? "") || "-",
    )
    .join("|");

export const logLine = ({ common, log }: ApmRecord) =>
  `${join(commonFields, common)}|$|${join(payloadFields[common.t], log)}`;

/** A page-timing record for the container. */
export const bridgeLine = ({ common, log }: ApmRecord, sampling: number) =>
  `${join(bridgeFields, { ...common, js_ver: version, sampling })}|$|${join(timingFields("fcp"), log)}`;

export const batchHeader = ({ config, identity }: Sdk) =>
  join(headerFields, { ...config, ...identity, js_ver: version, cna: window.tallyx?.cna });

const maxLines = 11;

/** As few batches as hold the lines in their order. Only a batch of a single line exceeds `maxLength`. */
export function packLines(header: string, lines: string[], maxLength: number) {
  const batches: string[] = [];
  let count = 0;
  for (const line of lines) {
    const extended = `${batches[batches.length - 1]},${line}`;
    if (count > 0 && count < maxLines && extended.length <= maxLength) {
      batches[batches.length - 1] = extended;
      count++;
    } else {
      batches.push(`${header}|^|${line}`);
      count = 1;
    }
  }
  return batches;
}
