import { attempt } from "../../shared/guarded";
import { cleanRecord, withoutSecrets } from "../../shared/reporting/credential-removal";
import { asRecord, asString, isObject } from "../../shared/values/objects";
import type { Common } from "./core/common";

/** Further members become parameters of the page view. */
export interface LaunchOptions {
  /** The page's name for the progressive container. */
  pageName?: string;
  /** Its name for the SDK. */
  name?: string;
  url?: string;
  "spm-url"?: string;
  referrer?: string;
  [key: string]: unknown;
}

/** The SDK with `launch`: the one call by which a page says that it was entered. */
export function createPageEnterWrapper<Sdk extends Common>(sdk: Sdk) {
  function launch(position?: string[], given?: LaunchOptions) {
    const spmAB = Array.isArray(position) ? position : sdk.getPageSPM();
    const options: LaunchOptions = asRecord(given);
    if (spmAB && attempt(() => enterInContainer(spmAB, options), console.error)) return;
    const [a = "", b = ""] = spmAB ?? [];
    const { name: pageName, url: pageUrl, "spm-url": spmUrl, referrer } = options;
    sdk.setPageSPM(a, b);
    sdk.enter({ pageName, pageUrl, spmUrl, referrer }, options);
  }
  const updateNextProps = (props: object = {}) => sdk.updateNextPageProperties(props);

  // Inherited operations must act on the SDK itself, or the wrapper would get a page position of its own.
  const operations = new Proxy(sdk, {
    get(target, name) {
      const member: unknown = Reflect.get(target, name);
      return typeof member === "function" && !(name in Object.prototype) ? member.bind(target) : member;
    },
  });
  const wrapper: Sdk = Object.create(operations);
  return Object.assign(wrapper, { launch, sendPV: launch, updateNextProps });
}

/** The progressive container hands a page view straight to the app's analytics. False where that can't be done. */
function enterInContainer(spmAB: string[], options: LaunchOptions) {
  if (typeof window === "undefined" || !isObject(window.tavrix?.config)) return false;
  if (!window.Breezel?.call) {
    console.error("breezel is not ready, use tallyx launch api");
    return false;
  }
  const bundleUrl = asString(window.tavrix.config.bundleUrl || options.url);
  const [url = ""] = bundleUrl.split("?");
  const params = {
    _toGVLQ: 2,
    autosend: "1",
    url,
    _h5url: bundleUrl,
    "spm-cnt": `${spmAB[0] || "0"}.${spmAB[1] || "0"}.0.0`,
    "spm-url": /spm=([^&]+)/.exec(bundleUrl)?.[1] ?? "0.0.0.0",
    ...options,
  };
  const ignore = () => {};
  const event = { pageName: withoutSecrets(options.pageName || url), params: cleanRecord(params) };
  window.Breezel.call("TavrixJSBridge", "gavello.pageEnter", event, ignore)?.catch?.(ignore);
  return true;
}
