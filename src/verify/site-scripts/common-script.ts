import { cookieText } from "../../shared/cookies";
import { insertScript } from "../../shared/network/insert-script";
import { assetsHost } from "../../shared/settings/cdn";
import {
  commonScriptSkipList,
  corsAssetsHosts,
  europeanAssetsHost,
  europeanSiteHost,
} from "../../shared/settings/verification";
import { sendLog } from "../log-beacon";
import { urlContains } from "../page-url";
import { loadErrorMessage } from "./load-error";

const defaultVersion = "2.5.1";
const forceSwitch = "loadsentreljs";
const maxAttempts = 5;
const progressSampleRate = 0.01;
const codes = { loadFailed: 1, path: 13, progress: "statora_js_load" };

/** A page whose URL contains `path` gets the version `jsv`, on the share `ratio` of its views. */
const loadRules = [{ path: ".", ratio: 1, jsv: defaultVersion }];

export function log(message: string, code: string | number, sampleRate = 1) {
  if (Math.random() < sampleRate) sendLog("sentrel-fast", code, message);
}

/** Loads the anti-robot service's common script, if this page is to have it. */
export function loadCommonScript() {
  if (urlContains(forceSwitch) || cookieText().includes(forceSwitch)) return load(defaultVersion);
  if (window.sentrelCommon || commonScriptSkipList.some(urlContains)) return;
  log("init", codes.progress, progressSampleRate);
  const rule = loadRules.find(({ path, ratio }) => urlContains(path) && ratio >= Math.random());
  if (rule) load(rule.jsv);
}

function load(version: string) {
  log("sentreljs", codes.progress, progressSampleRate);
  const [, requested = version] = /_set_snrq_v_=(\d+\.\d+\.\d+)(?=[&#]|$)/.exec(location.href) ?? [];
  const path = `/sd/sentrel/${requested}/sentrelCommon.js`;
  log(path, codes.path, progressSampleRate);
  loadWithRetries(baseUrl() + path, maxAttempts);
}

function baseUrl() {
  if (location.host.includes(europeanSiteHost)) return `//${europeanAssetsHost}`;
  return window.tallyx?.getCdnPath?.() || `//${assetsHost}`;
}

function loadWithRetries(src: string, attemptsLeft: number) {
  insertScript(src, {
    crossorigin: corsAssetsHosts.some((host) => src.includes(`//${host}/`)) && "anonymous",
    onerror() {
      if (attemptsLeft > 1) loadWithRetries(src, attemptsLeft - 1);
      else log(loadErrorMessage(src, null), codes.loadFailed);
    },
  });
}

declare global {
  interface Window {
    /** There once the common script has run. */
    sentrelCommon?: unknown;
  }
}
