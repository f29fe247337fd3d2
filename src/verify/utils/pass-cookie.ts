import { readCookie } from "../../shared/cookies";
import { errorJson } from "../log-beacon";
import type { PageConfig } from "../page/config";
import { log, logCodes } from "./log";
import { hasMiniProgramHost, passHeader } from "./mini-program";
import { close } from "./return";
import { reportStep } from "./step-reports";

const watchdogMs = 5000;

/** What every captcha does when it is over. */
export function handlePass(transport: XMLHttpRequest | undefined, config: PageConfig) {
  if (!transport || hasMiniProgramHost()) return close(transport);
  const closeOnce = startWatchdog(transport);
  try {
    storePass(transport, config, closeOnce);
  } catch (error) {
    log(`setCookie校验失败：${errorJson(error)}`);
    closeOnce();
  }
}

/** For host pages. Throws when the response has no pass; the watchdog then closes the page. */
export const checkCookie = (transport: XMLHttpRequest, config: PageConfig) =>
  storePass(transport, config, startWatchdog(transport));

/** Closes the page after a while. Returns a function that does so earlier. */
function startWatchdog(transport: XMLHttpRequest) {
  // A second return would find the return URL used up, and lead to the home page.
  let isClosed = false;
  const closeOnce = () => {
    if (!isClosed) close(transport);
    isClosed = true;
  };
  setTimeout(closeOnce, watchdogMs);
  return closeOnce;
}

/** Tells one pass from another. The whole would open the door to whoever reads the log. */
const endOf = (pass: string) => pass.slice(-8);

/** Sees to it that the browser holds the pass that a response carries, and reports how that went. */
function storePass(transport: XMLHttpRequest, config: PageConfig, onReported: () => void) {
  const line = transport.getResponseHeader(passHeader) ?? "";
  const pass = /x5sec=([^;]+)/.exec(line)?.[1];
  if (!pass) throw new Error(`no x5sec in ${passHeader}`);
  const oldPass = readCookie("x5sec");
  if (oldPass !== pass) document.cookie = line;
  const storedPass = readCookie("x5sec");

  const ending = endOf(pass);
  const reportFailure = (message: string, detail = "") => {
    log(message, logCodes.passCookie, config.HMXQTOKENSTR, config.HMXQAPPKEY, config.HOST + config.PATH);
    reportStep(config, "setCookieFail", `Set cookie fail,x5sec:${ending}${detail}`, onReported);
  };
  if (!oldPass) {
    // A first pass that is stored is not reported; the watchdog closes the page.
    if (!storedPass) reportFailure("setCookie写入失败");
  } else if (storedPass === pass) {
    reportStep(config, "setCookieSuccess", `Set cookie success,x5sec:${ending}`, onReported);
  } else reportFailure("setCookie更新失败", `,old x5sec: ${endOf(oldPass)}`);
}
