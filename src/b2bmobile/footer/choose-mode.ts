/*
 * Settles the global switches for one page view from its page key, the strategy answer and the
 * host, and then acts on them. The strategy comes first, since its answer decides whether the app
 * is promoted here at all. The treatments are awaited before promoteApp, which reads
 * window.useAutoEvoke once and doesn't look again. One-tap login and the install prompts follow on
 * both paths, unless the storage check has ended the first one.
 */
import { localStore, sessionStore } from "../../shared/storage";
import { captureSceneInfo } from "../app-links/scene";
import { requestStrategy } from "../app-links/strategy-request";
import { spmKeys } from "../common/page";
import { decodedQuery } from "../common/pairs";
import { type FooterPage, isMainLanguageHost } from "./context";
import { autoEvoke, bindEvokeClicks } from "./evoke/evoke-app";
import { recordRelatedApps } from "./installed-apps";
import { startLandingPromotion } from "./landing-promotion";
import { startOneTap } from "./one-tap/manager";
import { recordFooterDevice } from "./records";
import { evaluateEvokeTests, loadReturnUrlBucket } from "./treatments";
import { countPageSteps, markLandingSession, recordVisitedPage } from "./visits";
import { showAddDesktopPrompt } from "./widgets/add-to-desktop";
import { keepInstallPrompts } from "./widgets/install-prompt";

const STRATEGY_PAGES = [
  "a2706.glimpsa_awake",
  "a2706.glimpsa_dpa",
  "a2706.glimpsa_pla_wap",
  spmKeys.showroom,
  spmKeys.search,
  spmKeys.home,
  spmKeys.detail,
];

const AUTO_EVOKE_PAGES = [
  "a2706.glimpsa_drm",
  "a2706.glimpsa_awake",
  "a2706.glimpsa_dpa",
  spmKeys.home,
  spmKeys.detail,
  spmKeys.showroom,
];

const libraryOnlyPage = "a2706.glimpsa_ppc";

/**
 * The answer is kept on window because strategyBucket reads the bucket name from there, also for
 * clicks long after this request.
 */
async function fetchDrainageStrategy(page: FooterPage) {
  const startTime = Date.now();
  const strategy = await requestStrategy(page, page.cna);
  window.globalFooterEvokeAppSyncData = strategy;
  recordFooterDevice(page, "configTime", "configTime", Date.now() - startTime);
  return strategy;
}

function hasOwnStorage() {
  const probes = [
    { store: sessionStore, key: "test_sessionStorage" },
    { store: localStore, key: "test_localstorage" },
  ];
  const works = probes.every(({ store, key }) => {
    store.set(key, "123");
    const readsBack = store.get(key) === "123";
    store.remove(key);
    return readsBack;
  });
  // Inside a frame window.top is another window, so the result is false there even when both
  // stores work.
  return works && window === window.top;
}

function promoteApp(page: FooterPage) {
  // Has to precede the check of useAutoEvoke below. Only the exact text "true" switches the launch
  // off.
  if (decodedQuery(location.href).not_auto_evoke === "true") window.useAutoEvoke = false;
  captureSceneInfo(page);
  // Goes before autoEvoke because it sets the page id that autoEvoke records.
  bindEvokeClicks(page);
  if (window.useAutoEvoke) autoEvoke(page);
  loadReturnUrlBucket().catch(console.error);
  startLandingPromotion(page);
  recordVisitedPage(page);
}

/** Promotes the app, or leaves that to the open-in-app library; then starts what the footer does either way. */
export async function chooseEvokeMode(page: FooterPage) {
  const { pageSpmKey, isAndroid } = page;
  // Other pages skip the request. Their empty strategy has no bucket name, so it doesn't count as
  // "control" and the tests below still run.
  const strategy = STRATEGY_PAGES.includes(pageSpmKey) ? await fetchDrainageStrategy(page) : {};
  window.useNewSDK = pageSpmKey === libraryOnlyPage || strategy.enabled === true;

  if (!window.useNewSDK) {
    if (AUTO_EVOKE_PAGES.includes(pageSpmKey)) window.useAutoEvoke = true;
    if (!isAndroid && isMainLanguageHost()) window.useDynamicEvokeLink = true;
    if (strategy.bucketName !== "control") await evaluateEvokeTests(page);
    promoteApp(page);
    // Without storage, nothing below could keep its limits.
    if (!hasOwnStorage()) return;
    markLandingSession();
    countPageSteps(page);
  }

  if (location.href.includes("third-one-tap-login=true") || window._login_test === "invoke") startOneTap();
  keepInstallPrompts(() => {
    // Read when the callback runs, so values set on window after this call still count.
    const { showAddToDesktop: kind, showAddToDesktopBucket, showAddToDesktopBucketDetail } = window;
    if (kind) showAddDesktopPrompt(kind, showAddToDesktopBucket, showAddToDesktopBucketDetail);
  });
  recordRelatedApps();
}
