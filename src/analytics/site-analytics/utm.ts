// The campaign that brought the visitor. It counts for a week, on all pages of the site.

import { decodeSafely, parseQuery } from "../../shared/urls/query";
import { asRecord, isPlainObject, type UnknownRecord } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { encodeText } from "../../shared/values/text-encoding";
import { getCookie, setCookie } from "../common/cookies";
import { addGlobalProperties, callSdk } from "./queue";

/** The name of both the cookie and the SDK's setting, by which pages can name a campaign themselves. */
const name = "statora-utm-params";
const lifetimeDays = 7;
const utmKeys = ["utm_source", "utm_medium", "utm_campaign", "utm_content", "utm_term"];

const readStored = () => asRecord(parseJson(decodeSafely(getCookie(name))));

function pickUtm(source: UnknownRecord, counts: (value: unknown) => boolean) {
  const picked: UnknownRecord = {};
  for (const key of utmKeys) if (counts(source[key])) picked[key] = source[key];
  return picked;
}

function store(given: UnknownRecord) {
  const params = {
    ...readStored(),
    ...pickUtm(given, (value) => value !== undefined),
    utm_source_time: Date.now(),
  };
  addGlobalProperties(params);
  setCookie(name, encodeText(JSON.stringify(params)), { expires: lifetimeDays });
}

export function addUtmParams() {
  callSdk("statora_pubsub.subscribe", "setMetaInfo", (key, value) => {
    if (key === name && isPlainObject(value)) store(value);
  });
  const stored = readStored();
  const inUrl = pickUtm(parseQuery(location.search), Boolean);
  const params = { ...stored, ...inUrl };
  const needsStoring = Object.keys(inUrl).length > 0 || (stored.utm_source && !stored.utm_source_time);
  if (needsStoring) callSdk("setMetaInfo", name, params);
  else addGlobalProperties(params);
}
