/*
 * Connects exposures that `tallyx` detects to the rules registered for them. At the start it hands
 * over `onExposure` and registers the rule for modules. For each exposure, `onExposure` finds the
 * rule in the shared logger state, lets the hooks change or drop the data, logs an event, and
 * returns the same data as query parameters.
 */
import { callLogger } from "../../../platform/logger";
import { attempt } from "../../../shared/guarded";
import { joinPairs } from "../../../shared/urls/query";
import { asRecord, type UnknownRecord } from "../../../shared/values/objects";
import {
  type AutoExpLog,
  type ExposureRule,
  moduleFilter,
  notInDevelopment,
  type RegisteredRule,
  withoutQuotes,
} from "./exposure-rules";
import { callSdk, loggerState, maySend, print } from "./state";

/** What every page gets: an exposure for each `<div data-name="rerad-auto-exp" data-module="…">`. */
const moduleRule: ExposureRule = {
  statoraLogKey: "/import.rerad-auto-exp-logger",
  filter: moduleFilter,
  props: ["page", "module", "v1", "v2", "v3", "v4"],
  // Without a module this returns undefined, which drops the exposure.
  beforeLog({ data, element }) {
    if (data.module) return { ...data, page: callSdk("getConfig", "page_id") };
    return print.error("上报失败，自动曝光埋点 必须配置module参数", element);
  },
};

/** `tallyx` detects the exposures, and asks here for the parameters of each. */
export function startAutoExposure({ addConfig }: AutoExpLog) {
  if (maySend()) callLogger("appendMetaInfo", "statora-auto-exp-userfn", onExposure);
  else print.log(notInDevelopment);

  const state = loggerState();
  if (state._autoModuelExpInited) print.log("自动模块曝光埋点已初始化过");
  else {
    // The flag has to follow `addConfig`: once it is set, `addRule` refuses this very filter. The
    // delay lets the code now running finish first.
    setTimeout(() => {
      addConfig(moduleRule);
      state._autoModuelExpInited = true;
    });
  }
}

/** Logs the SDK's event, and returns the parameters of the record; nothing where the exposure is dropped. */
function onExposure(element: HTMLElement, selector: string) {
  // The registry's keys have no quotes, so `div[data-name="banner"]` finds the rule under
  // `div[data-name=banner]`.
  const registered = loggerState()._autoExpConfigMap?.[withoutQuotes(selector)];
  if (!registered) return "";
  let data: UnknownRecord | undefined;
  try {
    data = collectData(registered, element, selector);
    if (!data) return undefined;
    logEvent(registered.config, data);
  } catch (error) {
    print.error(error);
    // After an error the record still goes out, with `restaurant_id` alone.
    data = {};
  }
  return joinPairs({ restaurant_id: callSdk("getConfig", "uid"), ...data }, (value) => value ?? "");
}

function collectData({ config, beforeAllHanlder }: RegisteredRule, element: HTMLElement, selector: string) {
  const { props = [], beforeLog } = config;
  let data = pick(element.dataset, props);
  // Each hook gets what the one before it returned, cut down to `props`, so a member that `props`
  // doesn't name is lost on the way.
  for (const hook of beforeLog ? [...beforeAllHanlder, beforeLog] : beforeAllHanlder) {
    const result = hook({ data, element, selector });
    if (!result) return undefined;
    data = pick(result, props);
  }
  return data;
}

const snakeCase = (name: string) => name.replace(/[A-Z]/g, "_$&").toLowerCase();

/** The members that `props` names, in camel or snake case, under the props' own spelling. */
function pick(source: unknown, props: string[]) {
  const picked: UnknownRecord = {};
  for (const [name, value] of Object.entries(asRecord(source))) {
    // A prop `item_id` takes the value of `itemId`, as both become `item_id`.
    const prop = props.find((each) => snakeCase(each) === snakeCase(name));
    if (prop) picked[prop] = value;
  }
  return picked;
}

function logEvent({ vudLogKey, statoraLogKey, props = [] }: ExposureRule, data: UnknownRecord) {
  const { VUZPluginEvent } = loggerState();
  if (!VUZPluginEvent) return print.warn("调用eventLog失败：上层未引用rerad-common-logger");
  const fields: UnknownRecord = { et: "EXP" };
  // The position in `props` decides the field: for modules, `page` is c1 and `module` is c2. An
  // empty value leaves its field out without moving the others.
  props.forEach((prop, index) => {
    if (data[prop]) fields[`c${index + 1}`] = data[prop];
  });
  attempt(
    () => VUZPluginEvent(vudLogKey || statoraLogKey, fields),
    (error) => print.error("调用eventLog失败：", error),
  );
}
