import { asRecord, hasOwn } from "../../shared/values/objects";
import { environment, miniProgramPlatform } from "../page/environment";

export const passHeader = "snrq-x5sec";

/** The hosts' globals, and the member of each that takes a web view's messages; "" for the object itself. */
const messagingMembers: Record<string, string> = {
  wx: "miniProgram",
  tt: "miniProgram",
  my: "",
  chmq: "",
  ks: "",
  swan: "webView",
};

function messagingObject() {
  const platform = miniProgramPlatform() || "wx";
  if (!hasOwn(messagingMembers, platform)) return {};
  const host = asRecord(asRecord(window)[platform]);
  const member = messagingMembers[platform];
  return member ? asRecord(host[member]) : host;
}

/** A protected page can have a "platform" of its own in its query. Its visitor is in a browser all the same. */
export const hasMiniProgramHost = () =>
  environment().isMiniprogram && typeof messagingObject().postMessage === "function";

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
