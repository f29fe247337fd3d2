import type { BreezelBridge } from "../../platform/hosts/breezel";

const ignore = () => {};

/**
 * Puts `Breezel` on the page, and `lib.breezel` where the group's app shows it. A plain browser gets one that
 * says so and fails every call. A bridge that is there already stays.
 */
export function installBreezel() {
  if (!Object.keys(window.Breezel ?? {}).length) window.Breezel = createBridge();
  if (!window.Breezel!.isAvailable) return;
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
    call(plugin, method, params, success, failure = ignore, timeout) {
      const answer = new Promise((resolve, reject) => {
        if (!channel) return reject({ msg: "浏览器不支持 breezel", ret: ["HY_NOT_SUPPORT_DEVICE"] });
        if (timeout) setTimeout(reject, timeout, { msg: "no answer in time", ret: ["HY_TIMEOUT"] });
        const text = typeof params === "string" ? params : JSON.stringify(params ?? {});
        channel.send(plugin, method, text, (isSuccess, answer) => (isSuccess ? resolve : reject)(answer));
      });
      answer.then(success, failure);
      return answer;
    },
    call2(name, params, success, failure) {
      const plugin = name.split(".", 1)[0]!;
      bridge.call(plugin, name.slice(plugin.length + 1), params, success, failure);
    },
  };
  return bridge;
}
