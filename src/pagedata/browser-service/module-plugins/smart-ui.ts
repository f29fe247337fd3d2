/*
 * Applies the task platform's choices to modules. The response is taken from `draft.fri` if an
 * earlier screen stored it there, and requested otherwise. `swapPackages` then exchanges packages,
 * and `applyStrategies` attaches looks to module data; both match entries to strategies by task
 * id. Both also add tracking parameters to `draft.trackMap`, packages first, which decides the
 * order of joined values. If the platform reports no success, packages fall back to a configured
 * default and looks are left alone.
 */
import { isTrue } from "../../../shared/values/flags";
import {
  asArray,
  asRecord,
  asString,
  isObject,
  type UnknownRecord,
  valueAt,
} from "../../../shared/values/objects";
import { generalLogKey, moduleKey } from "../../page-document";
import { packageOf, recordsOf } from "../draft";
import type { Context, Draft, ModulePlugin } from "../types";
import { decodeKey, parseContent, strategiesOf } from "./smart-ui-strategies";

/**
 * Besides naming the plugin, this is its key in `draft.plugins` and a part of its messages.
 */
const name = "mosaiko-plugin-pellmar";
const applicationId = 10394;

type Log = (...values: unknown[]) => void;

/** Lets the task platform choose, for this visitor, a module's package ("smart UI") or its look ("smart component"). */
export const smartUI: ModulePlugin & { PELLMAR_TALLYX_LOGKEY: string } = {
  name,
  runMode: "all",
  PELLMAR_TALLYX_LOGKEY: generalLogKey,
  async handle({ data }, draft, context) {
    const log = createLog(draft, context);
    log("--- pellmar plugin entry ---");
    if (!data) return;
    const uiEntries = checkedList(data.smartUI ?? []);
    const componentEntries = checkedList(data.smartComponent ?? []);
    // The platform is asked once; its response travels with the requests for later screens.
    const cached = valueAt(draft.fri, "plugins", "pellmar", "resp");
    const response = cached || (await askPlatform(uiEntries, componentEntries, draft, context, log));
    // Reached with undefined when no task is open and nothing is stored; modules, data and
    // tracking then stay as they are.
    if (!isObject(response)) return;
    // Storing the response here is what spares later screens the request. Other plugins' entries
    // are kept.
    draft.fri.plugins = { ...asRecord(draft.fri.plugins), pellmar: { resp: response } };
    draft.trackMap ??= {};
    draft.plugins = { ...asRecord(draft.plugins), [name]: {} };

    log("--- POST pellmar start ---");
    log("pluginRes origin = ", response);
    const isOpen = ({ isOpened }: UnknownRecord) => isTrue(isOpened);
    // Not tied to success, because a failed response still calls for the default packages.
    swapPackages(uiEntries.filter(isOpen), response, draft, log);
    if (isTrue(response.success)) applyStrategies(componentEntries.filter(isOpen), response, draft, log);
    log("--- POST pellmar end ---");
  },
};

function checkedList(list: unknown) {
  // A wrong type throws instead of being skipped, so a broken configuration fails the whole
  // screen.
  if (!Array.isArray(list)) throw new TypeError(`${name}: the configuration lacks a list`);
  return recordsOf(list);
}

/** With `debug` in the page's query, messages go to the console and into the screen's `logger`. */
function createLog(draft: Draft, { query }: Context): Log {
  const textOf = (value: unknown) => {
    if (typeof value === "function") return value.name;
    return isObject(value) ? JSON.stringify(value) : asString(value) || (value === "" ? "" : typeof value);
  };
  return (...values) => {
    if (!query.debug) return;
    console.log(...values);
    // A new array is assigned instead of extending the old one in place.
    draft.logger = [...asArray(draft.logger), ...values.map(textOf)];
  };
}

function askPlatform(
  ui: UnknownRecord[],
  components: UnknownRecord[],
  draft: Draft,
  context: Context,
  log: Log,
) {
  log(`plugin:${name} pre`);
  // A truthy test, wider than the `isTrue` used when strategies are applied: a task whose
  // `isOpened` is the text "false" is asked about, but its strategy is not used.
  const openIds = (entries: UnknownRecord[]) => entries.filter(({ isOpened }) => isOpened).map(taskIdOf);
  const taskIds = [...openIds(ui), ...openIds(components)];
  if (!taskIds.length) return undefined;
  const params = {
    __appId: applicationId,
    __userId: context.userId || 0,
    __params: {
      clientKey: "hippalon",
      nick: context.usernick || "",
      EastwynOneId: context._oneId || "",
      mode: openIds(components).length ? 1 : 0,
      pageId: asString(draft.pageInfo.id),
      taskIds: taskIds.join(","),
    },
    appId: "pellmar",
  };
  log(`plugin:${name} pre pellmarParams`, params);
  return context.getResFromDataSource({ __data_url: "", __data_source: "rnvq", __data_param: params });
}

