import type { GatewayResponse } from "../../service/gateway/types";
import { callBridge } from "../../shared/call-bridge";
import { isPlainObject } from "../../shared/objects";
import { parseJson } from "../../shared/parse-json";
import { page } from "./page-globals";

type Answer = GatewayResponse | undefined;

interface TavrixConfig {
  enable?: string;
  /** Pages that are not taken from the prefetch. */
  blackIds?: unknown;
}

/**
 * What the app that shows the page has fetched ahead for it, in the form of a gateway answer. Nothing when it
 * has none, or doesn't say so within 3 seconds.
 */
export async function fetchContainerPrefetch(
  query: Record<string, unknown>,
  config: TavrixConfig | undefined,
  request: object,
): Promise<Answer> {
  const key = tavrixKey(query, config);
  if (key) return askTavrix(key);
  return "TurboWeb" in page ? askTurboWeb(request) : undefined;
}

function tavrixKey({ prefetchKey, zvh_pid: pid = "" }: Record<string, unknown>, config: TavrixConfig = {}) {
  if (typeof page.__tavrix_environment__ !== "object" || !page.tavrix?.dataPrefetch) return;
  if (prefetchKey) return String(prefetchKey);
  const { enable, blackIds } = config;
  const isBlackListed = typeof blackIds === "string" && blackIds.includes(String(pid));
  return enable === "true" && !isBlackListed ? `ark_tavrixprefetch_${pid}` : undefined;
}

const askTavrix = (key: string) =>
  settleOnce(
    {
      source: "tavrix.dataPrefetch",
      type: "tavrix",
      triedMark: "___tavrixDataPrefetch___",
      successMark: "___tavrixDataPrefetchSuccess___",
    },
    (take, complain) => {
      const failed = (failure: unknown) => complain(" 进入错误回调", key, failure);
      page.tavrix!.dataPrefetch!.getData(
        { key },
        (answer) => take(answer) || complain(" 返回数据异常"),
        failed,
      );
    },
  );

const askTurboWeb = (request: object) =>
  settleOnce(
    {
      source: "turboWeb.dataPrefetch",
      type: "gatx",
      triedMark: "___turboWebDataPrefetch___",
      successMark: "___turboWebDataPrefetchSuccess___",
    },
    (take, complain) => {
      const failed = (failure?: { message?: string }) => complain(" 进入错误回调", failure?.message);
      // An answer without data is none: the app may still be at it.
      const received = (answer?: { preFetchData?: string }) => take(parseJson(answer?.preFetchData));
      callBridge("TurboWeb", "getPreFetchData", request, received, failed);
    },
  );

interface Container {
  source: string;
  type: string;
  /** Marks on the page, for its records: the container was asked, and it delivered. */
  triedMark: `___${string}`;
  successMark: `___${string}`;
}

type Ask = (take: (answer: any) => boolean, complain: (what: string, ...details: unknown[]) => void) => void;

/** The first of the container's answer, its failure and 3 seconds decides. */
function settleOnce({ source, type, triedMark, successMark }: Container, ask: Ask): Promise<Answer> {
  page[triedMark] = true;
  return new Promise((resolve) => {
    let isSettled = false;
    const settle = (answer?: GatewayResponse) => {
      isSettled = true;
      clearTimeout(timer);
      resolve(answer);
    };
    const take = (answer: any) => {
      const document = answer?.data?.resultValue;
      if (!isPlainObject(document)) return false;
      if (!isSettled) {
        page[successMark] = true;
        Object.assign(document, { isPrefetch: true, prefetchType: type });
        settle(answer);
      }
      return true;
    };
    const complain = (what: string, ...details: unknown[]) => {
      if (isSettled) return;
      console.error(`${source}${what}, fallback到gatx请求`, ...details);
      settle();
    };
    const timer = setTimeout(complain, 3000, "超过3s无响应");
    try {
      ask(take, complain);
    } catch (error) {
      complain(" catch错误", error);
    }
  });
}
