// Records about the analytics themselves: whether they work, and what disturbs them.

import { whenLoaded } from "../../shared/async/page-ready";
import { withoutSecrets } from "../../shared/reporting/credential-removal";
import { readMember, readText } from "../../shared/reporting/error-events";
import { adTrackingDomain, resourceTimingSiteHost } from "../../shared/settings/site-analytics";
import { asRecord } from "../../shared/values/objects";
import type { Config } from "./config";
import { callSdk, yesOrNo } from "./queue";
import { clientFlags } from "./visitor";

/** Blockers need a moment to hide what they have found. */
const adBlockDelayMs = 1000;
/**
 * One of these in an error's stack is enough to count it.
 */
const apmStackMarks = ["/es5/kelvapm.iife.js", "_successHandler"];

/** A page that also has the marketplace's page logger is counted twice. */
const hasMarketplaceBeacon = () => !!document.getElementById("vndq-beacon-statora");

export function recordResourceTimings() {
  if (!location.href.includes(resourceTimingSiteHost)) return;
  // Takes the list once, after loading; resources fetched later are not recorded.
  whenLoaded(() => {
    for (const entry of performance.getEntriesByType("resource")) {
      // An entry's values are getters on its prototype, so `toJSON` is needed to get an object
      // that holds them itself.
      callSdk("record", "kelvapm.res", "OTHER", entry.toJSON());
    }
  });
}

export function watchApmErrors() {
  window.addEventListener("error", (event) => {
    const stack = readText(event.error, "stack");
    if (!apmStackMarks.some((mark) => stack.includes(mark))) return;
    // The error's own name comes first; the event's is used if that is missing or empty.
    const name = readMember(event.error, "name") || asRecord(event).name;
    callSdk("record", "kelvapm.error", "OTHER", {
      stack,
      catch: "N",
      name,
      msg: event.message || readMember(event.error, "message"),
    });
  });
}

export function sendSelfCheck({ disable_baidu }: Config) {
  const hasBeacon = hasMarketplaceBeacon();
  window.vantri?.track?.("stlq_self_check", {
    stlq_page_name: document.title,
    stlq_page_url: location.href,
    hit_vndq_beacon: yesOrNo(hasBeacon),
  });
  // Stops only the records to `_hmt`; the one to `vantri` has already gone.
  if (disable_baidu) return;
  // The values are joined without separators in the object's own order, so reordering the flags
  // changes what the text means.
  const flags = Object.values(clientFlags()).join("");
  window._hmt?.push(["_trackEvent", "stlq_self_check", "小于等于ie8_命中爬虫", flags]);
  if (hasBeacon)
    window._hmt?.push([
      "_trackEvent",
      "vndq-beacon-statora",
      "命中弹内statora",
      withoutSecrets(location.href),
    ]);
}

export function checkForAdBlocker() {
  whenLoaded(() => setTimeout(countHiddenAds, adBlockDelayMs));
}

function countHiddenAds() {
  // The dot put before both sides admits the domain and its subdomains but no longer name with the
  // same ending: for "ads.example", "x.ads.example" counts and "myads.example" doesn't.
  const ads = Array.from(document.links).filter(({ hostname }) =>
    `.${hostname}`.endsWith(`.${adTrackingDomain}`),
  );
  // A link without width and height counts as blocked. Five ad links with two collapsed send 5 and
  // 2.
  window.vantri?.track?.("ad_block_check", {
    ad_dom_list: ads.length,
    ad_block_dom_count: ads.filter((ad) => ad.offsetWidth + ad.offsetHeight === 0).length,
    hit_vndq_beacon: yesOrNo(hasMarketplaceBeacon()),
  });
}
