/*
 * Takes a record from sampling to sending. `processRecord` fills in the record's context, then
 * runs checks that can each end its way with a notice; what passes is sent or, while required
 * options are unset, put in `_heldRecords`. `releaseHeldRecords` sends that list later and has to
 * be called once the options are set, as nothing here watches them. Both work on state kept in the
 * tracker, such as its options and held records.
 */
import type { TrackerRecord } from "../../platform/contracts/error-tracker";
import { attempt } from "../../shared/guarded";
import { isObject } from "../../shared/values/objects";
import { addPageContext, fillMissing, hasDocument, userAgent } from "./page-context";
import { cleanTrackerField } from "./query-codec";
import { recordCodes } from "./record-codes";
import type { Tracker } from "./tracker";
import { sendRecord } from "./transport";

/** The way of every record: sampled, completed, checked against repeats and filters, then sent or held. */
export function processRecord(tracker: Tracker, record: TrackerRecord) {
  const notice = (message: unknown) => tracker._notice(message);
  if (tracker._script.build.isWebOnly && !hasDocument()) return notice("当前 window 对象不存在");
  // Must come before the sampling, which depends on the type.
  record.type ??= record.code ?? recordCodes.scriptError;

  const errorRate =
    record.type === recordCodes.scriptError ? (record.sampleRate ?? (tracker.sampleRate || 1)) : null;
  // A random 0.4 exceeds a rate of 0.1 and drops the record, while a rate of 1 drops none. Null
  // and undefined skip the draw.
  for (const rate of [errorRate, record.sampleRate]) {
    if (rate !== null && rate !== undefined && Math.random() > rate)
      return notice(`当前已设置采样率${rate}，未被采集`);
  }

  // Must precede the checks below, since the pid, uid and page that they read may come from here.
  enrich(tracker, record);
  // Plugins leave that to the tracker, and the page's filters may send records elsewhere.
  for (const [name, value] of Object.entries(record)) {
    if (typeof value === "string") record[name] = cleanTrackerField(name, value);
  }
  if (!record.pid) return notice("未配置 pid，请求未发送");

  // Made from the cleaned fields and before `beforeLog`, whose changes thus don't affect what
  // counts as a repeat. A missing field leaves an empty place between the underscores.
  const id = [record.type, record.uid, record.page, record.msg, record.ajaxurl].join("_");
  if ((record.oncePerSession ?? tracker.oncePerSession) && tracker._acceptedIds.has(id)) {
    return notice("当前由于 OncePerSession 策略，未被采集");
  }
  if (matches(record.msg, tracker.msgWhitelist || tracker.msgWhiteList)) {
    return notice("当前由于 msgWhitelist 过滤，未被采集");
  }
  if (matches(record.page, tracker.urlWhitelist || tracker.urlWhiteList)) {
    return notice("当前由于 urlWhitelist 过滤，未被采集");
  }
  // Only false drops the record. An object takes its place; after any other result, such as
  // undefined, the record itself goes on, with whatever the hook changed in it.
  const verdict = attempt(() => tracker.beforeLog?.(record));
  if (verdict === false) return notice("当前由于 beforeLog 返回 false，未被采集");
  const accepted = isObject(verdict) ? verdict : record;

  // Entered only now, so a record turned away above doesn't block a later one like it. Records
  // that end up held count as accepted too.
  tracker._acceptedIds.add(id);
  tracker._acceptedCount++;
  if (tracker.consoleDisplay) notice(accepted.msg);
  if (hasRequiredFields(tracker)) return sendRecord(tracker, accepted);
  tracker._heldRecords.push(accepted);
  notice("当前由于 requiredFields 未设置完成，打点请求被暂时缓存");
}

/** Once the required options are set, the held records leave with all options as their fields. */
export function releaseHeldRecords(tracker: Tracker) {
  if (!tracker._heldRecords.length || !hasRequiredFields(tracker)) return;
  // The page's own options stay; undefined ones are filled from the identity as it is now, not as
  // it was when the records were held.
  fillMissing(tracker._userOptions, identity(tracker));
  // `splice(0)` empties the list before the first send, so a later call can't send the same
  // records again.
  for (const record of tracker._heldRecords.splice(0)) {
    attempt(() => sendRecord(tracker, Object.assign(record, tracker._userOptions)));
  }
}

/**
 * Null, undefined and empty text count as unset, 0 and false as set.
 */
const hasRequiredFields = ({ requiredFields, _userOptions }: Tracker) =>
  (requiredFields || []).every((name) => (_userOptions[name] ?? "") !== "");

/** `search`, because `test` on a global pattern misses every other match. */
const matches = (value: unknown, pattern?: RegExp | string) =>
  pattern && value !== undefined && String(value).search(pattern) >= 0;

/** A resolver that throws costs its field, not the record. */
function identity(tracker: Tracker) {
  return {
    uid: attempt(() => tracker.uidResolver?.()) ?? "",
    pid: tracker.pid,
    rel: attempt(() => tracker.releaseResolver?.()) ?? "",
    ua: tracker.uaParser ? attempt(() => tracker.uaParser?.(userAgent())) : userAgent(),
  };
}

function enrich(tracker: Tracker, record: TrackerRecord) {
  const { build, loadedAt } = tracker._script;
  // Empty values are replaced as well, so a blank `uid` in the record gives way to the resolved
  // one.
  for (const [name, value] of Object.entries(identity(tracker))) record[name] ||= value;
  // In seconds since the tracker was defined: 1234 ms give 1.23.
  record.delay = Number(((Date.now() - loadedAt) / 1000).toFixed(2));
  record.tracker_ver = build.version;
  record.patch_ver = tracker.PATCH_VERSION || "-";
  if (!hasDocument()) return;
  addPageContext(record, record.ignoredQueries || tracker.ignoredQueries || []);
  record.last_pos = tracker._pointerPosition;
}
