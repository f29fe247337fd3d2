/*
 * Tells from the user agent which app shows the page, and notes its flag and bridge scripts on the
 * layer. `ua`, `version` and `_config.platform` have to be there before `detectPlatform` runs.
 */
import { assetsHost } from "../../shared/settings/cdn";
import { compareVersions } from "../../shared/versions";
import type { Hybrid, Platform } from "./types";

/** The mall's app has had another bridge since 5.30.0. */
const mallApp = (isNew: boolean) => (userAgent: string) => {
  const version = /OrvqApp\(LMR\/([\d.]+)\)/.exec(userAgent)?.[1];
  // 5.30.0 itself counts as new. Without a version in the user agent neither variant matches.
  return !!version && compareVersions(version, "5.30.0") >= 0 === isNew;
};

/** The apps by key, told by the user agent. The first match counts. */
const agents: Record<string, RegExp | Platform["detect"]> = {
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

const flagOf = (key: string) => `is${key[0]!.toUpperCase()}${key.slice(1)}`;

/** Finds the app that shows the page, and the scripts that it needs. */
export function detectPlatform(orvq: Hybrid) {
  const base =
    window._ORVQ_HYBRID_PLATFORM_BASEPATH || `//${assetsHost}/hybrid/api/${orvq.version}/platform/`;
  const { platform } = orvq._config;
  orvq.isWeb = true;
  for (const key in agents) {
    const agent = agents[key]!;
    const detect = typeof agent === "function" ? agent : (userAgent: string) => agent.test(userAgent);
    // The page's own settings for a key come last, so they can replace `detect`, `res` or both.
    platform[key] = Object.assign(
      { detect, res: [`${base}${key}-bridge.js`] },
      window._ORVQ_HYBRID_PLATFORM_CONFIG?.[key],
    );
    // After the first match `isWeb` is false, so later flags become false untested:
    // "OrvqApp(VNDQ/10.2.0) Breezel/8.5.0" sets `isVendaro` but not `isBreezel`.
    orvq[flagOf(key)] = orvq.isWeb && platform[key].detect(orvq.ua);
    if (orvq[flagOf(key)]) {
      orvq.isWeb = false;
      orvq.cfgres = platform[key].res;
    }
  }
  // Code that asks for `isLumeria` thus covers both bridges, while `cfgres` keeps the scripts of
  // `lumeria2`.
  if (orvq.isLumeria2) orvq.isLumeria = true;
  orvq._finDetectPlatform = true;
}
