import { readPageDocument, type Screen } from "../../../pagedata/api";
import { callBridge } from "../../../shared/apps/call-bridge";
import { attempt } from "../../../shared/guarded";
import { asRecord, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import type { Prefetch, SendRequest } from "./page-data-request";
import { markGatewayPrefetch } from "./prefetch-marks";

declare global {
  interface Window {
    /** There when the app's own page loader shows the page; it may have prefetched the data. */
    TurboWeb?: unknown;
    /** For the page's records: which container was asked for its prefetch, and whether it delivered. */
    ___tavrixDataPrefetch___?: boolean;
    ___tavrixDataPrefetchSuccess___?: boolean;
    ___turboWebDataPrefetch___?: boolean;
    ___turboWebDataPrefetchSuccess___?: boolean;
  }
}

export interface TavrixPrefetchConfig {
  enable?: string;
  /** Ids of the pages that don't use the prefetch. */
  blackIds?: unknown;
}

const prefetchTimeoutMs = 3000;

/** The screen in a gateway response, if it holds a usable one. */
const screenOf = (response: unknown) => readPageDocument(valueAt(response, "data", "resultValue"));

/** The marketplace's way: either container gets a few seconds, then the gateway is asked. */
export const sendAfterContainerPrefetch: SendRequest = async (requester, request, prefetch) => {
  const prefetched = prefetch && (await fetchContainerPrefetch(prefetch));
  if (prefetched) return prefetched;
  const response = await requester.gatx(request);
  const screen = screenOf(response);
  if (screen && prefetch) markGatewayPrefetch(screen, asRecord(response.stat).isPrefetch);
  return screen;
};

/** The first screen as the app's container has prefetched it; undefined when it has none, or stays silent. */
function fetchContainerPrefetch({ query, config, request }: Prefetch) {
  const prefetch = typeof window.__tavrix_environment__ === "object" && window.tavrix?.dataPrefetch;
  const key = prefetch && tavrixKey(query, config);
  if (prefetch && key) {
    return askContainer("tavrix", "tavrix", (accept, fail) =>
      prefetch.getData(
        { key },
        (response) => accept(response) || fail(" 返回数据异常"),
        (failure) => fail(" 进入错误回调", key, failure),
      ),
    );
  }
  if (!("TurboWeb" in window)) return undefined;
  return askContainer("turboWeb", "gatx", (accept, fail) =>
    callBridge(
      "TurboWeb",
      "getPreFetchData",
      request,
      // A response without data is no failure: the app may still be fetching.
      (response) => accept(parseJson(asRecord(response).preFetchData)),
      (failure) => fail(" 进入错误回调", asRecord(failure).message),
    ),
  );
}

function tavrixKey({ prefetchKey, zvh_pid: pid = "" }: UnknownRecord, config: TavrixPrefetchConfig = {}) {
  if (prefetchKey) return String(prefetchKey);
  const { enable, blackIds } = config;
  const isExcluded = typeof blackIds === "string" && blackIds.includes(String(pid));
  return enable === "true" && !isExcluded ? `ark_tavrixprefetch_${pid}` : undefined;
}

/** `accept` says whether the response held a screen. */
type Ask = (
  accept: (response: unknown) => boolean,
  fail: (reason: string, ...details: unknown[]) => void,
) => void;

/** Settles with whichever comes first: the container's screen, its failure, or the timeout. */
function askContainer(container: "tavrix" | "turboWeb", prefetchType: string, ask: Ask) {
  window[`___${container}DataPrefetch___`] = true;
  return new Promise<Screen | undefined>((resolve) => {
    let isSettled = false;
    const settle = (screen?: Screen) => {
      isSettled = true;
      clearTimeout(timer);
      resolve(screen);
    };
    const accept = (response: unknown) => {
      const screen = screenOf(response);
      if (screen && !isSettled) {
        window[`___${container}DataPrefetchSuccess___`] = true;
        settle(Object.assign(screen, { isPrefetch: true, prefetchType }));
      }
      return !!screen;
    };
    const fail = (reason: string, ...details: unknown[]) => {
      if (isSettled) return;
      console.error(`${container}.dataPrefetch${reason}, fallback到gatx请求`, ...details);
      settle();
    };
    const timer = setTimeout(() => fail("超过3s无响应"), prefetchTimeoutMs);
    attempt(
      () => ask(accept, fail),
      (error) => fail(" catch错误", error),
    );
  });
}
