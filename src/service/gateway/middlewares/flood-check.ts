import { isSafeUrl, navigate } from "../../../shared/urls/safe-url";
import { asRecord } from "../../../shared/values/objects";
import { hasCode } from "../results";
import { retryWith } from "../transmit";
import type { ClientStep } from "../types";

/** Redirects to the gateway's check page when it takes the visitor for part of a flood. */
export const floodCheck: ClientStep = function (next) {
  const { options, client } = this;
  const responded = next();
  if (options.H5Request !== true || (client.config.AntiFlood !== true && options.AntiFlood !== true)) return;
  return responded.then(() => {
    const response = options.retJson!;
    const { url } = asRecord(response.data);
    if (!hasCode(response, /FAIL_SYS_USER_VALIDATE/) || !url || !isSafeUrl(url)) return;
    return retryWith(this, async () => {
      const referer = options.AntiFloodReferer;
      // The check page reads the referer unencoded, up to the end of its URL.
      navigate(referer ? url.replace(/(http_referer=).+/, (_, key: string) => key + referer) : url);
      return undefined;
    });
  });
};
