import { globalScope } from "../../shared/runtime";
import { asRecord, type UnknownRecord } from "../../shared/values/objects";
import type { FallbackFile } from "./fallback-file";
import { type FallbackOptions, normalizePageUrl, pageFallbackFile } from "./page-fallback";

/** The `backupParams` of a page-data request: those of its fields that tell fallback documents apart. */
export const backupParamsOf = (request: UnknownRecord) =>
  ["excludes", "device"].filter((name) => request[name]).join(",");

/** The fallback file of one screen on pages that may add a segment of their own to its path. */
export function olderPageFallbackFile(
  pageUrl: string,
  params: [string, unknown][],
  options: FallbackOptions = {},
): FallbackFile {
  const { url, callbackName } = pageFallbackFile(pageUrl, params, options);
  const segment = configuredSegment(normalizePageUrl(pageUrl, options));
  return { url: segment ? url.replace(/data\.jsonp$/, (file) => `${segment}/${file}`) : url, callbackName };
}

function configuredSegment(pageUrl: string) {
  const segments = asRecord(globalScope.__jumbrelBottomConfig);
  return segments[pageUrl] || Object.entries(segments).find(([part]) => pageUrl.includes(part))?.[1];
}
