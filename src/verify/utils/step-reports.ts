import { attempt } from "../../shared/guarded";
import { valueAt } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { errorJson } from "../log-beacon";
import type { PageConfig } from "../page/config";
import { environment } from "../page/environment";
import { endpointMarker } from "../page-url";
import { flagFeedbackLink } from "./feedback-flags";
import { log, logCodes } from "./log";
import { endpointUrl, request } from "./request";

const testCookieLifetimeMs = 3000;

/** Tells the server how far the visitor has come. `onDone` gets the response's text, or nothing on a failure. */
export function reportStep(config: PageConfig, type: string, msg: unknown, onDone?: (text?: string) => void) {
  const data = { x5secdata: config.SECDATA, type, msg, uuid: config.HMXQTOKENSTR };
  const error = () => onDone?.();
  attempt(() => request({ url: endpointUrl(config, "report"), data, success: onDone, error }), error);
}

/** The first report. It carries a test cookie, and the server says whether that has arrived. */
export function reportLoadPageAndCookieDisabled(config: PageConfig) {
  const expires = new Date(Date.now() + testCookieLifetimeMs).toUTCString();
  document.cookie = `snrq-cookie-test=1;path=/;expires=${expires}`;
  reportStep(config, "loadPageSuccess", "PunishPage load success", (text) => {
    const { isInNativeSdk, isMiniprogram } = environment();
    const isDisabled = valueAt(parseJson(text), "result", "message") === "cookieDisabled";
    if (!isDisabled || isInNativeSdk || isMiniprogram) return;
    const isThirdParty = navigator.cookieEnabled || Number(config.crossSite) !== 0;
    flagFeedbackLink("cookieDisabled");
    reportStep(config, "cookiesDisabled", isThirdParty ? "Third-party cookies disabled" : "Cookies disabled");
  });
}

/** In the native component, reports an attempt over the app's own gateway connection as well. */
export function nativeReport({ PATH, SECDATA, HMXQTOKENSTR, HMXQAPPKEY }: PageConfig, time: number) {
  const client = window.lib?.gatx;
  if (!environment().isInNativeSdk || !client) return;
  const api = PATH.split("/")[2];
  if (!api) return log(`gatx api解析失败: PATH=${PATH}`);

  const logOutcome = (message: unknown) => log(message, logCodes.nativeReport, HMXQTOKENSTR, HMXQAPPKEY);
  const logFailure = (failure: unknown) => logOutcome(errorJson(failure));
  // The app puts the version into the URL as it stands, which is how the report reaches its endpoint.
  const v = `${endpointMarker}/sdrp?x5secdata=${encodeURIComponent(SECDATA)}&ts=${time}`;
  attempt(() => {
    client
      .request({ api, v, H5Request: false, BreezelRequest: true, ecode: 0 })
      .then(() => logOutcome("report success"), logFailure);
  }, logFailure);
}
