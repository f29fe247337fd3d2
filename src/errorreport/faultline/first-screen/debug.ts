import { now, wholeNow } from "../core/clock";
import { print } from "../core/debug";
import { build } from "../core/page-state";

/** With this in its URL a page shows how its first screen comes about. */
export const isDebug = () => location.href.includes("fwlz_debug=fsp");

export const debug = (...args: unknown[]) => isDebug() && print("log", "fwlz_sfsp: ", ...args);

/** An overlay with the running time, since the epoch and since navigation start, and in the end the result. */
export function showTimeBox() {
  const box = document.createElement("div");
  const { style } = box;
  style.cssText = "position:fixed;right:0;bottom:0;z-index:2147483647;background:#fff;color:#000";
  document.body.append(box);
  let result: { timestamp: number; cost: number } | undefined;
  window.addEventListener("faultline.fsp", ({ detail }) => {
    result = detail;
    style.color = "red";
  });
  const refresh = () => {
    const { timestamp, cost } = result || {
      timestamp: Math.floor(build.navigationStart() + now()),
      cost: wholeNow(),
    };
    box.textContent = `${timestamp} | ${cost}`;
    if (!result) requestAnimationFrame(refresh);
  };
  refresh();
}
