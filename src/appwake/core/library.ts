import { readCookie } from "../../shared/cookies";
import { randomInt } from "../../shared/values/random-ids";
import { queryOf, type RawQuery } from "../common/raw-query";
import type { Call, Config, EvokeRequest, Params, RuleFunction, ShareCodeClick } from "../types";
import { detectEnvironment, type Environment } from "./environment";
import { createEvents, type Events } from "./events";

/** All that the library knows on one page. Rules and stages get it as their first argument. */
export interface Library {
  readonly env: Environment;
  readonly pageQuery: RawQuery;
  readonly events: Events;
  /** What rules offer to `callFn`. */
  readonly functions: Map<RuleFunction, (argument?: ShareCodeClick) => void>;
  readonly deviceId: string;
  readonly sessionId: string;
  readonly isWechatLaunch: boolean;

  // From the script element
  readonly isLazy: boolean;
  readonly isManualInit: boolean;
  readonly isUaSafe: boolean;
  /** Work even inside the marketplace's or the mall's app. */
  readonly isForced: boolean;
  starId?: string;

  // From `init`
  pendingTargetUrl?: string;
  protocolParams?: Params;

  isStarted: boolean;
  /** That of the latest configuration stage; complete once `isLoaded`. */
  config?: Config;
  isLoaded: boolean;
  /** While the handlers of `getResponse` and `ready` run. */
  isAnnouncing?: boolean;
  isTrafficLimited: boolean;
  /** Once the visitor has asked for the app, an automatic try that is still waiting is dropped. */
  hasManualAttempt?: boolean;
  gatewayPolls: number;
  readonly pendingCalls: Call[];
  /** While an attempt is being worked out: the configuration as its call has changed it. */
  request?: EvokeRequest;
  battery?: { level: number };
}

export function createLibrary(): Library {
  const env = detectEnvironment();
  const pageQuery = queryOf(location.href);
  const script = [...document.scripts].find(({ src }) => src.includes("/callbeam/core/"));
  const attribute = (name: string) => script?.getAttribute(name);
  const deviceId = readCookie("cna") || `rnd${randomInt(0, 0xffffff).toString(16).padStart(6, "0")}`;
  const forcedByQuery = pageQuery.get("cbmq_force_set_request");
  return {
    env,
    pageQuery,
    events: createEvents(),
    functions: new Map(),
    deviceId,
    sessionId: `${deviceId}_${Date.now()}`,
    isWechatLaunch: canLaunchThroughWechat({ env, pageQuery }),
    isLazy: attribute("mode") === "lazy",
    isManualInit: attribute("init") === "manual",
    isUaSafe: attribute("uasafe") === "true",
    isForced: forcedByQuery !== "false" && [forcedByQuery, attribute("force_set_request")].includes("true"),
    starId: script?.id || queryOf(script?.src ?? "").get("id"),
    isStarted: false,
    isLoaded: false,
    isTrafficLimited: false,
    gatewayPolls: 0,
    pendingCalls: [],
  };
}

/** WeChat adds its bridge to the page at a moment of its own choosing. */
export const canLaunchThroughWechat = ({ env, pageQuery }: Pick<Library, "env" | "pageQuery">) =>
  env.isWechat && pageQuery.get("cbmq_use_wxb") === "true" && !!window.WeixinJSBridge;

export function callFn({ functions }: Library, name: RuleFunction, argument?: ShareCodeClick) {
  functions.get(name)?.(argument);
}
