// `CPS.trace`: tells the affiliate programme of a visit that one of its partners has brought.

import { attempt } from "../../shared/guarded";
import { sendImage } from "../../shared/network/beacon";
import { cleanField } from "../../shared/reporting/credential-removal";
import { affiliateTraceHosts } from "../../shared/settings/analytics";
import { dailyAssetsHost } from "../../shared/settings/cdn";
import { globalMallDomain, mallDomain, marketplaceDomain } from "../../shared/settings/sites";
import { secureScheme } from "../../shared/settings/url-parts";
import { decodeSafely } from "../../shared/urls/query";
import { asRecord, type UnknownRecord } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";

/**
 * Has to run at the top level: `currentScript` is null in callbacks that come later.
 */
const isDevelopment = !!document.currentScript?.getAttribute("src")?.includes(`//${dailyAssetsHost}/`);
/** Read now, since pages rewrite their URL. */
const tkext = decodeSafely(/^.*[?&]tkext=([^&=]*)/.exec(location.search)?.[1] ?? "");

/**
 * The leading dot means that a bare domain without a subdomain doesn't match.
 */
const isOn = (domain: string) => location.hostname.includes(`.${domain}`);

function sendTrace(params: UnknownRecord) {
  // Reading cookies can throw where the browser denies access; the visit then counts as unmarked
  // unless the URL had a `tkext`.
  const isMarked = !!tkext || attempt(() => /(^| )tk_trace=/.test(document.cookie));
  // On these two sites only marked visits are reported. On others an unmarked one is sent too, to
  // the marketplace host.
  if (!isMarked && (isOn(marketplaceDomain) || isOn(mallDomain))) return;
  // The `tkext` of the URL is spread last, so it replaces one that the caller passes.
  const pairs = Object.entries({ ...params, ...(tkext && { tkext }) }).map(
    ([name, value]) => `${name}=${encodeText(cleanField(name, String(value)))}`,
  );
  const site = isOn(mallDomain) ? "mall" : isMarked && isOn(globalMallDomain) ? "globalMall" : "marketplace";
  const host = (isDevelopment ? "pre-" : "") + affiliateTraceHosts[site];
  sendImage(`${secureScheme}//${host}/cpstrace.php?${["ver=003", ...pairs].join("&")}`);
}

/**
 * A failure ends up in the console and never reaches the calling page.
 */
const trace = (params: unknown) => attempt(() => sendTrace(asRecord(params)), console.error);

// Extends an existing `CPS` object in place, so its other members and references to it remain
// valid.
window.CPS = Object.assign(window.CPS ?? {}, { trace });
