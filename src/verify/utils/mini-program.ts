import { pageQuery } from "../../shared/urls/query";
import { environment } from "../page/environment";
import { canMessageMiniProgram, messagingObject } from "../page/mini-program-host";

export const passHeader = "snrq-x5sec";

/** Its object may have come after the page, which then looks as in a browser. */
export const hasMiniProgramHost = () =>
  canMessageMiniProgram() && (environment().isMiniprogram || !!pageQuery().platform);

/** A mini-program has no cookies in common with its web view, so it is handed the pass itself. */
export function returnToMiniProgram(transport?: XMLHttpRequest) {
  const messaging = messagingObject();
  const cookie = transport?.getResponseHeader(passHeader);
  if (typeof messaging.postMessage === "function") {
    messaging.postMessage({ data: cookie ? passOf(cookie) : { success: false } });
  }
  if (typeof messaging.navigateBack === "function") messaging.navigateBack();
}

function passOf(cookie: string) {
  const parts = cookie.split(";");
  const valueOfPart = (name: string) => parts.find((part) => part.includes(name))?.split("=")[1];
  const expires = valueOfPart("Expires");
  return { success: true, token: valueOfPart("x5sec"), expire: expires && Date.parse(expires) };
}
