import { withTimeout } from "../async/with-timeout";

const ignore = () => {};

/** Calls the app that shows the page. Where there is none, `onFailure` is called at once. */
export function callBridge(
  plugin: string,
  method: string,
  params?: object | string,
  onSuccess: (response: unknown) => void = ignore,
  onFailure: (failure: unknown) => void = ignore,
) {
  const bridge = window.Breezel;
  if (!bridge?.isAvailable) onFailure({ msg: "浏览器不支持 breezel", ret: ["HY_NOT_SUPPORT_DEVICE"] });
  // The failure also arrives as a rejection, which nobody waits for.
  else bridge.call(plugin, method, params, onSuccess, onFailure)?.catch?.(ignore);
}

/** Asks the app for what the page can do without; undefined where the app fails, takes too long or isn't there. */
export function askBridge(plugin: string, method: string, timeoutMs: number) {
  const response = new Promise((resolve) =>
    callBridge(plugin, method, {}, resolve, () => resolve(undefined)),
  );
  return withTimeout(response, timeoutMs, () => undefined);
}
