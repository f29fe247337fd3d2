import { isPlainObject } from "../../shared/objects";
import { inMiniProgram } from "../../shared/runtime";
import { singleFlight } from "../../shared/single-flight";
import type { AbilityContext } from "../engine/ability-context";
import type { PageDocument } from "../shared/page-data";
import { type FallbackOptions, fallbackFile } from "./fallback-address";
import { page } from "./page-globals";

// A stored copy calls a function whose name is fixed, so two requests for it at once would rob each other.
const share = singleFlight();

/** Fetches the stored copy of the screen that follows those which the page has. */
export async function fetchFallbackDocument(
  context: AbilityContext,
  address: string,
  options: FallbackOptions,
): Promise<PageDocument> {
  const excludes = context.store.get("pageData.excludes") ?? [];
  const { url, callback } = fallbackFile(address, String(page.__detectedDevice), excludes, options);
  try {
    const document = await share(url, () =>
      inMiniProgram
        ? requestFromHost(url)
        : context.jsonp(url, { url, method: "jsonp", timeout: 10000, jsonpCallbackFunctionName: callback }),
    );
    if (document && !isPlainObject(document)) throw new Error("the fallback file holds no page data");
    return Object.assign(document || {}, { isBottomData: true });
  } catch (error) {
    context.log?.("no fallback document", error);
    throw error;
  }
}

/** A mini-program can't run the file; the document is the text between its brackets. */
function requestFromHost(address: string): Promise<any> {
  return new Promise((resolve, reject) => {
    page.my.request({
      url: address.includes("http") ? address : `https:${address}`,
      dataType: "text",
      method: "GET",
      success({ data }: { data?: string }) {
        try {
          resolve(JSON.parse(data!.slice(data!.indexOf("({") + 1, data!.lastIndexOf("})") + 1)));
        } catch (error) {
          reject(error);
        }
      },
      fail: reject,
    });
  });
}
