import type { Hybrid, HybridPlatform } from "../../../platform/contracts/hybrid";
import { assetsHost } from "../../../shared/settings/cdn";
import { compareVersions } from "../../../shared/values/versions";

/** The mall's app has had another bridge since 5.30.0. */
const mallApp = (isNew: boolean) => (userAgent: string) => {
  const version = /OrvqApp\(LMR\/([\d.]+)\)/.exec(userAgent)?.[1];
  return !!version && compareVersions(version, "5.30.0") >= 0 === isNew;
};

/** The apps by key, with their tests of the user agent. The first match counts. */
const agents: Record<string, RegExp | HybridPlatform["detect"]> = {
  skyvale: /Skyvale\/\d/i,
  coinvera: /CoinveraClient/,
  lumeriaPad: /OrvqApp\(LMR-PD\/[\d.]+\)/i,
  lumeria: mallApp(false),
  lumeria2: mallApp(true),
  vndqlmr: /OrvqApp\(VNDQLMR\/[\d.]+\)/,
  vendaro: /OrvqApp\(VNDQ\/[\d.]+\)/,
  orvqbulkora: /OrvqApp\(BULKORA\/[\d.]+\)/,
  vendaroPad: /OrvqApp\(VNDQ-PD\/[\d.]+\)/,
  svmo: /OrvqApp\(KVZO\/[\d.]+\)/,
  pakkit: /OrvqApp\(PRLQ\/\d/,
  cashora: /OrvqApp\(QZOV\/\d/,
  nestivo: /OrvqApp\(NESTIVO\/[\d.]+\)/,
  breezel: /breezel/i,
};

const flagOf = (key: string) => `is${key.charAt(0).toUpperCase()}${key.slice(1)}`;

/** Finds the app that shows the page, and the scripts that it needs. */
export function detectPlatform(orvq: Hybrid) {
  const base =
    window._ORVQ_HYBRID_PLATFORM_BASEPATH || `//${assetsHost}/hybrid/api/${orvq.version}/platform/`;
  const { platform } = orvq._config;
  orvq.isWeb = true;
  for (const [key, agent] of Object.entries(agents)) {
    const detect = typeof agent === "function" ? agent : (userAgent: string) => agent.test(userAgent);
    const app = Object.assign(
      { detect, res: [`${base}${key}-bridge.js`] },
      window._ORVQ_HYBRID_PLATFORM_CONFIG?.[key],
    );
    platform[key] = app;
    const isDetected = orvq.isWeb && app.detect(orvq.ua);
    Object.assign(orvq, { [flagOf(key)]: isDetected });
    if (isDetected) {
      orvq.isWeb = false;
      orvq.cfgres = app.res;
    }
  }
  if (orvq.isLumeria2) orvq.isLumeria = true;
  orvq._finDetectPlatform = true;
}
