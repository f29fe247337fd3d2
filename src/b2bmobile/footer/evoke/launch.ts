import { delay } from "../../../shared/async/with-timeout";
import { whenLeft } from "../../../shared/departure";
import { joinPairs } from "../../../shared/urls/query";
import { navigate } from "../../../shared/urls/safe-url";
import { appStoreUrl, buildMarketLinks } from "../../app-links/stores";
import { footerLogKey, recordIfLoaded } from "../../common/log";
import { pageIdOr } from "../../common/page";
import { siteRequest } from "../../common/site-request";
import { type FooterPage, uaSummary } from "../context";
import { recordFooterDevice } from "../records";

interface StoreVisit {
  dynamicLink: string;
  clickId: string;
  scene: string;
  deepLink: string;
}

/** Where a visitor without the app goes: the first of these that is given. */
interface Fallbacks {
  goToWebPage?(): void;
  store?: StoreVisit;
}

const stepTimeoutMs = 1000;
const vendorStoreTimeoutMs = 2000;

/** The window has lost the focus: an app or a store has taken the screen. All attempts share it. */
let isHidden = false;

/** Opens a link, if there is one, and says whether something has taken over. */
async function tryLink(
  page: FooterPage,
  link: string,
  startAction: string,
  successAction: string,
  timeoutMs = stepTimeoutMs,
) {
  if (link) {
    recordFooterDevice(page, "msiteCross", startAction, link);
    navigate(link);
  }
  let hasLeft = false;
  const stopWatching = whenLeft(() => {
    hasLeft = true;
  });
  await delay(timeoutMs);
  stopWatching();
  // Whoever has come back from there must not be sent away again.
  const hasTakenOver = isHidden || hasLeft;
  if (hasTakenOver) recordFooterDevice(page, "msiteCross", successAction, link);
  return hasTakenOver;
}

function marketLinks(page: FooterPage, visit: StoreVisit) {
  const campaign = uaSummary();
  const pairs = { module: "msiteCross", action: "phoneType", extra: campaign, pageid: window.ruverov_pageid };
  recordIfLoaded(footerLogKey, joinPairs(pairs));
  return buildMarketLinks({ ...visit, campaign, cna: page.cna, pageId: pageIdOr(page.loadId) });
}

async function goToStore(page: FooterPage, visit: StoreVisit) {
  // Lets the app find the click after its installation. The request token stays on the site's own hosts.
  siteRequest.get(visit.dynamicLink, { ctoken: false, keepalive: true }).catch(() => {});
  const tryNext = tryLink.bind(undefined, page);
  if (!page.isAndroid) {
    await tryNext(appStoreUrl, "gotoMarket-appStoreStart", "gotoMarket-appStoreSuccess");
    return;
  }
  const { googleLink, vendorLink, appLink } = marketLinks(page, visit);
  if (await tryNext(googleLink, "gotoMarket-googleSchemaStart", "gotoMarket-googleSchemaSuccess")) return;
  if (await tryNext(vendorLink, "gotoMarket-schemaStart", "gotoMarket-schemaSuccess", vendorStoreTimeoutMs))
    return;
  if (String(window.abTest_countryId).toLowerCase() === "cn") return;
  await tryNext(appLink, "gotoMarket-applink", "gotoMarket-applinkSuccess");
}

export async function launch(page: FooterPage, link: string, { goToWebPage, store }: Fallbacks) {
  const onBlur = () => {
    isHidden = true;
  };
  const stopWatching = () => window.removeEventListener("blur", onBlur);
  const onFocus = () => {
    isHidden = false;
    stopWatching();
  };
  window.addEventListener("blur", onBlur);
  window.addEventListener("focus", onFocus, { once: true });

  const hasOpened = await tryLink(page, link, "wakeupStart", "wakeupSuccess");
  if (!hasOpened && goToWebPage) goToWebPage();
  else if (!hasOpened && store) await goToStore(page, store);
  stopWatching();
}
