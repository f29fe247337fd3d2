/*
 * Turns a finished record into one comma-separated line and sends it as an image request. sendLine
 * lets the page's hook change the record, cleans its parameters, and then has a layout read the
 * tracker and the record. A layout is a plain list in which position gives a field its meaning, so
 * values are escaped before they are joined.
 */
import { sendImage } from "../../../../shared/network/beacon";
import { cleanRecord, withoutSecrets } from "../../../../shared/reporting/credential-removal";
import { asRecord, asString, isObject, type UnknownRecord } from "../../../../shared/values/objects";
import { encodeText } from "../../../../shared/values/text-encoding";
import { quietly } from "../../../common/quietly";
import { stringify } from "../core/caret-text";
import { describeClient } from "../core/client";
import type { BehaviourTracker, LogRecord } from "../types";

/** The fields of a line, in the collector's order. */
export type Layout = (tracker: BehaviourTracker, record: LogRecord) => unknown[];

const maxUrlLength = 300;

const recordLine: Layout = (tracker, record) => {
  const referSpm = tracker.refSpm || tracker.referSPM;
  const { platform, environment } = describeClient();
  // Position is all that identifies a field, so a value that is missing still takes its place as
  // empty text. Adding or removing an entry shifts all that follow it.
  return [
    "DW-COOKIE",
    tracker.sessionId,
    userId(tracker, record),
    record.actionId,
    record.spmId || record.seedId,
    referSpm,
    withoutSecrets(asString(tracker.url)).slice(0, maxUrlLength),
    tracker.ref || referSpm,
    paramsField(record),
    withoutSecrets(asString(tracker.chInfo)),
    tracker.platformType,
    tracker.pageId,
    navigator.userAgent,
    platform,
    environment,
    tracker.srcSpm,
    tracker.referPageId,
    tracker.bizType,
    ...unused(1),
    window.innerWidth,
    window.innerHeight,
    window.devicePixelRatio,
    systemField(tracker),
    tracker.quindarExpId,
  ];
};

export const eventLine: Layout = (tracker, record) => [
  "D-AE",
  localTime(new Date()),
  tracker.clientId,
  ...unused(1),
  "2",
  ...unused(1),
  tracker.sessionId,
  userId(tracker, record),
  1000,
  record.actionId,
  tracker.bizType,
  tracker.logLevel,
  tracker.pageId,
  ...unused(12),
  `${window.innerWidth}x${window.innerHeight}x${window.devicePixelRatio}`,
  ...unused(3),
  navigator.userAgent,
  ...unused(3),
  systemField(tracker),
  ...unused(2),
  paramsField(record),
];

/** Makes the record's line from the settings of this moment, and sends it. The record is changed. */
export function sendLine(tracker: BehaviourTracker, record: LogRecord, layout = recordLine) {
  // Runs before the cleaning below, so what the hook adds to an object param4 is cleaned too. A
  // hook that throws doesn't keep the record from being sent.
  if (typeof tracker._beforePackFinalData === "function")
    quietly(() => tracker._beforePackFinalData?.(record), console.warn);
  // A param4 that is already text passes unchanged: send and the exposure merger clean theirs
  // before they get here.
  if (isObject(record.param4)) record.param4 = tidyParams(cleanRecord(record.param4));
  if (record.actionId === "clicked" && record.spmId) tracker.set({ lastClkSpm: record.spmId });
  // "a,b" becomes "a%2Cb", and null or undefined becomes "", so a comma in the joined line can
  // only be a separator.
  const fields = layout(tracker, record).map((field) => escapeCommas(String(field ?? "")));

  if (tracker.debug) console.log(fields);
  if (!tracker.server) console.warn("请配置Pathlo服务接收地址");
  else
    sendImage(`${tracker.server}?data=${encodeText(fields.join())}&time=${Date.now()}&_input_charset=utf-8`);
}

function tidyParams(params: UnknownRecord) {
  for (const [key, value] of Object.entries(params))
    if (typeof value === "string") params[key] = escapeCommas(value).replace(/\s+/g, " ");
  // Cut after the escaping, so an escaped comma counts as three of the 300 characters.
  if (typeof params.fullURL === "string") params.fullURL = params.fullURL.slice(0, maxUrlLength);
  return params;
}

const escapeCommas = (text: string) => text.replace(/,/g, "%2C");

const unused = (count: number) => Array.from({ length: count }, () => "");

const systemField = ({ sysInfo }: BehaviourTracker) => stringify(cleanRecord(asRecord(sysInfo)));

const paramsField = ({ param4 }: LogRecord) => (typeof param4 === "string" ? param4 : stringify(param4));

/**
 * The first id that is set wins. bucUserId counts only if the record's own __ut is the text "3";
 * the number 3 doesn't match.
 */
function userId({ role_id, roleId, backupUserId, bucUserId }: BehaviourTracker, { param4 }: LogRecord) {
  return role_id || roleId || backupUserId || (asRecord(param4).__ut === "3" ? bucUserId : "");
}

/** "2026-03-07 09:05:02:40" */
function localTime(date: Date) {
  const twoDigits = (...numbers: number[]) => numbers.map((number) => String(number).padStart(2, "0"));
  const day = [date.getFullYear(), ...twoDigits(date.getMonth() + 1, date.getDate())];
  // The milliseconds are not padded: 40 ms is written as 40, not 040.
  const time = [...twoDigits(date.getHours(), date.getMinutes(), date.getSeconds()), date.getMilliseconds()];
  return `${day.join("-")} ${time.join(":")}`;
}
