/*
 * Turns the text of an APM batch into flat records. A batch is a header, `|^|`, then entries
 * separated by commas; each entry is common fields, `|$|`, then a payload whose field names depend
 * on the entry's `t`. Names and values are matched by position alone, so the order of the names in
 * these lists is the format itself.
 */
import type { RecordFields } from "../../server/api.ts";

const headerFields = "js_ver pid sid uid puid tag release environment cna";
const commonFields = "t page times sampling pv_id ct sr vp auto ctime cusp";
const payloadFields: Record<string, string> = {
  pv: "enable_api enable_error enable_perf enable_blank",
  error: "name msg stack file line col",
  api: "url method rt rc type traceid req_query req_body",
  perf: "appcache dns tcp ssl ttfb trans dom res firstbyte fpt unused tti ready load total unload redirect begin navtype jump",
  perf_fcp: "fcp",
  perf_fid: "fid",
  blank: "blank_timeout blank_target blank_domready score screen_id",
};

export const boilerplate = `${headerFields} pv_id ct sr vp ctime cusp`.split(" ");

/** One entry for each line, with the header's fields. Throws where the batch has another form. */
export function decodeBatch(batch: string): RecordFields[] {
  const [header = "", lines = ""] = batch.split("|^|");
  return lines.split(",").map((line) => {
    const [common = "", payload = ""] = line.split("|$|");
    const fields = { ...readFields(headerFields, header), ...readFields(commonFields, common) };
    return { ...fields, ...readFields(payloadFields[String(fields.t)] ?? "", payload) };
  });
}

/** Fields without a value are left out. */
function readFields(fields: string, joined: string) {
  const names = fields.split(" ");
  const values = joined.split("|").map(decodeURIComponent);
  // An unknown `t` arrives here as an empty list of names and is refused too. An empty value is an
  // error, whereas "-" stands for a missing one.
  if (!fields || values.length !== names.length || values.includes("")) {
    throw new Error(`Expected the fields "${fields}", got ${joined}`);
  }
  return Object.fromEntries(names.map((name, at) => [name, values[at]]).filter(([, value]) => value !== "-"));
}
