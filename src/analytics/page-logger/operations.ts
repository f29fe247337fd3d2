/*
 * Wraps the logger's functions and assigns them to the shared `tallyx` object. A call first runs
 * the commands queued before it, then its action inside `quietly`; `getter` adds a fallback for
 * missing values on top of that. Two page view functions also go on `state`, without this
 * wrapping.
 */
import type { LoggerOperations } from "../../platform/contracts/logger";
import { isPlainObject, type UnknownRecord } from "../../shared/values/objects";
import { isInternationalCdn } from "../common/cdn";
import { getCookie } from "../common/cookies";
import { quietly } from "../common/quietly";
import { runEarlierCommands } from "./core/command-queue";
import { afterPageView, afterRecord, beforePageView, beforeRecord } from "./core/hooks";
import { appendMetaInfo, getMetaInfo, setMetaInfo, setting } from "./core/meta-info";
import { state, tallyx, version } from "./core/state";
import { updatePageProperties } from "./logs/page-properties";
import { announcePageView, launch, sendPageView, sendPV } from "./logs/page-view";
import { record, recordUdata } from "./logs/record";
import { getPvId, setPageSPM } from "./position/page-position";
import { send } from "./transport/send";

/** Puts the logger's operations on `tallyx`. */
export function addOperations(cdn: string) {
  // `cdn` is fixed when the operations are added, whereas `statora-env` and `window.Breezel` are
  // looked up at each call, so later changes to them count.
  const operations: LoggerOperations = {
    record: operation(record),
    recordUdata: operation(recordUdata),
    sendPV: operation(sendPV),
    launch: operation(launch),
    updatePageProperties: operation(updatePageProperties),
    setPageSPM: operation(setPageSPM),
    setMetaInfo: operation(setMetaInfo),
    appendMetaInfo: operation(appendMetaInfo),
    send: operation(send),
    beforeSendPV: operation(beforePageView.add),
    afterSendPV: operation(afterPageView.add),
    beforeRecord: operation(beforeRecord.add),
    afterRecord: operation(afterRecord.add),
    isInternational: operation(() => isInternationalCdn(cdn) || setting("statora-env") === "int"),
    on: operation(on),
    cloneDeep: operation(cloneDeep),
    getMetaInfo: getter(getMetaInfo),
    getCdnPath: getter(() => cdn),
    getCookie: getter(getCookie),
    getParam: getter((name) => window.Breezel?.getParam?.(name)),
    getPvId: getter(getPvId),
  };
  Object.assign(tallyx, operations);
  tallyx.lver = version;
  // Only null or undefined is replaced, so a debug flag that was set earlier survives.
  tallyx.statoraDebug ??= false;
  state._sendPV = sendPageView;
  state._sendPseudo = announcePageView;
}

/** An operation never throws, and never overtakes a command that was queued before the call. */
function operation<Args extends unknown[], Result>(action: (...args: Args) => Result) {
  return (...args: Args) => {
    // Has to come before the action: a queued `setMetaInfo`, for example, must be in place when
    // `sendPV` reads its settings.
    runEarlierCommands();
    return quietly(() => action(...args));
  };
}

/** An operation that returns "" for what it can't read. */
function getter<Args extends unknown[], Result>(read: (...args: Args) => Result) {
  // Only null and undefined become ""; 0 and false are passed on.
  return (...args: Args) => operation(read)(...args) ?? "";
}

/** Listens without blocking scrolling. */
function on(target: EventTarget, type: string, listener: EventListener) {
  // A passive listener can't call off the default action. The pattern matches anywhere in the
  // name, so "mousedown" is passive too, while "click" is not.
  target.addEventListener(type, listener, { passive: /touch|mouse|scroll|wheel/i.test(type) });
}

/**
 * Copies arrays and plain objects at every depth; other values are shared with the original. The
 * input must not contain itself, as the recursion ends only at such other values.
 */
function cloneDeep(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(cloneDeep);
  if (!isPlainObject(value)) return value;
  const copy: UnknownRecord = {};
  for (const key of Object.keys(value)) copy[key] = cloneDeep(value[key]);
  return copy;
}
