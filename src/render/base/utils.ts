// The small tools that the older pages and their modules share.
import { callBridge } from "../../shared/apps/call-bridge";
import { whenContainerReady } from "../../shared/apps/container-ready";
import { delay as timeout, withTimeout } from "../../shared/async/with-timeout";
import { Url } from "../../shared/urls/url";
import { asRecord, isObject, isPlainObject, type UnknownRecord, valueAt } from "../../shared/values/objects";

export { isPlainObject, timeout, Url };

/** Modules draw nothing until they have their verdict. Slow phones need seconds for it; some apps stay silent. */
const ratingTimeoutMs = 5000;

/** The app rates devices, and how they are doing just now, from 1 to this. */
export const lowestLevel = 3;

export const isString = (value: unknown): value is string => typeof value === "string";
export const isFunction = (value: unknown): value is Function => typeof value === "function";

const characterReferences: Record<string, string> = {
  '"': "&quot;",
  "&": "&amp;",
  "'": "&#39;",
  "<": "&lt;",
  ">": "&gt;",
};

/** Makes a string fit for markup; in an array or object, every string, in place. */
export function escapeHtml<Value>(value: Value): Value extends string ? string : Value;
export function escapeHtml(value: unknown) {
  // What lies in several places is escaped once, and a circle ends.
  const known = new Set<unknown>();
  function escapeValue(each: unknown) {
    if (isString(each)) return each.replace(/["&'<>]/g, (character) => characterReferences[character]!);
    if (isObject(each) && !known.has(each)) {
      known.add(each);
      for (const key of Object.keys(each)) each[key] = escapeValue(each[key]);
    }
    return each;
  }
  return escapeValue(value);
}

/** Calls back a while after the page has loaded or, in an app, after its bridge is ready. */
export function pageLoadRunner<Argument>(
  callback: (argument?: Argument) => void,
  argument?: Argument,
  context: unknown = window,
  delayMs = 200,
) {
  whenContainerReady(() => setTimeout(() => callback.call(context, argument), delayMs));
}

/** The app's rating of the device: `deviceLevel`, and `runtimeLevel` at the top or in `memoryInfo`. */
export function getPerfInfo() {
  return new Promise<unknown>((resolve, reject) => {
    if (!window.Breezel?.isAvailable) reject("Breezel is not available");
    else callBridge("OrvqHADeviceEvaluationBridge", "getPerformanceInfo", {}, resolve, reject);
  });
}

/** The bridge sends its code as a string, or as the first of an array. */
export const isBridgeSuccess = ({ ret }: UnknownRecord) =>
  (Array.isArray(ret) ? ret[0] : ret) === "HY_SUCCESS";

type DowngradeVerdict = [shouldDowngrade: boolean, deviceLevel?: number];

/** Should a module leave out what is costly? The page may say so for all devices; otherwise the app's rating does. */
export function checkModuleDowngrade(key: string, callback: (...verdict: DowngradeVerdict) => void) {
  const settings = asRecord(window.__customConfig?.moduleDowngradeCfg);
  if (settings.enable && valueAt(settings, key, "global") === true) return callback(true);
  withTimeout(getPerfInfo(), ratingTimeoutMs, () => undefined)
    .then(judgeDevice)
    .catch((): DowngradeVerdict => [false, -1])
    .then((verdict) => callback(...verdict));
}

function judgeDevice(rating: unknown): DowngradeVerdict {
  if (!isObject(rating)) return [false, -1];
  if (!isBridgeSuccess(rating)) return [false];
  const runtimeLevel = rating.runtimeLevel || valueAt(rating, "memoryInfo", "runtimeLevel");
  if (Number(runtimeLevel) === lowestLevel) return [true];
  const deviceLevel = Number(rating.deviceLevel);
  // Android's medium devices do no better than other systems' slow ones.
  return [false, deviceLevel === 2 && /android/i.test(navigator.userAgent) ? lowestLevel : deviceLevel];
}
