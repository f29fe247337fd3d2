import { attempt } from "../../../shared/guarded";
import { sendImage } from "../../../shared/network/beacon";
import { encodeText } from "../../../shared/values/text-encoding";
import type { Settings } from "./settings";

/** `lostUrls` are the beacons that the window's last page says it could not finish. */
export function createTransport(settings: Settings, lostUrls: string[]) {
  const inFlight = new Set<string>();
  const lost = new Set(lostUrls);

  function request(url: string) {
    inFlight.add(url);
    sendImage(url, () => inFlight.delete(url));
  }

  return {
    inFlightUrls: () => [...inFlight],

    send(query: string) {
      request(`${settings.base_url}?${query}`);
      // A sandboxed frame may not read cookies.
      if (/\bcna=/.test(attempt(() => document.cookie) ?? "")) return;
      request(`${settings.acookie_base_url}?url=${encodeText(`${settings.acookie_callback_url}?${query}`)}`);
    },

    /** Any site can write the list, so only what is addressed to a configured collector is requested. */
    resendLost() {
      const endpoints = [settings.base_url, settings.acookie_base_url];
      for (const url of lost) {
        if (!endpoints.some((endpoint) => url.startsWith(`${endpoint}?`))) continue;
        lost.delete(url);
        request(url);
      }
    },
  };
}
