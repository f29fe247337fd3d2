/*
 * Turns the framework's calls into messages about pages and events. A call's fields are first
 * copied without credentials, then the page stack is brought in line with the framework's view
 * ids, and only then is the call read, since its positions come from the page on top. The action's
 * name decides which messages go out; a name that isn't listed counts as an event. Page views and
 * taps also leave behind what the next page will report as the way that led to it.
 */
import { attempt } from "../../../shared/guarded";
import { cleanRecord } from "../../../shared/reporting/credential-removal";
import {
  asArray,
  asRecord,
  asString,
  isPlainObject,
  type UnknownRecord,
} from "../../../shared/values/objects";
import { printError } from "../core/common";
import { isDebug, parseOrLog } from "./debug-log";
import { type FrameworkOptions, hasCustomSpm, setOptions } from "./framework";
import { getAllProperties, getSpm, type Respond } from "./getters";
import {
  type Call,
  pathName,
  post,
  postAndLog,
  postCustomRecord,
  postPluginExposures,
  recordArguments,
  withoutEmpty,
} from "./messages";
import {
  defaultSpmPrefix,
  hasOpenPage,
  type Positions,
  setTapSpm,
  syncPages,
  takeFirstPage,
  topPositions,
  viewTopPage,
} from "./page-stack";

/**
 * Counts the JSON of the merged properties, not just that of one call.
 */
const maxSessionJsonLength = 1024;
/**
 * These set the top page's position before it is read.
 */
const pageActions = ["enter", "pageview", "updatePageProperties"];

/** All session properties given so far. */
const session: UnknownRecord = {};

/** Makes the framework's handler. All handlers of a script context share their state and the latest options. */
export function StatoraRotembaFrelmo(options: FrameworkOptions) {
  setOptions(options);
  return (name = "", commonData?: object, data?: object, callback?: Respond) => {
    // An error in here is printed and doesn't reach the framework.
    attempt(() => {
      const { extData, pagesViewIds } = asRecord(data);
      const fields = cleanFields(asRecord(extData));
      // Has to come before readCall, which reads and changes the page on top.
      if (Array.isArray(pagesViewIds)) syncPages(pagesViewIds);
      const action = effectiveAction(name, fields);
      const call = readCall(action, asRecord(commonData), fields);
      run(action, call, typeof callback === "function" ? callback : () => {});
    }, printError);
  };
}

/** The fields without credentials. A gokey is encoded, and was cleaned by the SDK that composed it. */
function cleanFields(fields: UnknownRecord): UnknownRecord {
  // The result is a new object, so readCall can add to it without changing the framework's data.
  // Nested parameters get the same treatment.
  const { gokey, param, params } = fields;
  return {
    ...cleanRecord(fields),
    ...(gokey !== undefined && { gokey }),
    ...(isPlainObject(param) && { param: cleanFields(param) }),
    ...(isPlainObject(params) && { params: cleanFields(params) }),
  };
}

/** The SDK sends several actions under one name. */
function effectiveAction(name: string, { type }: UnknownRecord) {
  if (name !== "commitgvlq" || !type) return name;
  // With the type "updateNextProp" the call becomes "updateNextPageProperties"; other types are
  // action names already.
  return type === "updateNextProp" ? "updateNextPageProperties" : String(type);
}

