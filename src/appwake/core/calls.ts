import { withoutData } from "../../shared/reporting/credential-removal";
import { navigate } from "../../shared/urls/safe-url";
import { cloneJson } from "../../shared/values/parse-json";
import { sdkErrorPixel } from "../common/errors";
import { sdkSend } from "../common/records";
import type { Call, Config } from "../types";
import { evoke } from "./attempt/evoke";
import type { Library } from "./library";
import { targetIsCurrentApp, usableApp } from "./target-apps";

/** Turns a call into an attempt, or keeps it until there is a configuration. */
export function handleCall(library: Library, call: Call) {
  try {
    if (library.isLoaded && library.config) run(library, cloneJson(library.config), call);
    else library.pendingCalls.push(call);
  } catch (error) {
    sdkErrorPixel("_callApp", error);
    sdkSend("responseErr", { msg: withoutData(String(error)) });
  }
}

function run(library: Library, config: Config, call: Call) {
  const { isTrafficLimited } = library;
  if (isTrafficLimited && call.trafficLimit) return call.trafficLimit();

  const targetApp = usableApp(call.targetApp) ?? usableApp(config.targetApp);
  const isVendaro = targetApp?.name === "vendaro";
  if (!targetApp || (isTrafficLimited && isVendaro)) return;

  const useWxb = call.useWxb ?? (library.isWechatLaunch && !call.isAuto);
  const request = { ...config, ...call, targetApp, useWxb };
  if (!targetIsCurrentApp(targetApp, library.env)) return evoke(library, request);

  const { autoTargetUrl } = request;
  if (isVendaro && autoTargetUrl && !location.href.includes(autoTargetUrl)) {
    navigate(autoTargetUrl, { replace: true });
  }
}
