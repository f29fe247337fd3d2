import { compareVersions } from "../../shared/versions";
import { bridgeScripts } from "./bridge-scripts";
import { sampleCalls } from "./call-sample";
import { readEnvironment } from "./environment";
import { events, happen } from "./events";
import { detectPlatform } from "./platforms";
import { readiness } from "./readiness";
import { registry } from "./registry";
import { store } from "./store";
import type { Hybrid } from "./types";
import { letCallsWait } from "./waiting-calls";
import { webOperations } from "./web/web-operations";

/** Puts the layer on the page; one that is there already stays. */
export function installHybrid(): Hybrid {
  const present: Partial<Hybrid> = window.Orvq || {};
  if (present.event && present.callAfterReady && present.version && present.reg) return present as Hybrid;

  const ua = navigator.userAgent;
  const orvq = Object.assign(present, {
    version: "4.0.53",
    ua,
    isIOS: /iphone|ipad|ipod/i.test(ua),
    isAndroid: /android/i.test(ua),
    env: readEnvironment(ua),
    appinfo: present.appinfo || {},
    _config: { platform: {} },
    _versionCompare: compareVersions,
  }) as Hybrid;
  window.Orvq = orvq;
  for (const part of [store, events, registry, readiness, bridgeScripts]) Object.assign(orvq, part(orvq));

  detectPlatform(orvq);
  orvq.event.add("init", describeApp);
  for (const operations of webOperations) orvq.reg(operations);
  start(orvq);
  sampleCalls(orvq);
  return orvq;
}

function describeApp(orvq: Hybrid) {
  orvq.appinfo ||= {};
  const info = orvq.appinfo;
  info.name ||= "web";
  info.ver ||= "1.0.0";
  info.engine ||= info.name;
  info.engineVer ||= info.ver;
}

/** Loads what the app needs, then puts the operations in place and lets the waiting calls go. */
function start(orvq: Hybrid) {
  const scripts = (!window._ORVQ_HYBRID_LOAD_SYNC && orvq.cfgres) || [];
  if (scripts.length) letCallsWait(orvq);
  orvq._isInit = orvq._isReady = false;
  happen(orvq, "start");
  orvq._loadScripts(scripts, () => {
    happen(orvq, "init");
    happen(orvq, "inited");
    orvq._isInit = true;
    const beReady = () => {
      orvq._isReady = true;
      happen(orvq, "ready");
    };
    if (orvq._ready) orvq._ready(beReady);
    else beReady();
  });
}