function readCall(action: string, commonData: UnknownRecord, fields: UnknownRecord): Call {
  const param = asRecord(fields.param);
  // A field of the call itself goes before one of the same name in param.
  const given = (name: string) => asString(fields[name] || param[name]);
  const activity = given("activityId") && `_${given("activityId")}`;

  if (pageActions.includes(action) && hasOpenPage()) {
    // "pages/index/index" with the activityId "a7" gives "pages_index_index_a7". Slashes become
    // underscores, and the activity keeps its views apart from the page's others.
    const pageKey = asString(commonData.currentPagePath).replace(/\//g, "_") + activity;
    const defaultSpm = `${defaultSpmPrefix}${commonData.appId}.${pageKey}.0.0`;
    fields.spmId = defaultSpm;
    // Must run before topPositions below, so that the call sees the position it has just set.
    // Pages with positions of their own get no default here.
    viewTopPage(hasCustomSpm() ? undefined : given("spm-cnt") || defaultSpm);
  }

  const fromStack = topPositions();
  // What the call names holds for its messages, whatever the stack says.
  const position = (name: keyof Positions) => given(name) || fromStack[name];
  return {
    commonData,
    fields,
    param,
    pageName: asString(fields.pageName || fields.name || param.pageName || param.name) + activity,
    positions: {
      "spm-cnt": position("spm-cnt"),
      "spm-url": position("spm-url"),
      "spm-pre": position("spm-pre"),
    },
  };
}

function run(action: string, call: Call, respond: Respond) {
  const { commonData, fields, pageName } = call;
  switch (action) {
    case "pageview":
      // The framework's own page view; pages with positions of their own send theirs with "enter".
      return hasCustomSpm() ? undefined : enterPage(call);
    case "enter":
      return enterPage(call);
    case "updatePageName":
      return postAndLog(call, action, { pageName });
    case "updatePageUrl":
      return post(call, action, { pageUrl: fields.pageUrl || fields.url || commonData.currentPagePath });
    case "updatePageProperties":
      return postPageProperties(call, post);
    case "updateNextPageProperties":
      return updateNextPage(call);
    case "updatePageGvlqparam":
    case "updateNextPageGvlqparam":
      return passGvlqParams(call, action);
    case "skipPage":
    case "pageAppear":
    case "pageDisappear":
      return post(call, action, {});
    case "customAdvance":
      return postCustomRecord(call, action);
    case "statoraDebug":
      return isDebug(fields.isDebug);
    case "getPageSpmUrl":
      return getSpm(action, "spmUrl", respond);
    case "getPageSpmPre":
      return getSpm(action, "spmPre", respond);
    case "getPageAllProperties":
      return getAllProperties(respond);
    case "updateSessionProperties":
      return updateSession(call);
    case "pluginComponentView":
      return postPluginExposures(call, asArray(fields.pluginIds));
    default:
      // Runs for events without a logkey too: they send no record, but can still set the next
      // page's spm-url.
      noteTap(call);
      return postCustomRecord(call, action);
  }
}

function enterPage(call: Call) {
  // The path stands in for a missing name only when the page has a position; otherwise no name is
  // sent.
  const pageName = call.pageName || (call.positions["spm-cnt"] && pathName(call.commonData));
  if (pageName) postAndLog(call, "updatePageName", { pageName });
  // The entry flag goes with the first page entered in the script context, and with no later one.
  postPageProperties(call, postAndLog, takeFirstPage() ? { _p_entry_flag: 1 } : {});
  // The copy gives the exposure the name found above, as the call's own may be empty. Without a
  // pluginId nothing is sent.
  postPluginExposures({ ...call, pageName }, [call.fields.pluginId]);
}

/** Sends the page's properties, and those that the next page has unless a tap says more. */
function postPageProperties(call: Call, deliver: typeof post, more?: UnknownRecord) {
  const { fields, param, positions } = call;
  // Later ones win: param over the positions, and the extra properties over both.
  const properties = { ...withoutEmpty(positions), ...param, ...more };
  deliver(call, "updatePageProperties", recordArguments(call, fields, properties));
  // The positions move down by one: a page at a.two.0.0 that was reached from a.b.c1.d1 leaves
  // a.two.0.0 as spm-url and a.b.c1.d1 as spm-pre.
  const next = withoutEmpty({ "spm-url": positions["spm-cnt"], "spm-pre": positions["spm-url"] });
  if (Object.keys(next).length) postAndLog(call, "updateNextPageProperties", next);
}

function updateNextPage(call: Call) {
  const properties = { ...asRecord(call.fields.params || call.fields) };
  post(call, "updateNextPageProperties", properties);
  // The framework has its copy by now; this one is for the stack, which gives it to the next page
  // entered.
  if (properties["spm-url"]) setTapSpm(asString(properties["spm-url"]));
}

function passGvlqParams(call: Call, action: string) {
  const { gvlqParamJson } = call.fields;
  const params = typeof gvlqParamJson === "string" ? parseOrLog("gvlqParamJson", gvlqParamJson) : call.fields;
  // JSON that can't be parsed gives undefined and sends nothing.
  if (params !== undefined) post(call, action, params);
}

function updateSession(call: Call) {
  // The merge comes before the check, so refused properties still count. Calls are refused until
  // the long value is replaced by a shorter one.
  const isTooLong = JSON.stringify(Object.assign(session, call.fields)).length > maxSessionJsonLength;
  if (isTooLong) console.log(`updateSessionProperties max length is ${maxSessionJsonLength}!`);
  else post(call, "updateSessionProperties", call.fields);
}

/** An event that names its block and its place in it may open the next page. */
function noteTap(call: Call) {
  const { fields, param, positions } = call;
  const c = fields.spmC || param.spmC || fields.pluginId || param.pluginId;
  const d = fields.spmD || param.spmD || fields.pointId || param.pointId;
  if (!positions["spm-cnt"] || !c || !d) return;
  // On a page at a.b.c.d, c1 and d1 give a.b.c1.d1.
  const spm = [...positions["spm-cnt"].split(".").slice(0, 2), c, d].join(".");
  setTapSpm(spm);
  post(call, "updateNextPageProperties", { "spm-url": spm });
}
