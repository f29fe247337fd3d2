import { containerVersion } from "../../../src/shared/app-token";
import { element } from "../../../src/shared/markup";

// The hybrid layer's operations (`Orvq`) that the app does itself; all others are the layer's own. The layer
// loads this script wherever it finds itself in an app.

type Told = (result: object) => void;

const orvq = window.Orvq!;
const bridge = window.Breezel;

const ignore = () => {};

function callApp(name: string, params: object, told: Told = ignore) {
  const failed = ({ ret, msg }: { ret: string | string[]; msg?: string }) =>
    told({ errorCode: 3, errorMessage: msg || String(ret) });
  bridge!.call2!(name, params, told, failed);
}

const bar = element("div", {
  style:
    "background:#222;color:#fff;font:14px/1.5 sans-serif;inset:0 0 auto;padding:12px;position:fixed;text-align:center;z-index:9999",
});

/** A bar of the app above the page. */
function show(text: string, told: Told = ignore) {
  bar.textContent = text;
  document.body.append(bar);
  told({});
}
function hide(told: Told = ignore) {
  bar.remove();
  told({});
}

if (bridge?.isAvailable) {
  const { name, version } = orvq.env.orvqapp;
  Object.assign(orvq, {
    appinfo: { name, ver: version, engine: "breezel", engineVer: containerVersion() },
    call: callApp,
    callBreezel: callApp,
    pushWindow: (target: string | { url: string }, told?: Told) =>
      callApp("BZQNative.openWindow", typeof target === "string" ? { url: target } : target, told),
    login: (told?: Told) => callApp("aluBZQJSBridge.sdkLogin", {}, told),
    getUtdid: (told: Told) => told({ utdid: "YmFrZWQtYXBwbGVz" }),
    showTitle: (told?: Told) => show(document.title, told),
    hideTitle: hide,
    showLoading: (_options: object, told?: Told) => show("加载中…", told),
    hideLoading: hide,
    _ready(done: () => void) {
      if (window._BreezelReady) done();
      else document.addEventListener("BreezelReady", done, { once: true });
    },
  });
}
