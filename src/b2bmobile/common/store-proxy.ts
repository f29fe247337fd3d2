// Small records that all of the site's hosts share. A hidden frame holds them in the local storage of the static host.
import { element } from "../../shared/markup";
import { addHiddenFrame } from "../../shared/network/hidden-frame";
import { b2bStaticHost } from "../../shared/settings/b2b";

type Callback<Value = string | undefined> = (error: string | undefined, value: Value) => void;
interface Options<From> {
  /**
   * On reading, turns the stored text into what the caller gets; on writing, turns the caller's
   * value into the text to store.
   */
  filter?(value: From): unknown;
}

const frameId = "localstorage-proxy-ifr-vevezodedevav3";
const framePath = "/js/6v/biz/common/store-proxy/store-proxy2.html?iframe_delete=true";
const messagePrefix = "store-proxy";
const requestSeparator = "-_-";
const replySeparator = "T_T";
const readyCheckIntervalMs = 50;

/** By request string, which a reply repeats. */
const pendingReplies = new Map<string, Callback | undefined>();
/**
 * Tells equal requests apart: two reads of "k" become "get-_-k-_-0" and "get-_-k-_-1", so each
 * reply finds its own callback.
 */
let requestCount = 0;

/**
 * The frame's address has no protocol and takes the page's, so the origin has to be built from the
 * page's protocol too.
 */
const frameOrigin = () => `${location.protocol}//${b2bStaticHost}`;

/** Both bundles hold a copy of this file. They share one frame, through the two globals. */
function connectFrame(onReady: (frame: HTMLIFrameElement) => void) {
  // `??=` keeps a flag or queue that the other copy has already set up.
  window.__StoreProxyReady3 ??= false;
  window.__StoreProxyExec3 ??= [];
  const frame = document.querySelector<HTMLIFrameElement>(`#${frameId}`);
  if (frame && window.__StoreProxyReady3) return onReady(frame);
  // Until the frame is ready, callers only queue here. `becomeReady` runs them later with the
  // frame.
  window.__StoreProxyExec3.push(onReady);
  if (!frame) createFrame();
}

function createFrame() {
  const frame = element("iframe", {
    id: frameId,
    src: `//${b2bStaticHost}${framePath}`,
    style: "display:none;visibility:hidden",
    onload: becomeReady,
  });
  const readyCheck = setInterval(() => {
    if (frame.contentWindow && "Messenger" in frame) becomeReady();
  }, readyCheckIntervalMs);
  addHiddenFrame(frame);

  function becomeReady() {
    clearInterval(readyCheck);
    // Both `onload` and the interval can lead here. `splice(0)` empties the queue as it takes it,
    // so a second run doesn't send the same requests again.
    for (const onReady of window.__StoreProxyExec3?.splice(0) ?? []) onReady(frame);
    window.__StoreProxyReady3 = true;
  }
}

function receiveReply({ origin, data }: MessageEvent<unknown>) {
  // Messages from other windows arrive at this listener too, hence the tests of origin and prefix
  // before the text is taken apart.
  if (origin !== frameOrigin() || typeof data !== "string" || !data.startsWith(messagePrefix)) return;
  // After the prefix, "get-_-k-_-0T_TT_Tabc" splits into the id "get-_-k-_-0", an empty error and
  // the value "abc". An empty error or value reaches the callback as undefined.
  const [id = "", error, value] = data.slice(messagePrefix.length).split(replySeparator);
  pendingReplies.get(id)?.(error || undefined, value || undefined);
}

function buildRequest(parts: (string | number)[], callback: Callback | undefined) {
  const request = parts.join(requestSeparator);
  pendingReplies.set(request, callback);
  connectFrame((frame) => {
    // The browser adds the same listener only once.
    window.addEventListener("message", receiveReply);
    // With the origin given, the browser delivers the message only if the frame holds a page of
    // the static host.
    frame.contentWindow?.postMessage(messagePrefix + request, frameOrigin());
  });
}

/** There is no timeout: while the frame hasn't loaded, requests wait. */
export const storeProxy2 = {
  get(
    key: string,
    ...rest: [Callback<unknown>] | [Options<string | undefined> | undefined, Callback<unknown>]
  ) {
    const [options, callback] = rest.length === 1 ? [undefined, rest[0]] : rest;
    const filter = options?.filter;
    // The filter is skipped after an error, but does run with undefined when the reply has no
    // value.
    buildRequest(["get", key, requestCount++], (error, value) =>
      callback(error, filter && !error ? filter(value) : value),
    );
  },

  set<Value>(key: string, value: Value, options?: Options<Value> | Callback, callback?: Callback) {
    const isCallback = typeof options === "function";
    const text = !isCallback && options?.filter ? options.filter(value) : value;
    // Checked after the filter, so an object can be stored if the filter makes text of it. The
    // throw comes before anything is queued or sent.
    if (typeof text !== "string") throw new Error('value must be String in "storeProxy2.set"!');
    buildRequest(["set", key, text], isCallback ? options : callback);
  },

  remove(key: string, callback?: Callback) {
    buildRequest(["remove", key, requestCount++], callback);
  },
};
