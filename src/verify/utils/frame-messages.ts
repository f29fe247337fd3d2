import { attempt } from "../../shared/guarded";
import { isInFrame } from "../page/environment";
import { parseWebUrl } from "../page-url";

/** The referrer names the parent only until the frame goes on to another check, so the browser is asked first. */
const parentOrigin = () =>
  (parseWebUrl(location.ancestorOrigins?.[0] ?? "") ?? parseWebUrl(document.referrer))?.origin;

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
