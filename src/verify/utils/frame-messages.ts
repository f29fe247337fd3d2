import { attempt } from "../../shared/guarded";
import { sessionStore } from "../../shared/storage";
import { isInFrame } from "../page/environment";
import { parseWebUrl } from "../page-url";

const parentOriginKey = "x5parentOrigin";

const originOf = (url?: string) => parseWebUrl(url ?? "")?.origin;

/** The parent's origin where the browser tells it. Firefox does so only for a parent of our own origin. */
const disclosedOrigin = () => originOf(location.ancestorOrigins?.[0] ?? attempt(() => parent.location.href));

/** The referrer names the parent only until the frame goes on to another check. */
export function rememberParentOrigin() {
  const origin = originOf(document.referrer);
  if (origin && origin !== location.origin && !disclosedOrigin()) sessionStore.set(parentOriginKey, origin);
}

const parentOrigin = () =>
  disclosedOrigin() ?? sessionStore.get(parentOriginKey) ?? originOf(document.referrer);

/** False when the message could not be posted. A parent whose origin is unknown gets none. */
export function postToParent(type: "child" | "msg:changeHeight", content: string | number) {
  const origin = isInFrame() && parentOrigin();
  if (!origin) return false;
  return !!attempt(() => {
    parent.postMessage(JSON.stringify({ type, content }), origin);
    return true;
  });
}

/** Keeps the parent informed of the height of a pure form's content. */
export function pureRender(id: string) {
  const content = document.getElementById(id);
  if (!content) return;
  let lastHeight = 0;
  const postHeight = () => {
    const height = content.offsetHeight;
    if (height <= 0 || height === lastHeight) return;
    lastHeight = height;
    postToParent("msg:changeHeight", height);
  };
  postHeight();
  new MutationObserver(postHeight).observe(content, { childList: true, subtree: true });
}

/** Tells the parent that the check was passed: the gateway client's overlay, and older pages' messenger. */
export function announcePass() {
  postToParent("child", JSON.stringify({ smToken: "token", queryToken: "sm", sm: "sm" }));
  const onMissing = () => console.log("not messenger");
  if (!window.velmor) return onMissing();
  const send = (messenger: Messenger) => {
    messenger.initListener({ currentWin: window, originWin: parent, msgTransfer: "fromParent" });
    messenger.send({ type: "msg:validateSuccess@wardelo", content: "smToken=xxxx" });
  };
  attempt(
    () => window.velmor?.use("m/messenger", (module) => attempt(() => send(module), onMissing)),
    onMissing,
  );
}

interface Messenger {
  initListener(options: { currentWin: Window; originWin: Window; msgTransfer: string }): void;
  send(message: { type: string; content: string }): void;
}

declare global {
  interface Window {
    /** The module loader of some host pages. */
    velmor?: { use(id: "m/messenger", callback: (messenger: Messenger) => void): void };
  }
}
