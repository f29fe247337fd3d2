/*
 * Builds the library's records and sends them to the collector. sdkRecord gathers configuration
 * values, adds what the payload and the start information carry, and hands the fields to sdkSend,
 * which stamps the time and picks the page's logger or an image request. configFields and sdkSend
 * can also be used alone, for records with other fields.
 */
import { attempt } from "../../shared/guarded";
import { sendImage } from "../../shared/network/beacon";
import { recordLogHost } from "../../shared/settings/analytics";
import { joinPairs } from "../../shared/urls/query";
import { asArray, asRecord, asString, type UnknownRecord } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";
import { reporting } from "./errors";
import { globalConfig } from "./shared-values";

type RecordKind = "EXP" | "CLK";

/** Its pages' own logger must not get the library's records. */
const starWithOwnLog = "4032";

const configKeys = [
  "activity_id",
  "star_id",
  "cbmq_sid",
  "cbmq_gid",
  "platform",
  "platform_version",
  "request_success",
  "ctvz_fl_src",
];

/** The configuration's values of these keys. One that it lacks is empty; null stays null. */
export function configFields(keys: string[]) {
  const fields: UnknownRecord = {};
  for (const key of keys) {
    const value = window.$cbmq?.getConf(key);
    fields[key] = value === undefined ? "" : value;
  }
  return fields;
}

/** A record with the common fields. `payload` is the configuration or an attempt, with further fields or without. */
export function sdkRecord(event: string, payload: object = {}, gmkey?: RecordKind) {
  const { params, isAuto, callTarget, type, trigger, vcodeBizId, action, vndqInstalled } = asRecord(payload);
  const fields = configFields(configKeys);
  // A payload with params describes an attempt, whose ctvz_fl_src then replaces the one from the
  // configuration.
  if (params) {
    const { cbmq_t, ctvz_fl_src, afc_route } = asRecord(params);
    fields.isAuto = isAuto ? 1 : 0;
    fields.call_target = asString(callTarget);
    fields.call_type = asString(type);
    fields.cbmq_t = asString(cbmq_t);
    fields.ctvz_fl_src = asString(ctvz_fl_src);
    if (Number(afc_route) === 1) fields.afc_route = 1;
  }
  if (trigger) fields.trigger = trigger;
  if (vcodeBizId) fields.vcodeBizId = vcodeBizId;
  if (action) {
    // The action's type goes out as type, apart from the attempt's call_type. Missing parts get
    // defaults, so { x: 5 } gives x 5, y 0 and two empty texts.
    const { x = 0, y = 0, type = "", position = "" } = asRecord(action);
    Object.assign(fields, { x, y, type, position });
  }
  if (vndqInstalled !== undefined) fields.vndqInstalled = vndqInstalled;
  // Wrapped so that a failure here is reported and costs only these extra fields; the record is
  // still sent.
  reporting("$cbmq_er_info", () => addStartInfo(fields));
  sdkSend(event, fields, gmkey);
}

function addStartInfo(fields: UnknownRecord) {
  const info = window.$cbmq_er_info;
  if (!info) return;
  fields.sdk_type = "er";
  // Other results leave just sdk_type; an error adds the first entry of ret, or an empty text when
  // there is none.
  if (info.gatxResult !== "ERROR") return;
  fields.er_gatxResult = "error";
  fields.er_gatxErrInfo = asArray(info.gatxErrInfo?.ret)[0] ?? "";
}

/** A record of just these fields. The collector expects their values unencoded. */
export function sdkSend(event: string, fields: UnknownRecord, gmkey: RecordKind = "EXP") {
  const hasOwnLog = globalConfig().get().star_id === starWithOwnLog;
  const all = { ...fields, t: Date.now(), ...(hasOwnLog && { log_fb: "1", platformType: "wap" }) };
  const gokey = joinPairs(all);
  const logkey = `/callbeam.sdk.${event}`;
  // The logger takes the joined pairs as they are. In the image URL they are encoded as a whole,
  // so that an & between them doesn't end the gokey parameter.
  if (window.tallyx?.record && !hasOwnLog) attempt(() => window.tallyx?.record?.(logkey, gmkey, gokey));
  else sendImage(`//${recordLogHost}${logkey}?gmkey=${gmkey}&gokey=${encodeText(gokey)}`);
}