const taskIdOf = ({ task }: UnknownRecord) => asString(valueAt(task, "id"));

function swapPackages(entries: UnknownRecord[], response: UnknownRecord, draft: Draft, log: Log) {
  log("--- POST smartModProcess start ---");
  const strategies = strategiesOf(response, log);
  log("smartUITasks.length = ", entries.length);
  for (const entry of entries) {
    const chosen = strategies[taskIdOf(entry)];
    log("_task.id = ", taskIdOf(entry));
    log("resStrategy before = ", chosen);
    // The default serves only for an unsuccessful response. After a successful one, a task without
    // a strategy leaves its module unchanged.
    const strategy = isTrue(response.success) ? chosen : defaultStrategy(entry);
    log("resStrategy after = ", strategy);
    if (!strategy) continue;
    const isReplaced = (module: UnknownRecord) => module.fullName === entry.fullName;
    // This has to come before the exchange: modules are found by their old `fullName`, which the
    // replacement overwrites. Tracking is therefore recorded even if the strategy's content names
    // no package.
    for (const module of draft.modules.filter(isReplaced)) mergeTrackinfo(draft, moduleKey(module), strategy);
    const replacement = packageOf(parseContent(strategy.content));
    if (!replacement.fullName) continue;
    const { components, modules } = draft.pageInfo;
    // The matches from all three lists are collected before the first one is altered. Each is
    // changed in place, so draft and page information agree on the package.
    for (const module of [...draft.modules, ...recordsOf(components), ...recordsOf(modules)].filter(
      isReplaced,
    )) {
      Object.assign(module, replacement);
    }
  }
  log("--- POST smartModProcess end ---");
}

function defaultStrategy({ task }: UnknownRecord) {
  const strategies = checkedList(valueAt(task, "strategyList"));
  // The entry marked with `isDefault` 1 wins wherever it stands; without a mark the first is
  // taken. An empty list gives undefined, and the caller then skips the task.
  return strategies.find(({ isDefault }) => Number(isDefault) === 1) ?? strategies[0];
}

function applyStrategies(entries: UnknownRecord[], response: UnknownRecord, draft: Draft, log: Log) {
  log("--- POST smartCompProcess start ---");
  const strategies = strategiesOf(response, log);
  for (const entry of entries) {
    const id = asString(entry.moduleId);
    const strategy = strategies[taskIdOf(entry)];
    log("moduleId = ", id);
    // Entries may name modules that are not on this screen; storing data for them is avoided.
    if (!draft.modules.some((module) => moduleKey(module) === id)) log("don't have module");
    else if (strategy) {
      const data = decodeKey(strategy.key, valueAt(entry.task, "additions"));
      // The strategy is added beside the module's other data. A key "size^big" with the codes 10
      // and 11 is stored as `[{ k: 10, v: 11 }]`.
      draft.data[id] = { ...draft.data[id], _uiStrategy_: { data, trackParams: strategy.trackParams } };
      mergeTrackinfo(draft, id, strategy);
    }
  }
  log("--- POST smartCompProcess end ---");
}

/** Where several tasks concern a module, their values for a parameter are joined by ";". */
function mergeTrackinfo(draft: Draft, moduleId: string, { trackParams }: UnknownRecord) {
  const merged = { ...draft.trackMap?.[moduleId] };
  for (const [key, value] of Object.entries(asRecord(trackParams))) {
    // With "a" recorded and "b" arriving, the result is "a;b". A value that the earlier text
    // already contains is not added again, so two tasks with `spm` 1 leave "1".
    const earlier = asString(merged[key]);
    if (!earlier) merged[key] = String(value);
    else if (!earlier.includes(String(value))) merged[key] = `${earlier};${value}`;
  }
  draft.trackMap = { ...draft.trackMap, [moduleId]: merged };
}
