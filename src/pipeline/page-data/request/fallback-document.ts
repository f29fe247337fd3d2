/*
 * Loads a page's fallback document from a file whose URL is derived from the page address, the
 * device and the excluded ids. The mini-program host or JSONP fetches it, and the document is
 * marked as fallback data before the caller gets it. A failure is logged and passed on.
 */
import {
  type FallbackOptions,
  fetchInMiniProgram,
  type PageDocument,
  pageFallbackFile,
  renewSeed,
} from "../../../pagedata/api";
import { singleFlight } from "../../../shared/async/single-flight";
import { globalScope, inMiniProgram } from "../../../shared/runtime";
import { isPlainObject } from "../../../shared/values/objects";
import type { DataBuild } from "../data-build";
import type { Requester } from "./page-data-request";

const fallbackTimeoutMs = 10_000;

// A fallback file calls a function of a fixed name, so two requests for it at once would overwrite each other's.
const fetchOnce = /* @__PURE__ */ singleFlight();

/** Fetches the fallback document of the screen that follows those which the page has. */
export async function fetchFallbackDocument(
  { fallback, needsHostRequest }: DataBuild,
  context: Requester,
  pageUrl: string,
  options: FallbackOptions,
): Promise<PageDocument> {
  // Sorted, the same ids yield one URL whatever their order: m2, m1 and m1, m2 both give "m1;m2".
  // The spread copies the list, so the store keeps its own order.
  const excludes = [...(context.store?.get("pageData.excludes") ?? [])].sort().join(";");
  const params: [string, unknown][] = [["device", globalScope.__detectedDevice]];
  if (excludes) params.push(["excludes", excludes]);
  // The build's settings win over the caller's, except for the prefix, where the caller's wins
  // unless it is empty.
  const { url, callbackName } = pageFallbackFile(pageUrl, params, {
    ...options,
    ...fallback,
    bottomUrlPrefix: options.bottomUrlPrefix || fallback?.bottomUrlPrefix,
  });
  // A build that needs the host's request uses JSONP when `my.request` is no function.
  const asksHost = inMiniProgram && (!needsHostRequest || typeof globalScope.my?.request === "function");
  try {
    const jsonpOptions = {
      url,
      method: "jsonp",
      timeout: fallbackTimeoutMs,
      jsonpCallbackFunctionName: callbackName,
    } as const;
    const load = () => (asksHost ? fetchInMiniProgram(url) : context.jsonp(url, jsonpOptions));
    const document = await fetchOnce(url, load, fallbackTimeoutMs);
    // An empty result passes and becomes a new object that gets the mark; text, for instance, is
    // refused.
    if (document && !isPlainObject(document)) throw new Error("the fallback file holds no page data");
    const screen: PageDocument = Object.assign(document || {}, { isBottomData: true });
    renewSeed(screen);
    return screen;
  } catch (error) {
    context.log?.("no fallback document", error);
    throw error;
  }
}
