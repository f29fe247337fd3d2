type Answered = (answer: any) => void;

const ignore = () => {};

/** A call to the app that shows the page. Where there is none, `failed` hears so at once. */
export function callBridge(
  plugin: string,
  method: string,
  params: object | string,
  received: Answered = ignore,
  failed: Answered = ignore,
) {
  const bridge = window.Breezel;
  if (!bridge?.isAvailable) failed({ msg: "浏览器不支持 breezel", ret: ["HY_NOT_SUPPORT_DEVICE"] });
  // The failure also arrives as a rejection, which nobody waits for.
  else bridge.call(plugin, method, params, received, failed)?.catch?.(ignore);
}
