/*
 * Asks the A/B SDK for the visitor's variants and leaves most answers on `window`, as flags and
 * buckets for other code. Successful answers stay in `knownTreatments` while the page lives.
 * Without the SDK a test has no treatment, so `inTreatment` says false.
 */
import { type Page, pageCodes } from "../common/page";
import { isMainLanguageHost } from "./context";

interface Treatment {
  success: boolean;
  treatment?: string;
}

declare global {
  interface Window {
    /** The A/B SDK. */
    Splittra?: { getTreatment(test: { appName: string; testKey: string }): Promise<Treatment> };
  }
}

const adLandingTest = { testKey: "TRDQ_traffic_M_ppc_pla_auto_evoke", treatment: "use_ppc_pla_auto_evoke" };

/** By the page's b-code. Without a test, the page always opens the app by itself. */
const AUTO_EVOKE_TESTS: [code: string, test?: { testKey: string; treatment: string }][] = [
  [pageCodes.detail],
  [pageCodes.showroom],
  [pageCodes.home],
  ["glimpsa_awake"],
  ["glimpsa_dpa"],
  ["glimpsa_ppc", adLandingTest],
  ["glimpsa_pla_wap", adLandingTest],
  [
    "wap_new_search",
    { testKey: "TRDQ_traffic_M_newSearch_auto_evoke", treatment: "use_newSearch_auto_evoke" },
  ],
];

const knownTreatments = new Map<string, Treatment>();

async function treatmentOf(testKey: string, appName = "msite"): Promise<Treatment> {
  if (!window.Splittra) return { success: false };
  // The test key alone finds a stored answer; the app name isn't part of it. Two calls that
  // overlap may both ask the SDK.
  const result = knownTreatments.get(testKey) ?? (await window.Splittra.getTreatment({ appName, testKey }));
  // An unsuccessful answer is returned but not kept, so the next call asks again.
  if (result.success) knownTreatments.set(testKey, result);
  return result;
}

async function inTreatment(testKey: string, treatments: string | string[]) {
  const { treatment } = await treatmentOf(testKey);
  return (Array.isArray(treatments) ? treatments : [treatments]).some((wanted) => wanted === treatment);
}

export async function evaluateEvokeTests(page: Page) {
  if (page.isAndroid) {
    window.useDynamicEvokeLink = await inTreatment(
      "TRDQ_traffic_M_dynamicLink_v5_android",
      "use_dynamicEvokeLink",
    );
  } else if (isMainLanguageHost()) {
    window.useDynamicEvokeLink = true;
    window.useUlkLink = true;
  }
  // The loop doesn't stop at a match: if several codes match, the last one decides. If none does,
  // `useAutoEvoke` keeps the value it had.
  for (const [code, test] of AUTO_EVOKE_TESTS) {
    // A code at the very start doesn't count. In "a2706.glimpsa_dpa" the code is found at 6, which
    // passes.
    if (page.pageSpmKey.indexOf(code) > 0) {
      window.useAutoEvoke = !test || (await inTreatment(test.testKey, test.treatment));
    }
  }
  if (page.pageSpmKey.includes(pageCodes.showroom)) {
    window.showroomPageBucket = (await treatmentOf("TRDQ_traffic_M_showroom_auto_evoke_v2")).treatment;
  }
}

export async function loadReturnUrlBucket() {
  const result = await treatmentOf("TRDQ_traffic_M_returnUrl");
  window.__abTest_traffic_M_returnUrl = result.treatment;
  return result;
}
