import {
  lampSlotFallbackHost,
  pageDataFallbackHost,
  slotFallbackHost,
} from "../../shared/settings/page-data";
import { pathValue } from "../../shared/urls/fallback-key";
import type { UnknownRecord } from "../../shared/values/objects";
import { fallbackFile } from "./fallback-file";

/** The host of the fallback files of a data source's slots. */
export function fallbackHostOf(source: unknown) {
  if (source === "utcp") return pageDataFallbackHost;
  return source === "srtv-lamp" ? lampSlotFallbackHost : slotFallbackHost;
}

/** The fallback file of slots, whose ids are joined by ",", for the values of their `backupParams`. */
export function slotFallbackFile(host: string, slotIds: string, backupParams: UnknownRecord) {
  const sorted = (ids: string) => ids.split(",").sort();
  return fallbackFile(
    `//${host}/bottom/${sorted(slotIds).map(pathValue).join("/")}`,
    sorted(slotIds.replace(/-/g, "_")).join(","),
    Object.keys(backupParams)
      .sort()
      .map((name) => [name, backupParams[name]]),
  );
}
