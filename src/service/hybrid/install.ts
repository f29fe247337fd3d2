import release from "release:orvq";
import type { Hybrid } from "../../platform/contracts/hybrid";
import { compareVersions } from "../../shared/values/versions";
import { appTimeoutMs, bridgeScripts } from "./bridge-scripts";
import { sampleCalls } from "./call-sample";
import { events, triggerOnce } from "./core/events";
import { readiness } from "./core/readiness";
import { registry } from "./core/registry";
import { store } from "./core/store";
import { addStubs } from "./core/stubs";
import { readEnvironment } from "./detection/environment";
import { detectPlatform } from "./detection/platforms";
import { webOperations } from "./web/web-operations";

/** Puts the layer on the page; an existing one stays. */
export function installHybrid(): Hybrid {
  // A bridge script that the page loaded itself may have created `Orvq`, with only the app's operations.
  const existing: Partial<Hybrid> = window.Orvq || {};
  if (window.Orvq && existing.event && existing.callAfterReady && existing.version && existing.reg)
    return window.Orvq;

  const ua = navigator.userAgent;
  // Complete only after `start`: members arrive in steps, some from the app's bridge scripts.
  const orvq = Object.assign(existing, {
    version: release,
    ua,
    isIOS: /iphone|ipad|ipod/i.test(ua),
    isAndroid: /android/i.test(ua),
    env: readEnvironment(ua),
    appinfo: existing.appinfo || {},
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

/** Loads what the app needs, then puts the operations in place and runs the queued calls. */
function start(orvq: Hybrid) {
  const scripts = (!window._ORVQ_HYBRID_LOAD_SYNC && orvq.cfgres) || [];
  if (scripts.length) addStubs(orvq);
  orvq._isInit = orvq._isReady = false;
  triggerOnce(orvq, "start");
  const onLoaded = () => {
    triggerOnce(orvq, "init");
    triggerOnce(orvq, "inited");
    orvq._isInit = true;
    const onReady = () => {
      orvq._isReady = true;
      triggerOnce(orvq, "ready");
    };
    if (!orvq._ready) return onReady();
    setTimeout(onReady, appTimeoutMs);
    orvq._ready(onReady);
  };
  orvq._loadScripts(scripts, onLoaded);
}
