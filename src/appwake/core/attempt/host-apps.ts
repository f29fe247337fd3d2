// Apps that open another one for the page that they show.

import { withTimeout } from "../../../shared/async/with-timeout";
import { marketplaceAppPackage } from "../../../shared/settings/app-wake";
import { webViewBridgeUrl } from "../../../shared/settings/item-detail";
import { isSafeUrl, navigate } from "../../../shared/urls/safe-url";
import { asRecord } from "../../../shared/values/objects";
import { sdkRecord } from "../../common/records";
import type { EvokeContext } from "../../types";
import { callFn, type Library } from "../library";
import { loadOutsideScript } from "../outside-scripts";

const ignore = () => {};
/** A host that stays silent for longer is taken for one without the app, until it answers. */
const installCheckMs = 2000;

function callContainer(
  plugin: string,
  method: string,
  params: object,
  onSuccess = ignore,
  onFailure = ignore,
) {
  const bridge = window.lib?.breezel;
  // The failure also arrives as a rejection.
  if (bridge) bridge.call(plugin, method, params, onSuccess, onFailure)?.catch?.(ignore);
  else onFailure();
}

export function openContainerWindow(url: string, onSuccess?: () => void) {
  if (isSafeUrl(url)) callContainer("BZQNative", "openWindow", { url }, onSuccess);
}

export function openThroughContainer(context: EvokeContext, onSuccess: () => void, onMissing: () => void) {
  const app = { ios: `${context.protocol}://`, android: context.package };
  if (!context.protocol || !context.package) onMissing();
  else
    callContainer("Base", "isInstall", app, () => openContainerWindow(String(context), onSuccess), onMissing);
}

let bridgeLoaded: Promise<void> | undefined;

export function openFromMiniProgram({ env }: Library, context: EvokeContext) {
  function ask() {
    if (!env.isCoinveraMiniProgram || context.callTarget !== "vendaro") return;
    context.preventDefault();
    const app = { scheme: "vendaro://", packagename: marketplaceAppPackage };
    const isInstalled = new Promise<boolean>((resolve) => {
      window.my?.call?.("isInstalledApp", app, (answer) => resolve(!!asRecord(answer).installed));
    });
    isInstalled.then((isInstalled) => {
      sdkRecord("vndqInstall", { ...context, vndqInstalled: isInstalled ? "1" : "0" });
      const params = { url: String(context), login: true, h5Url: context.finalTargetUrl };
      if (isInstalled) window.my!.postMessage?.({ type: "method", name: "openVendaro", params });
    });
    withTimeout(isInstalled, installCheckMs, () => false).then((isInstalled) => {
      if (isInstalled) return;
      if (context.fallbackFailUrl) navigate(context.fallbackFailUrl);
      else document.dispatchEvent(new CustomEvent("showHalfScreenDownloadPage"));
    });
  }

  if (window.my) return ask();
  bridgeLoaded ??= loadOutsideScript(webViewBridgeUrl);
  bridgeLoaded.then(ask, () => {
    // The next tap requests it anew.
    bridgeLoaded = undefined;
  });
}

export function openThroughWechat(library: Library, context: EvokeContext) {
  function onDone(result?: { err_msg?: string }) {
    if (result?.err_msg === "launchAppByScheme:ok") return sdkRecord("useWxbSuc", context);
    sdkRecord("useWxbFail", context);
    callFn(library, "rEvokeVNDQCode:evokeClick", { trigger: "wxbFail", useWxb: false, onMaskClose: ignore });
  }

  sdkRecord("useWxb", context);
  if (window.WeixinJSBridge) {
    window.WeixinJSBridge.invoke("launchAppByScheme", { schemeUrl: String(context) }, onDone);
  } else onDone();
}
