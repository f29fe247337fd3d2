/*
 * Turns the console's untyped global into a typed configuration. Single values are read in place,
 * while regions, status maps and prefetched results pass through the small converters below. The
 * exported type is derived from the reader, so a field added there becomes visible to the modules
 * that take a configuration.
 */
import { asArray, asRecord, asString, type UnknownRecord } from "../../../shared/values/objects";

export type ConsoleConfig = ReturnType<typeof readConsoleConfig>;

/** The console's global `NIMBREL_CONSOLE_CONFIG`, over defaults. Its server writes flags as strings. */
export function readConsoleConfig(global: unknown) {
  const raw = asRecord(global);
  // Read ahead of the object because LANG depends on it: a LOCALE of "zh-TW" makes LANG "zh-TW"
  // too, whatever `raw.LANG` holds.
  const LOCALE = asString(raw.LOCALE) || "zh-CN";
  return {
    /** The current generation of the console. */
    ONE: raw.portalType === "one",
    ENV: asString(raw.fEnv) || "prod",
    CHANNEL: asString(raw.CHANNEL) || "OFFICIAL",
    LANG: LOCALE === "zh-TW" ? LOCALE : asString(raw.LANG) || "zh",
    LOCALE,
    SEC_TOKEN: asString(raw.SEC_TOKEN),
    ACCOUNT: {
      ID: asString(raw.CURRENT_PK || ""),
      ID_MAIN: asString(raw.MAIN_ACCOUNT_PK || ""),
      TYPE: asString(raw.ACCOUNT_TYPE) || "main",
      CERTIFIED: raw.IS_CERTIFIED === "true",
    },
    APP_ID: asString(raw.APP_ID || ""),
    REGIONS: asArray(raw.REGIONS).map(asRecord).map(readRegion),
    OPEN_STATUS: mapValues(raw.OPEN_STATUS, (flags) => mapValues(flags, readFlag)),
    LINK: asRecord(raw.CHANNEL_LINKS),
    FEATURE_SWITCH: asRecord(raw.CHANNEL_FEATURE_STATUS),
    FEATURE_GRAY: asRecord(raw.FEATURE_STATUS),
    API_RESULT: mapValues(raw.STATIC_API, readPrefetchedData),
    RULE_CONFIG: asRecord(raw.RULE_CONFIG),
    LABELS: asRecord(raw.LABELS),
    USER_PREFERENCE: asRecord(raw.USER_PREFERENCE),
    NEW_VERSION: raw.NEW_VERSION === "true",
  };
}

const readRegion = ({ regionId, name, physicalList, zoneList }: UnknownRecord) => ({
  id: regionId,
  name: name || regionId,
  physicalIds: asArray(physicalList)
    .map((physical) => asRecord(physical).id)
    .filter(Boolean),
  zones: asArray(zoneList)
    .map(asRecord)
    .map((zone) => ({ id: zone.zoneId, name: zone.name })),
});

function readFlag(value: unknown) {
  if (value === "true" || value === "false") return value === "true";
  // Digits become a number, so "0012" gives 12. Strings such as "1a", "-1" or "1.5" and values of
  // other types pass unchanged.
  return typeof value === "string" && /^\d+$/.test(value) ? Number(value) : value;
}

function readPrefetchedData(response: unknown) {
  const { code, data } = asRecord(response);
  // The code must be the string "200"; the number 200 yields undefined. Null data yields undefined
  // as well, so the key is left out.
  return code === "200" ? (data ?? undefined) : undefined;
}

/** Keys whose value becomes undefined are dropped. */
function mapValues(source: unknown, convert: (value: unknown) => unknown) {
  const mapped: UnknownRecord = {};
  for (const [key, value] of Object.entries(asRecord(source))) {
    const converted = convert(value);
    // The check is for undefined alone, because false and 0 are valid converted values.
    if (converted !== undefined) mapped[key] = converted;
  }
  return mapped;
}
