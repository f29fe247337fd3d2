import { asArray, asRecord } from "../../shared/values/objects";
import { reporting } from "../common/errors";
import { configFields, sdkSend } from "../common/records";
import { globalConfig } from "../common/shared-values";
import type { BusinessEvent, LoadedLibrary, PluginHost } from "../types";
import { embeddedConfig } from "./config-source";
import { callApp, runConfigurationStage } from "./configuration";
import { businessEvents } from "./events";
import { joinedGroupIds, markConfigAsRequested, resetCbmqGid, setCbmqGid } from "./group-ids";
import { callFn, createLibrary, type Library } from "./library";
import { whenUaCollected } from "./outside-scripts";
import { rules } from "./rules";
import { jumpForToken } from "./token-jump";

const ignore = () => {};

/** Installs `$cbmq`, and starts unless the script element leaves that to the page's call of `init`. */
export function installLibrary() {
  if (window.$cbmq) return;
  reporting("ios14SafariFix", jumpForToken);
  const library = createLibrary();
  globalConfig().set({ star_id: library.starId });

  const cbmq: LoadedLibrary = {
    init({ autoTargetUrl, protocolParams } = {}) {
      if (!library.isManualInit) return;
      library.pendingTargetUrl = autoTargetUrl;
      library.protocolParams = protocolParams;
      startWhenSafe();
    },
    getConf(key) {
      if (!key) return library.config;
      return key === "cbmq_gid" ? joinedGroupIds(library) : asRecord(library.config)[key];
    },
    setCbmqGid: (id) => setCbmqGid(library, id),
    resetCbmqGid: () => resetCbmqGid(library),
  };

  function startWhenSafe() {
    if (library.isUaSafe) whenUaCollected(() => start(library, cbmq));
    else start(library, cbmq);
  }

  window.$cbmq = cbmq;
  if (window.$cbmq_evoke_er_config && !embeddedConfig(library)) markConfigAsRequested();
  if (!library.isManualInit) startWhenSafe();
}

function start(library: Library, cbmq: LoadedLibrary) {
  if (library.isStarted) return;
  library.isStarted = true;
  const { env } = library;
  if (env.isPC || ((env.isVendaro || env.isLumeria) && !library.isForced)) {
    Object.assign(cbmq, { on: ignore, callApp: ignore, callFn: ignore });
    return;
  }

  navigator.getBattery?.().then((battery) => Object.assign(library, { battery }), ignore);
  const operations: Omit<PluginHost, keyof LoadedLibrary> = {
    on: library.events.on,
    callApp: (options) => callApp(library, options),
    callFn: (name, argument) => callFn(library, name, argument),
  };
  const host = Object.assign(cbmq, operations);
  for (const rule of rules) rule(library);
  for (const plugin of asArray(window.$cbmq_config_plugins)) {
    if (typeof plugin === "function") reporting("plugin", () => plugin(host));
  }
  Object.assign(cbmq, { on: (name: BusinessEvent, handler: () => void) => listen(library, name, handler) });
  if (!library.isLazy) runConfigurationStage(library);
}

/** `on`, as pages get it. */
function listen(library: Library, name: BusinessEvent, handler: () => void) {
  if (!businessEvents.includes(name)) return;
  sdkSend("bizCallStackRegist", { ...configFields(["activity_id", "star_id"]), bizKey: name });
  if (name === "ready" && library.isLoaded) handler();
  else library.events.business.on(name, handler);
}
