/*
 * Runs the start-up of a site's analytics once for each page. The configuration decides which
 * outside services load, while the other steps run in any case. The facade must stand before
 * `set_config` and `register` are called on it, and the SDK's settings go out as queued commands.
 */
import { attempt } from "../../shared/guarded";
import { siteLogHost } from "../../shared/settings/site-analytics";
import { checkForAdBlocker, recordResourceTimings, sendSelfCheck, watchApmErrors } from "./checks";
import { type Config, readConfig } from "./config";
import { mirrorFacade } from "./facade-mirror";
import { createStub } from "./facade-stub";
import { addQennik, addSearchAdsConversion, addSiteSdk, addWebAnalytics, startApm } from "./outside-scripts";
import { appKeyOfPage, hookHistory } from "./page-views";
import { addGlobalProperties, callSdk, whenSdkReady, yesOrNo } from "./queue";
import { addUtmParams } from "./utm";
import { addFakeLoginFlag, addFingerprint, addUserId, clientFlags, removeOldCookies } from "./visitor";

declare global {
  interface Window {
    /** Set by the first copy of the loader on a page. */
    _stlq_loader_started?: true;
  }
}

/** Starts all of a site's analytics. An error ends the start-up; what stands by then keeps working. */
export function start() {
  if (window._stlq_loader_started) return;
  // Set before the work begins, so a second copy stays out even if this start-up fails halfway.
  window._stlq_loader_started = true;
  attempt(() => startWith(readConfig()), console.error);
}

function startWith(config: Config) {
  if (!config.disable_apm) startApm();
  if (!config.disable_statora) addSiteSdk();
  hookHistory();
  // Each step has its own subscription and runs when the SDK reports "complete", which may be long
  // after this function has returned.
  for (const step of [addUtmParams, addFingerprint, addFakeLoginFlag, addUserId]) whenSdkReady(step);

  // A facade with `__SV` is kept as it is. Anything else goes into `createStub`, which builds on
  // the commands noted there.
  const needsStub = !window.vantri?.__SV;
  if (needsStub) window.vantri = createStub(window.vantri, config.siteId);
  configureSdk(config);
  mirrorFacade(needsStub, config.debug);
  if (config.debug) window.vantri?.set_config?.({ debug: true });

  if (!config.disable_baidu) addWebAnalytics();
  if (!config.disable_sem) addSearchAdsConversion();
  if (!config.disable_qennik) addQennik();
  removeOldCookies();

  recordResourceTimings();
  watchApmErrors();
  window.vantri?.register?.(clientFlags());
  sendSelfCheck(config);
  checkForAdBlocker();
}

function configureSdk({ appKey, siteId, debug, disable_auto_pv, disable_baidu }: Config) {
  callSdk("setMetaInfo", "appKey", appKey);
  callSdk("setMetaInfo", "statora-rhost-v", siteLogHost);
  callSdk("setMetaInfo", "DEBUG", debug);
  if (disable_auto_pv) callSdk("setMetaInfo", "statora-waiting", "MAN");
  // `appkey_g` holds until the first history change, when `sendPageView` sets it again.
  addGlobalProperties({
    site_id: siteId,
    stlq_page_title_g: document.title,
    appkey_g: appKeyOfPage(),
    disable_baidu: yesOrNo(disable_baidu),
  });
}
