import { callLogger } from "../../platform/logger";

/** Sets the page's position, "a.b" or "a.b/<page id>", on the page logger and, if wanted, sends the page view. */
export function setPageSpm(spm: string, pageName: string | undefined, sendsPageView: boolean) {
  const [a, secondPart, ...more] = spm.split(".");
  if (secondPart === undefined || more.length) {
    console.warn("setSpm传入参数不合法, 正确格式: a位.b位");
    return;
  }
  const [name, pageId = ""] = secondPart.split("/");
  const b = pageId ? `${name}/${pageId}` : name;

  const page = window as any;
  if (page.$mosaiko) page.$mosaiko.spmb = b;
  page.tallyxArguments ??= {};
  const { setPageSPM = [], sendPV } = page.tallyxArguments;
  callLogger("setPageSPM", a, b, ...setPageSPM);
  if (sendsPageView) {
    callLogger("sendPV", { is_auto: false, page_id: pageId }, { ...(pageName && { pageName }), ...sendPV });
  }
}
