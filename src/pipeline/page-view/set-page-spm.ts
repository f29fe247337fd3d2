import { callLogger } from "../../platform/logger";

declare global {
  interface Window {
    /** What a page adds to the two calls below. */
    tallyxArguments?: { setPageSPM?: [onDone?: () => void]; sendPV?: Record<string, unknown> };
  }
}

interface Options {
  pageName?: string;
  sendsPageView: boolean;
}

/** Sets the page's SPM code, "a.b" or "a.b/<page id>", on the page logger. */
export function setPageSpm(spm: string, { pageName, sendsPageView }: Options) {
  const [a, secondPart, ...surplus] = spm.split(".");
  if (secondPart === undefined || surplus.length) {
    console.warn("setSpm传入参数不合法, 正确格式: a位.b位");
    return;
  }
  const [name, pageId = ""] = secondPart.split("/");
  const b = pageId ? `${name}/${pageId}` : name;

  if (window.$mosaiko) window.$mosaiko.spmb = b;
  window.tallyxArguments ??= {};
  const { setPageSPM = [], sendPV } = window.tallyxArguments;
  callLogger("setPageSPM", a, b, ...setPageSPM);
  if (sendsPageView) {
    callLogger("sendPV", { is_auto: false, page_id: pageId }, { ...(pageName && { pageName }), ...sendPV });
  }
}
