import { appendQuery } from "../../shared/urls/query";
import { removeDom } from "../page/base-template";
import { environment } from "../page/environment";
import { getFeedbackLink } from "./feedback-link";
import { pureRender } from "./frame-messages";
import { loadScript } from "./load-script";
import { log } from "./log";
import { checkCookie } from "./pass-cookie";
import { getSubmitPathPrefix, request } from "./request";
import { close, initReferrer } from "./return";
import { nativeReport, reportLoadPageAndCookieDisabled } from "./step-reports";

/** `wardeloPunish.utils`: what the scripts of a host page may use. */
export const createUtils = () => ({
  ...environment(),
  request,
  loadScript,
  reportLoadPageAndCookieDisabled,
  checkCookie,
  close,
  initReferrer,
  getFeedbackLink,
  pureRender,
  nativeReport,
  log,
  getSubmitPathPrefix,
  removeDom,
  addQueryString: (url: string, key: string, value: unknown) => appendQuery(url, `${key}=${value}`),
});

declare global {
  interface Window {
    wardeloPunish?: { utils: ReturnType<typeof createUtils> };
  }
}
