import { callLogger } from "../../../platform/logger";
import { attempt } from "../../../shared/guarded";
import type { UnknownRecord } from "../../../shared/values/objects";
import { loggerState, maySend, print } from "./state";

/** Returns the data to log, or nothing to drop the exposure. */
type BeforeLog = (exposure: { data: UnknownRecord; element: HTMLElement; selector: string }) => unknown;

/** Which elements are logged when they come into view. It needs at least one of the two keys. */
export interface ExposureRule {
  /** The logkey of the page logger's record. */
  statoraLogKey?: string;
  /** The category of the SDK's event. */
  vudLogKey?: string;
  tag?: string;
  /** An attribute condition, such as `data-name=banner`. */
  filter?: string;
  /** The data attributes to log. */
  props?: string[];
  beforeLog?: BeforeLog;
  // Passed on to `tallyx`.
  method?: string;
  pkgSize?: number;
  positionSelector?: string;
  eltype?: string;
}

export interface RegisteredRule {
  config: ExposureRule;
  beforeAllHanlder: BeforeLog[];
}

export type AutoExpLog = ReturnType<typeof createAutoExpLog>;

/** Marks the root of any module. */
export const moduleFilter = "data-name=rerad-auto-exp";
export const notInDevelopment = "非正式环境，不进行自动曝光埋点";
export const withoutQuotes = (text: string) => text.replace(/"/g, "");

export function createAutoExpLog() {
  /** These run for every rule, before its own `beforeLog`. */
  const beforeAllHanlder: BeforeLog[] = [];
  return {
    beforeAllHanlder,
    beforeAll(hook?: BeforeLog) {
      if (hook) beforeAllHanlder.push(hook);
    },
    addConfig(rule: ExposureRule) {
      attempt(
        () => addRule(rule, beforeAllHanlder),
        (error) => print.error("添加自动曝光埋点失败", error),
      );
    },
  };
}

function addRule(rule: ExposureRule, beforeAllHanlder: BeforeLog[]) {
  if (!maySend()) return print.log(notInDevelopment, rule);
  const {
    statoraLogKey,
    vudLogKey,
    tag = "div",
    filter = "",
    method,
    pkgSize,
    positionSelector,
    eltype,
  } = rule;
  if (!statoraLogKey && !vudLogKey)
    return print.error("配置自动曝光失败，statoraLogKey和vudLogKey至少配置一个", rule);
  const state = loggerState();
  if (withoutQuotes(filter) === moduleFilter && state._autoModuelExpInited) {
    return print.error("请勿设置通用模块曝光fitlter rerad-auto-exp");
  }
  const key = withoutQuotes(`${tag}[${filter}]`);
  const registry = (state._autoExpConfigMap ??= {});
  if (registry[key]) return print.error(`${key}曝光埋点filter已被注册，请更换filter`);
  registry[key] = { config: rule, beforeAllHanlder };
  const logkey = statoraLogKey || "rerad_logger_auto_exp";
  // No `props`: the user function picks the data.
  callLogger("appendMetaInfo", "statora-auto-exp", [
    { logkey, tag, filter, props: [], method, pkgSize, positionSelector, eltype },
  ]);
}
