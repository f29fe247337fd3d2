/*
 * Loads the outside scripts of a site, one function for each service. Where commands can come
 * before the script, a global array or stub is set up first to take them, and `||=` keeps what the
 * page has put there already.
 */
import { file as apmSdk } from "built:kelvapm";
import type { ApmCommand } from "../../platform/contracts/apm";
import { insertScript } from "../../shared/network/insert-script";
import { recordLogHost } from "../../shared/settings/analytics";
import { assetsHost } from "../../shared/settings/cdn";
import {
  qennikHost,
  qennikSiteNumber,
  searchAdsHost,
  searchAdsToken,
  siteApmProjectId,
  siteLogHost,
  siteSdkHost,
  siteSdkPath,
  webAnalyticsHost,
  webAnalyticsKey,
} from "../../shared/settings/site-analytics";
import { secureScheme } from "../../shared/settings/url-parts";
import { parseQuery } from "../../shared/urls/query";
import { sdkQueue } from "./queue";
import { userId } from "./visitor";

declare global {
  interface Window {
    /** Commands for the outside web analytics. */
    _hmt?: unknown[][];
    /** Commands for the search ads' conversion script. */
    _agl?: unknown[][];
  }
}

const verboseLogLevel = 3;

export function startApm() {
  window._stlq_apm_namespace = "_apm";
  // An `_apm` that the page has already is kept. Otherwise the stub takes the two calls below, so
  // they need not wait for the script.
  const apm = (window._apm ||= createApmStub());
  insertScript(`${secureScheme}//${assetsHost}/${apmSdk}`, { crossorigin: true });
  apm("create", {
    pid: siteApmProjectId,
    pageFilter: { mode: "ignore", rules: [] },
    logLevel: parseQuery(location.search).debug === "true" ? verboseLogLevel : 0,
    apiFilter: { mode: "ignore", rules: [recordLogHost, siteLogHost, webAnalyticsHost] },
    errorFilter: { mode: "ignore", rules: ["ResizeObserver loop limit exceeded"] },
  });
  // When `userId()` gives nothing, "-" stands for the user.
  apm("set", "puid", userId() || "-");
}

function createApmStub() {
  // The first call creates `q`, and each call adds its argument list as one entry. After
  // `startApm` a new stub holds the `create` entry, then the `set` entry.
  const stub: ApmCommand = (...args) => (stub.q ||= []).push(args);
  stub.l = Date.now();
  return stub;
}

export function addSiteSdk() {
  sdkQueue();
  insertScript(`${secureScheme}//${siteSdkHost}${siteSdkPath}`, { id: "beacon-statora" });
}

export function addWebAnalytics() {
  window._hmt ||= [];
  insertScript(`${secureScheme}//${webAnalyticsHost}/hm.js?${webAnalyticsKey}`);
}

export function addSearchAdsConversion() {
  window._agl ||= [];
  window._agl.push(["production", searchAdsToken]);
  insertScript(`${secureScheme}//${searchAdsHost}/conversion.js?production=${searchAdsToken}`);
}

export function addQennik() {
  insertScript(`${secureScheme}//${qennikHost}/stat.js?id=${qennikSiteNumber}&web_id=${qennikSiteNumber}`);
}
