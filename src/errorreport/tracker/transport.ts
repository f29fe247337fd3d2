/*
 * Delivers a finished record to the collector by the page's callback, the natyx fetch, a beacon or
 * an image, in that order of preference. The query codec strips secrets and encodes the fields;
 * the beacon carries them in a JSON body, the other ways in the URL.
 */
import type { TrackerRecord } from "../../platform/contracts/error-tracker";
import { attempt } from "../../shared/guarded";
import { sendImage } from "../../shared/network/beacon";
import { globalScope } from "../../shared/runtime";
import { statisticsLogHost } from "../../shared/settings/error-reporting";
import { hasDocument } from "./page-context";
import { beaconForm, encodeQuery } from "./query-codec";
import type { Tracker } from "./tracker";

const defaultPath = "fsp.1.1";
/**
 * These steer the handling of a record on the page and are left out of the query.
 */
const unsentFields = ["code", "base", "sampleRate", "oncePerSession"];

const isWebPage = ({ isNatyx }: Tracker) => hasDocument() && !isNatyx;

/**
 * An explicit protocol option wins. Otherwise the address takes the page's protocol, except on
 * `file:` pages, where it would point to a file.
 */
export function logRoot(tracker: Tracker) {
  const { protocol } = tracker;
  const root = `//${statisticsLogHost}/`;
  if (protocol === "http" || protocol === "https") return `${protocol}:${root}`;
  return isWebPage(tracker) && location.protocol === "file:" ? `http:${root}` : root;
}

/** Sends a record in the first way that the options and the host allow. */
export function sendRecord(tracker: Tracker, record: TrackerRecord) {
  const { hasTransportOptions } = tracker._script.build;
  const { natyxFetch } = tracker;
  const callback = hasTransportOptions && tracker.fetchCallBack;
  const wantsBeacon = !hasTransportOptions || tracker.useSendBeacon;
  // Leading slashes go because the root ends in one: "/fsp.1.3" is appended as "fsp.1.3".
  const endpoint = tracker.getFetchProtocol() + (record.base || defaultPath).replace(/^\/+/, "");
  // A function, so that a record sent by beacon isn't encoded for a URL as well.
  const url = () => `${endpoint}?${encodeQuery(record, unsentFields)}`;
  tracker._notice("当前打点参数", record);

  if (callback) {
    callback(url());
    tracker._notice("当前已使用 fetchCallBack ");
  } else if (tracker.isNatyx && natyxFetch) {
    try {
      natyxFetch.fetch({ method: "GET", type: "json", url: url() });
      tracker._notice("natyx 打点请求已发出");
    } catch {
      tracker._notice("natyx fetch 发送打点请求失败");
    }
  } else if (wantsBeacon && postBeacon(endpoint, record)) tracker._notice("sendBeacon 打点请求已发出");
  else if (isWebPage(tracker)) {
    sendImage(url());
    tracker._notice("打点请求已发出");
  } else tracker._notice("当前非 web 环境，发送异常信息失败");
}

/** Fails where beacons are missing or throw. One that the browser has no room for counts as sent. */
function postBeacon(endpoint: string, record: TrackerRecord) {
  if (!globalScope.Blob) return false;
  return attempt(() => {
    // Unlike the URL form, this one doesn't cut values at 512 characters.
    const gokey = encodeQuery(record, unsentFields, beaconForm);
    navigator.sendBeacon(endpoint, JSON.stringify({ gmkey: "OTHER", gokey, logtype: "2" }));
    return true;
  });
}
