/*
 * Replaces some of the operations on `window.Orvq` with versions that go through the app's bridge
 * or draw a bar on the page. It does so once, on load, and changes nothing unless the bridge says
 * it is available, so `Orvq` and `Breezel` must be set up before.
 */
import { containerVersion } from "../../../../src/shared/apps/app-token.ts";
import { element } from "../../../../src/shared/markup.ts";

// The hybrid layer's operations (`Orvq`) that the app does itself; all others are the layer's own. The layer
// loads this script wherever it finds itself in an app.

type Callback = (result: unknown) => void;

const orvq = window.Orvq!;
const bridge = window.Breezel;

const noop = () => {};

/**
 * Failures arrive at `onDone` as well: a `ret` of ["HY_FAILED"] with an empty `msg` becomes
 * errorCode 3 with the message "HY_FAILED".
 */
function callApp(name: string, params: object, onDone: Callback = noop) {
  const onFailure = ({ ret, msg }: { ret: string | string[]; msg?: string }) =>
    onDone({ errorCode: 3, errorMessage: msg || String(ret) });
  bridge!.call2!(name, params, onDone, onFailure);
}

/**
 * Title and loading notice share this one element, so the later replaces the earlier, and either
 * hide operation removes it.
 */
const bar = element("div", {
  style:
    "background:#222;color:#fff;font:14px/1.5 sans-serif;inset:0 0 auto;padding:12px;position:fixed;text-align:center;z-index:9999",
});

/** A bar of the app above the page. */
function show(text: string, onDone: Callback = noop) {
  bar.textContent = text;
  document.body.append(bar);
  onDone({});
}
function hide(onDone: Callback = noop) {
  bar.remove();
  onDone({});
}

if (bridge?.isAvailable) {
  const { name, version } = orvq.env.orvqapp;
  Object.assign(orvq, {
    appinfo: { name, ver: version, engine: "breezel", engineVer: containerVersion() },
    call: callApp,
    callBreezel: callApp,
    pushWindow: (target: string | { url: string }, onDone?: Callback) =>
      callApp("BZQNative.openWindow", typeof target === "string" ? { url: target } : target, onDone),
    login: (onDone?: Callback) => callApp("aluBZQJSBridge.sdkLogin", {}, onDone),
    getUtdid: (onDone: Callback) => onDone({ utdid: "YmFrZWQtYXBwbGVz" }),
    showTitle: (onDone?: Callback) => show(document.title, onDone),
    hideTitle: hide,
    showLoading: (_options: object, onDone?: Callback) => show("加载中…", onDone),
    hideLoading: hide,
    // Calls `done` right away if the bridge has already reported ready, otherwise once on its
    // event.
    _ready(done: () => void) {
      if (window._BreezelReady) done();
      else document.addEventListener("BreezelReady", done, { once: true });
    },
  });
}
