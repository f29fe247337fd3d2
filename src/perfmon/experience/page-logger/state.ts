import { metaContent } from "../../../shared/meta-tags";
import { localStore } from "../../../shared/storage";
import { parseQuery } from "../../../shared/urls/query";
import { asRecord } from "../../../shared/values/objects";
import type { ExperienceSdk } from "../core/contract";
import type { EventLogger } from "../custom-events";
import type { RegisteredRule } from "./exposure-rules";

/** What a page gives to `VUZ.setVUDPageConfig`. */
export interface PageConfig {
  /** The first three parts of page ids. */
  business?: string;
  platform?: string;
  project?: string;
  /** Begins the application's paths, and is the spm b of those that no route matches. */
  appCode?: string;
  /** Each is `{ [route]: spmB }`. */
  pageList?: Record<string, string>[];
  /** Responds with the signed-in user. */
  getUserInfoUrl?: string;
  responseDataTransfer?(response: unknown): { uid?: unknown; username?: unknown };
}

export const userInfoStates = { notAsked: 0, asking: 1, done: 2 };

/** The global `RERAD_LOGGER`, which all copies of the bundle on a page share. */
interface PageLoggerState {
  _inited?: boolean;
  _getUserInfo?: number;
  _pageConfig?: PageConfig;
  _autoExpConfigMap?: Record<string, RegisteredRule>;
  _autoModuelExpInited?: boolean;
  VUZ?: ExperienceSdk;
  VUZPluginEvent?: EventLogger;
}

declare global {
  interface Window {
    RERAD_LOGGER?: PageLoggerState;
    /** Makes a page count as production without the meta tag. */
    RERAD_LOGGER_REPORT?: boolean;
    /** Log calls that wait for the user's id. */
    RERAD_QUEUE?: unknown[];
  }
}

export const loggerState = () => (window.RERAD_LOGGER ??= {});

const isProduction = () =>
  !!window.RERAD_LOGGER_REPORT || parseQuery(metaContent("vuz-config") ?? "").env === "prod";
export const isDebug = () => !!localStore.get("rerad_logger_debug");
/** In development, everything is only printed. */
export const maySend = () => isProduction() || isDebug();

const prefix = "[rerad-logger]";
export const print = {
  log: (...parts: unknown[]) => console.log(prefix, ...parts),
  warn: (...parts: unknown[]) => console.warn(prefix, ...parts),
  error: (...parts: unknown[]) => console.error(prefix, ...parts),
};

/** Calls an operation of the SDK that the page logger was started with. */
export function callSdk(name: string, ...args: unknown[]): unknown {
  const { VUZ } = loggerState();
  const operation = asRecord(VUZ)[name];
  if (!VUZ) return print.warn(`调用VUZ方法${name}失败：上层未引用rerad-logger`);
  if (typeof operation !== "function") return print.warn(`调用VUZ方法${name}失败：该方法不存在`);
  try {
    return operation.apply(VUZ, args);
  } catch (error) {
    return print.error("调用eventLog失败：", error);
  }
}
