/*
 * Sends the event as the address of a hidden image, so no script has to wait for an answer.
 */
import { element } from "../../shared/markup";
import { adPixelHost, adPixelId } from "../../shared/settings/b2b";
import { secureScheme } from "../../shared/settings/url-parts";
import { randomInt } from "../../shared/values/random-ids";
import { joinQuery } from "../common/pairs";

/** Tells the advertising network that a visitor has taken, or declined, an invitation to the app. */
export function sendAdPixel(cancel: boolean, ck: string | undefined) {
  const now = new Date();
  // The visit date is one number in local time: 5 March 2024 gives 20240305. `_t` puts random
  // digits behind the milliseconds, so that repeated pixels differ in URL.
  const query = joinQuery({
    id: adPixelId,
    ev: cancel ? "CrossCancel" : "CompleteRegistration",
    v: "2.0",
    "cd[ck]": ck,
    "cd[visitTime]": now.getFullYear() * 10_000 + (now.getMonth() + 1) * 100 + now.getDate(),
    _t: `${now.getTime()}${randomInt(1, 100_000)}`,
  });
  const src = `${secureScheme}//${adPixelHost}/tr/?${query}`;
  document.body.append(element("img", { src, alt: "", style: "display:none" }));
}
