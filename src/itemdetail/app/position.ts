import { file as bridge } from "built:breezel-older";
import { callBridge } from "../../shared/apps/call-bridge";
import { assetsHost } from "../../shared/settings/cdn";
import { getScript, track, userAgentHas } from "../kit";

const browserTimeoutMs = 3000;

/** The visitor's position, or null. A browser that responds after the timeout causes a second call. */
export function findPosition(callback: (position: unknown) => void) {
  track("app.getGeoLocation");
  const giveUp = () => callback(null);
  // "Acuracy" is how the container spells it.
  const askApp = () =>
    callBridge("BZQLocation", "getLocation", { enableHighAcuracy: true, address: false }, callback, giveUp);

  if (/breezel/i.test(navigator.userAgent)) {
    if (userAgentHas("OrvqApp(DZVQ")) getScript(`//${assetsHost}/${bridge}`, askApp, giveUp);
    else askApp();
  } else if (navigator.geolocation) {
    const timer = setTimeout(giveUp, browserTimeoutMs);
    const finish = (position: unknown) => {
      clearTimeout(timer);
      callback(position);
    };
    navigator.geolocation.getCurrentPosition(finish, () => finish(null));
  } else giveUp();
}
