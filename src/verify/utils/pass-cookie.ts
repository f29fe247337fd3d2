import { readCookie } from "../../shared/cookies";
import { errorJson } from "../log-beacon";
import type { PageConfig } from "../page/config";
import { environment } from "../page/environment";
import { log, logCodes } from "./log";
import { passHeader } from "./mini-program";
import { close } from "./return";
import { reportStep } from "./step-reports";

const watchdogMs = 5000;

/** What every captcha does when it is over. */
export function handlePass(transport: XMLHttpRequest | undefined, config: PageConfig) {
  if (!transport || environment().isMiniprogram) return close(transport);
  try {
    checkCookie(transport, config);
  } catch (error) {
    log(`setCookie校验失败：${errorJson(error)}`);
    close(transport);
  }
}

/**
 * Sees to it that the browser holds the pass that a response carries, reports how that went, and closes.
 * Throws when the response has no pass.
 */
export function checkCookie(transport: XMLHttpRequest, config: PageConfig) {
  const line = transport.getResponseHeader(passHeader) ?? "";
  const pass = /x5sec=([^;]+)/.exec(line)?.[1];
  if (!pass) throw new Error(`no x5sec in ${passHeader}`);
  const oldPass = readCookie("x5sec");
  if (oldPass !== pass) document.cookie = line;
  const storedPass = readCookie("x5sec");

  // A second return would find the return URL used up, and lead to the home page.
  let isClosed = false;
  const closeOnce = () => {
    if (!isClosed) close(transport);
    isClosed = true;
  };
  setTimeout(closeOnce, watchdogMs);

  const reportFailure = (message: string, detail = "") => {
    log(message, logCodes.passCookie, config.HMXQTOKENSTR, config.HMXQAPPKEY, config.HOST + config.PATH);
    reportStep(config, "setCookieFail", `Set cookie fail,x5sec:${pass}${detail}`, closeOnce);
  };
  if (!oldPass) {
    // A first pass that is stored is not reported; the watchdog closes the page.
    if (!storedPass) reportFailure("setCookie写入失败");
  } else if (storedPass === pass) {
    reportStep(config, "setCookieSuccess", `Set cookie success,x5sec:${pass}`, closeOnce);
  } else reportFailure("setCookie更新失败", `,old x5sec: ${oldPass}`);
}
