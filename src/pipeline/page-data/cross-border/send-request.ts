import { readPageDocument } from "../../../pagedata/api";
import { withTimeout } from "../../../shared/async/with-timeout";
import { asString, valueAt } from "../../../shared/values/objects";
import { compareVersions } from "../../../shared/values/versions";
import type { SendRequest } from "../request/page-data-request";
import { markGatewayPrefetch } from "../request/prefetch-marks";

/** The first app whose progressive container prefetches. */
const minPrefetchVersion = "9.23.0";
/** A container that never answers would leave the page empty for good. */
const prefetchTimeoutMs = 3000;

/** The cross-border mall's way: only the progressive container is asked, and only where the URL names a key. */
export const sendAfterTavrixPrefetch: SendRequest = async (requester, request, prefetch) => {
  const send = () => requester.gatx(request);
  const key = asString(prefetch?.query.prefetchKey);
  const response = await (key ? askTavrix(key, send) : send());
  const member = asString(valueAt(response, "data", "bizExtMap", "resultValueKey"));
  const screen = readPageDocument(
    valueAt(response, "data", member) ?? valueAt(response, "data", "resultValue"),
  );
  if (screen && prefetch) {
    markGatewayPrefetch(screen);
    if (window.___tavrixDataPrefetch___) screen.tavrixPrefetch = true;
  }
  return screen;
};

function askTavrix(key: string, sendInstead: () => Promise<unknown>) {
  const { dataPrefetch, environment } =
    (typeof window.__tavrix_environment__ === "object" && window.tavrix) || {};
  if (!dataPrefetch || compareVersions(environment?.appVersion ?? "", minPrefetchVersion) < 0)
    return sendInstead();
  window.___tavrixDataPrefetch___ = true;
  const prefetched = new Promise((resolve, reject) => dataPrefetch.getData({ key }, resolve, reject));
  const giveUp = () => Promise.reject(new Error("the container is silent"));
  return withTimeout(prefetched, prefetchTimeoutMs, giveUp).then((response) => {
    window.___tavrixDataPrefetchSuccess___ = true;
    return response;
  }, sendInstead);
}
