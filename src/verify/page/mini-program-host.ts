import { pageQuery } from "../../shared/urls/query";
import { asRecord, hasOwn } from "../../shared/values/objects";

/** The hosts' globals, and the member of each that takes a web view's messages; "" for the object itself. */
const messagingMembers: Record<string, string> = {
  wx: "miniProgram",
  tt: "miniProgram",
  my: "",
  chmq: "",
  ks: "",
  swan: "webView",
};

/** What takes the messages of a mini-program's web view; empty where there is no such host. */
export function messagingObject() {
  const platform = pageQuery().platform || "wx";
  if (!hasOwn(messagingMembers, platform)) return {};
  const host = asRecord(asRecord(window)[platform]);
  const member = messagingMembers[platform];
  return member ? asRecord(host[member]) : host;
}

export const canMessageMiniProgram = () => typeof messagingObject().postMessage === "function";
