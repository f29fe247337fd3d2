/*
 * Composes the messages that the handler sends to the framework. Everything goes out through post,
 * which adds the call's common data. Event records and page properties get their arguments from
 * recordArguments, and event ids are checked against the permitted ones before a record leaves.
 */
import { asRecord, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { randomString } from "../../../shared/values/random-ids";
import { statoraDebugLog } from "./debug-log";
import { send, startupParams } from "./framework";
import type { Positions } from "./page-stack";

/** One call of the handler, with what follows from it for its page. */
export interface Call {
  commonData: UnknownRecord;
  fields: UnknownRecord;
  /** `fields.param`, where the SDK puts a log's parameters. */
  param: UnknownRecord;
  /**
   * Empty when the call names no page.
   */
  pageName: string;
  positions: Positions;
}

const version = "frelmo_v1.1.5";
/**
 * Made once when the module loads, so the records of a script context share it.
 */
const sessionId = /* @__PURE__ */ randomString(16);

/** The start parameters that every record carries. */
const startFieldNames = [
  "developerVersion",
  "miniappVtDebugId",
  "miniappVtEnv",
  "miniappVtWsToken",
  "miniappVtAppId",
  "hostAppName",
  "appVersion",
  "frelmoUtdid",
  "sourceType",
];

const eventIds = {
  exposure: "2201",
  expose: "2201",
  EXP: "2201",
  IMPEXP: "2202",
  click: "2101",
  CLK: "2101",
  other: "19999",
  OTHER: "19999",
};

/** Besides the standard ids, the app takes those of this range. */
const minCustomId = 2900;
const maxCustomId = 19999;

export function post({ commonData }: Call, subType: string, extData: unknown) {
  send({ type: "behavior", subType, commonData, extData });
}

export function postAndLog(call: Call, subType: string, extData: unknown) {
  post(call, subType, extData);
  statoraDebugLog(subType, extData);
}

/** A page's name, for one that has given none. */
export const pathName = ({ appId, currentPagePath }: UnknownRecord) => `${appId}_${currentPagePath}`;

export function recordArguments({ commonData }: Call, fields: UnknownRecord, extra?: UnknownRecord) {
  const start = startupParams();
  const args: UnknownRecord = {};
  for (const name of startFieldNames) if (start[name] !== undefined) args[name] = start[name];
  // Start parameters give way to the call's fields, those to the extra ones, and all of them to
  // the fixed fields below.
  Object.assign(args, fields, extra);
  // The start link's scm fills in only where the record has none.
  if (!args.scm && start.scm) args.scm = start.scm;
  return Object.assign(args, {
    pageName: fields.pageName || fields.name || pathName(commonData),
    currentPagePath: fields.pageUrl || commonData.currentPagePath,
    jsver: fields.jsver || "statora_universal",
    lver: fields.lver || version,
    _lver: version,
    rotemba: "2",
    _p_seid: sessionId,
    mini_app_id: commonData.appId,
    frelmoVersion: commonData.frelmoVersion || "",
  });
}

function postRecord(call: Call, eventId: unknown, arg1: unknown, args: object) {
  post(call, "customAdvance", { eventId, pageName: call.pageName, arg1, arg2: "", arg3: "", args });
}

export function postCustomRecord(call: Call, action: string) {
  const { fields, param, positions } = call;
  const logkey = fields.logkey || fields.arg1;
  // A record needs a key; without one the call sends nothing.
  if (!logkey) return;
  const args = recordArguments(call, { ...fields, "spm-cnt": positions["spm-cnt"] }, param);
  // The action's own id goes first: a "click" is "2101" even with an eventId of 2950.
  postRecord(call, permittedId(valueAt(eventIds, action) ?? fields.eventId), logkey, args);
}

function permittedId(id: unknown) {
  const number = Number.parseInt(String(id), 10);
  // Both ends belong to the range. An id that isn't a number compares false twice and so passes
  // unchanged, while 2500 becomes "19999" and 2101 passes as a standard id.
  const isOutside = number < minCustomId || number > maxCustomId;
  return isOutside && !Object.values(eventIds).includes(String(number)) ? eventIds.other : id;
}

export function postPluginExposures(call: Call, pluginIds: unknown[]) {
  // One record for each id; empty ones are dropped.
  for (const pluginId of pluginIds.filter(Boolean)) {
    postRecord(call, eventIds.exposure, "/miniapp_plugin_exp", recordArguments(call, { pluginId }));
  }
}

export function withoutEmpty(fields: object) {
  const filled: UnknownRecord = {};
  // Drops 0 and false as well as empty strings.
  for (const [name, value] of Object.entries(asRecord(fields))) if (value) filled[name] = value;
  return filled;
}
