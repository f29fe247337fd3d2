/*
 * Answers page monitors at two addresses: one hands out sampling rates, the other takes uploaded
 * logs. In both, checkSign comes first and returns either a refusal or undefined, and ?? moves on
 * to the real answer only after undefined. Uploads then go to the record collector with a format
 * that splits them into single logs.
 */
import {
  monitoringConfigurationSign,
  monitoringHosts,
  monitoringUploadSign,
} from "../../../src/shared/settings/monitoring.ts";
import { decodeSafely, parseQuery } from "../../../src/shared/urls/query.ts";
import { json, type RecordFormat, type Service, type ServiceRequest } from "../../server/api.ts";
import { decodeUpload, uploadPath } from "./upload.ts";

const host = Object.values(monitoringHosts);
/**
 * Monitors run in pages of other origins, which may read the JSON answers only with this header.
 */
const headers = { "access-control-allow-origin": "*" };

const format: RecordFormat = {
  decode: decodeUpload,
  boilerplate: [
    ..."uid wid category log_src sdk_ver pluginVer referrer ua net dsp_w dsp_h dsp_dpi".split(" "),
    ..."w_spa w_frmid w_tm w_ref w_query w_title w_send_mode".split(" "),
  ],
};

/**
 * Each entry applies to a range of SDK versions, given as its first and last version. A rate of
 * 0.05 means about one in twenty, and a rate of 0 turns that type off.
 */
const sampleRates = [
  {
    sdkver: ["2.0.0", "2.9.99"],
    common: { sampleRate: 1 },
    config: [{ type: "jssdkidx", sampleRate: "100%", category_rate: { 1000: 0.05 } }],
  },
  { sdkver: ["0.5.0", "0.9.99"], common: { sampleRate: 1 }, config: [{ type: "harlog", sampleRate: 0 }] },
];

/** Takes the logs of page monitors, and tells them at which rates to sample. */
export const service: Service = {
  routes: [
    {
      host,
      path: "/api/v1/jconfig",
      handle: (request) =>
        checkSign(request, monitoringConfigurationSign) ??
        json({ code: 0, config: sampleRates }, { headers }),
    },
    {
      host,
      path: uploadPath,
      handle: (request, { records }) =>
        checkSign(request, monitoringUploadSign) ?? records.collect(request, format),
    },
  ],
};

/** Browsers send the header in the URL, the native engine as a real one. */
function checkSign(request: ServiceRequest, expected: string) {
  // The query's value wins even if it is empty. If both are missing, the text "undefined" is
  // parsed, which contains no sign, so the request is refused.
  const header = request.query["obsly-header"] ?? decodeSafely(String(request.headers["obsly-header"]));
  if (parseQuery(header).sign === expected) return undefined;
  return json({ code: 403, msg: "The header is missing or has the wrong sign." }, { status: 403, headers });
}
