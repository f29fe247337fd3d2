import { navigate } from "../../shared/urls/safe-url";
import type { Product } from "../model/product";

const checkIntervalMs = 2000;

/** Leaves for the page that the server names: at once, or when its time has come by the server's clock. */
export function followRedirects(product: Product) {
  product.onLoad(["trade", "skipData"], ({ redirectUrl }, { dyTimeData }) => {
    if (redirectUrl) return navigate(redirectUrl);
    const { currentTime, dyStartTime, dyEndTime, dyUrl } = dyTimeData ?? {};
    if (!currentTime || !dyStartTime || !dyEndTime) return;
    const offsetMs = Number(currentTime) - Date.now();
    const timer = setInterval(() => {
      const serverTime = Date.now() + offsetMs;
      // Also false for times that can't be read: the page would reload for ever.
      const isDue = serverTime >= Number(dyStartTime) && serverTime <= Number(dyEndTime);
      if (!isDue) return;
      clearInterval(timer);
      if (dyUrl) navigate(dyUrl);
      else location.reload();
    }, checkIntervalMs);
  });
}
