import { navigationStart, now } from "../page-state";
import { say } from "../quietly";

/** With this in its address a page shows how its first screen comes about. */
export const isDebug = location.href.includes("fwlz_debug=fsp");

export const debug = (...texts: unknown[]) => isDebug && say("log", "fwlz_sfsp: ", ...texts);

interface Moment {
  /** In epoch milliseconds. */
  timestamp: number;
  /** Since navigation start. */
  cost: number;
}

/** Shows the running time over the page, and in the end the moment that it is given. */
export function showTimeBox() {
  const box = document.createElement("div");
  box.style.cssText = "position:fixed;right:0;bottom:0;z-index:2147483647;background:#fff;color:#000";
  document.body.append(box);
  const show = ({ timestamp, cost }: Moment) => {
    box.textContent = `${Math.round(timestamp)} | ${Math.round(cost)}`;
  };
  const refresh = () => {
    show({ timestamp: navigationStart() + now(), cost: now() });
    frame = requestAnimationFrame(refresh);
  };
  let frame = requestAnimationFrame(refresh);
  return (result: Moment) => {
    cancelAnimationFrame(frame);
    show(result);
    box.style.color = "red";
  };
}
