/*
 * Listens for script errors, rejections and, if the tracker asks for it, failed resources, and
 * turns them into records for `tracker.log`. Rejections take the same path as script errors, so
 * both share the rule for opaque messages and the sampling of stacks. One count of accepted
 * records feeds the flood gate for all three sources.
 */
import type { TrackerRecord } from "../../platform/contracts/error-tracker";
import { attempt } from "../../shared/guarded";
import { nearPath } from "../../shared/reporting/element-paths";
import { readMember, watchRejections, watchResourceFailures } from "../../shared/reporting/error-events";
import { cutText } from "../../shared/reporting/finite-json";
import { createFloodGate } from "../../shared/reporting/flood-gate";
import { oneIn } from "../../shared/reporting/sampling";
import { isObject } from "../../shared/values/objects";
import { recordCodes } from "./record-codes";
import { stackDigest } from "./stack-digest";
import type { Tracker } from "./tracker";

/** All that browsers reveal of an error in a cross-origin script. */
const opaqueMessage = "Script error";
/** Where errors are sampled, one in this many gets its stack. */
const stackSampling = 10;

/** Records script errors, rejections and failed resources, until the returned function is called. */
export function captureErrors(tracker: Tracker) {
  const script = tracker._script;
  // Kept on the script, not the tracker, and taken once: a second capture then chains to the
  // page's handler and not to that of the first. A page without a handler gives null, which counts
  // as taken.
  if (script.earlierErrorHook === undefined) script.earlierErrorHook = window.onerror;
  const { build, earlierErrorHook } = script;
  let sentCount = 0;
  const isFlooded = createFloodGate(() => sentCount);
  /** What the page logs itself doesn't count. */
  const log = (record: TrackerRecord) => {
    const earlierCount = tracker._acceptedCount;
    tracker.log(record);
    // Adds only what this call got accepted, so a record that was sampled out or filtered adds 0.
    sentCount += tracker._acceptedCount - earlierCount;
  };

  function onScriptError(message: unknown, error: unknown) {
    if (isFlooded()) return;
    const msg = typeof message === "string" && /^script error\.?$/i.test(message) ? opaqueMessage : message;
    if (tracker.ignoreScriptError && msg === opaqueMessage) return;
    // With no rate set, or a rate of 1, an error keeps its stack; at 0.5, say, only one in ten
    // does.
    const hasStack = error && ((tracker.sampleRate || 1) === 1 || oneIn(stackSampling));
    log({
      code: recordCodes.scriptError,
      msg: cutText(msg),
      ...(hasStack ? stackDigest(error) : {}),
    });
  }

  function onRejection({ reason }: PromiseRejectionEvent) {
    const message = isObject(reason) ? readMember(reason, "message") : undefined;
    if (message || build.recordsAllRejections) onScriptError(message, reason);
  }

  function onResourceFailure(element: Element) {
    if (isFlooded()) return;
    log({
      code: recordCodes.resource,
      sampleRate: tracker.resourceErrorSampleRate || 1,
      msg: `${build.resourceUrl(element)} 获取失败`,
      c1: element.tagName.toLowerCase(),
      c2: nearPath(element),
    });
  }

  // Not an arrow function, because the page's handler must get the `this` of the call.
  window.onerror = function (...args) {
    const [message, , , , error] = args;
    // A page's handler returns true to keep the error off the console.
    const isHandled: unknown = attempt(() => earlierErrorHook?.apply(this, args));
    // Guarded apart from the page's handler, so that a throw in one doesn't stop the other.
    attempt(() => onScriptError(message, error));
    return isHandled;
  };
  const stopFunctions = [watchRejections(onRejection)];
  if (tracker.resourceError) stopFunctions.push(watchResourceFailures(onResourceFailure));

  return () => {
    window.onerror = earlierErrorHook;
    for (const stop of stopFunctions) stop();
  };
}
