import { whenParsed } from "../../shared/async/page-ready";
import { isTrue } from "../../shared/values/flags";
import { reporting } from "../common/errors";
import { sdkRecord } from "../common/records";
import { globalConfig } from "../common/shared-values";
import type { CallOptions, Config, OpenAppConfig } from "../types";
import { handleCall } from "./calls";
import { embeddedConfig, isTrafficLimit, requestConfig } from "./config-source";
import { classifyGroupIds, resetCbmqGid } from "./group-ids";
import type { Library } from "./library";
import { addUlkRedirect, vendaro } from "./target-apps";

const gatewayPollMs = 20;
const maxGatewayPolls = 250;

/** The public `callApp`. */
export function callApp(library: Library, options?: CallOptions) {
  // A new stage would call the `ready` handler again, without end.
  if (library.isLazy && !library.isAnnouncing) runConfigurationStage(library);
  handleCall(library, { ...options, isAuto: false });
}

/** Gets the configuration and announces it. With the embedded one, all of it has happened on return. */
export function runConfigurationStage(library: Library) {
  // A script in the head runs before there is a body to draw on.
  if (document.body) runStage(library);
  else whenParsed(() => runStage(library));
}

function runStage(library: Library) {
  const config = beginConfig(library);
  library.events.fire("start", undefined);
  whenObtainable(library, () => {
    library.events.fire("setRequest", config);
    const embedded = embeddedConfig(library);
    if (embedded) return finishWith(library, config, embedded);
    requestConfig(library, config).then(
      (response) => finishWith(library, config, response),
      (failure) => finishWithout(library, config, isTrafficLimit(failure)),
    );
  });
}

function beginConfig(library: Library) {
  const { env, pageQuery } = library;
  const groupIds = window.orvq_cbmq_config?.cbmq_gid;
  if (groupIds) globalConfig().set({ gidConfig: classifyGroupIds(groupIds) });
  library.starId = pageQuery.get("_force_star_id") || library.starId;
  globalConfig().set({ star_id: library.starId });

  const config: Config = {
    platform: env.platform,
    platform_version: env.systemVersion,
    cbmq_sid: library.sessionId,
    enableUlk: allowsUniversalLinks(library),
    activity_id: pageQuery.get("cbmq_actid") || null,
    star_id: library.starId,
    ctvz_fl_src: pageQuery.get("ctvz_fl_src") ?? "",
    cbmq_gid: [],
  };
  Object.assign(library, { config, isLoaded: false, isTrafficLimited: false });
  resetCbmqGid(library);
  return config;
}

function allowsUniversalLinks({ env, isLazy }: Library) {
  const { enable_ulk = true } = window.orvq_cbmq_config ?? {};
  const isBrokenInPaymentApp = reporting(
    "ios_coinvera_check",
    () => env.isIOS && env.isCoinvera && ((isLazy && env.version.lt("11.0")) || env.version.gte("15.0")),
  );
  return !!enable_ulk && !isBrokenInPaymentApp;
}

/** The page may load its gateway client after us. */
function whenObtainable(library: Library, callback: () => void) {
  if (window.$cbmq_evoke_er_config || window.lib?.gatx) callback();
  else if (++library.gatewayPolls <= maxGatewayPolls) {
    setTimeout(() => whenObtainable(library, callback), gatewayPollMs);
  }
}

function finishWith(library: Library, config: Config, response: OpenAppConfig) {
  Object.assign(config, response, { request_success: true });
  addUlkRedirect(config.targetApp);
  if (library.pendingTargetUrl) config.autoTargetUrl = library.pendingTargetUrl;
  library.pendingTargetUrl = undefined;
  adopt(library, config, false);

  if (library.events.has("precheck")) {
    library.events.fire("precheck", config);
    if (globalConfig().get().block) return;
  }
  announce(library, config);
  if (isTrue(config.autoOpen) && !library.isLazy) handleCall(library, { isAuto: true });
}

function finishWithout(library: Library, config: Config, isTrafficLimited: boolean) {
  config.request_success = false;
  if (!isTrafficLimited) {
    config.autoOpen = true;
    config.targetApp = vendaro;
    config.autoTargetUrl = library.pendingTargetUrl || location.href;
    library.pendingTargetUrl = undefined;
  }
  adopt(library, config, isTrafficLimited);
  announce(library, config);
  sdkRecord("responseFetchErr", config);
}

/** In lazy mode stages can overlap, so the library may hold the unfinished configuration of a later one. */
function adopt(library: Library, config: Config, isTrafficLimited: boolean) {
  Object.assign(library, { config, isTrafficLimited, isLoaded: true });
}

function announce(library: Library, config: Config) {
  library.isAnnouncing = true;
  library.events.fire("getResponse", config);
  library.events.business.emit("ready");
  library.isAnnouncing = false;
  for (const call of library.pendingCalls.splice(0)) handleCall(library, call);
}
