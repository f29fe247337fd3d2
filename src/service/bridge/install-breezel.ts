import type { BreezelBridge } from "../../platform/hosts/breezel";

const ignore = () => {};

/** Some pages start with an empty object under this name. */
export const hasBridge = () => Object.keys(window.Breezel ?? {}).length > 0;

/**
 * Puts `Breezel` on the page, and `lib.breezel` too inside the group's apps. A plain browser gets a bridge that
 * fails every call. One that is there already stays.
 */
export function installBreezel() {
  if (!hasBridge()) window.Breezel = createBridge();
  if (!window.Breezel?.isAvailable) return;
  window.lib ??= {};
  window.lib.breezel ??= window.Breezel;
  if (window._BreezelReady) return;
  window._BreezelReady = true;
  document.dispatchEvent(new Event("BreezelReady"));
}

function createBridge(): BreezelBridge {
  const channel = window.__breezel__;
  const bridge: BreezelBridge = {
    isAvailable: !!channel,
    call(plugin, method, params, onSuccess, onFailure = ignore, timeoutMs) {
      const outcome = new Promise((resolve, reject) => {
        if (!channel) return reject({ msg: "浏览器不支持 breezel", ret: ["HY_NOT_SUPPORT_DEVICE"] });
        if (timeoutMs) setTimeout(reject, timeoutMs, { msg: "timed out", ret: ["HY_TIMEOUT"] });
        const json = typeof params === "string" ? params : JSON.stringify(params ?? {});
        channel.send(plugin, method, json, (isSuccess, response) => (isSuccess ? resolve : reject)(response));
      });
      outcome.then(onSuccess, onFailure);
      return outcome;
    },
    call2(name, params, onSuccess, onFailure) {
      const [plugin = "", ...method] = name.split(".");
      bridge.call(plugin, method.join("."), params, onSuccess, onFailure);
    },
  };
  return bridge;
}
