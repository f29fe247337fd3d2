import type { LogParams, RecordArguments } from "../../../platform/contracts/logger";
import { asRecord } from "../../../shared/values/objects";
import { pairs } from "../../common/pairs";
import { afterRecord, beforeRecord } from "../core/hooks";
import { objectSetting } from "../core/meta-info";
import { logToConsole, scriptName, state, tallyx, version } from "../core/state";
import { withDeviceId } from "../device/device-id";
import { functype, isSingleSendLog } from "../native/channel-choice";
import { nativeContext, sendNatively } from "../native/native-send";
import { getPvId, hasPageViewIds } from "../position/page-position";
import { recordUrl } from "../transport/log-hosts";
import { send } from "../transport/send";
import { beaconParameters, userIdIn } from "./beacon-tag";
import { loggedUrl, newCacheBuster } from "./common-fields";

/** Logs a click, an exposure or any other event, unless a hook cancels it. */
export function record(...args: RecordArguments) {
  if (!beforeRecord.allow()) return undefined;
  sendRecord(args, {}, afterRecord.notify);
  return true;
}

/** A record that also carries the position of its page, and skips the hooks. */
export function recordUdata(...args: RecordArguments): true {
  sendRecord(args, { "spm-cnt": state.spm.spm_cnt, "spm-pre": state.spm.spm_pre });
  return true;
}

/** In single-send mode, and for "WS-ONLY", nothing goes over the network; "WS" goes both ways. */
function sendRecord(
  [logkey, gmkey, gokey, method, callback]: RecordArguments,
  position: LogParams,
  runAfterHooks?: () => void,
) {
  const isSingle = isSingleSendLog(logkey);
  const usesNetwork = !isSingle && method !== "WS-ONLY";
  const usesApp = isSingle || method === "WS" || method === "WS-ONLY";

  // Read now: the page may have moved on by the time that the device id is known.
  const fieldsFor = recordFields(gmkey, gokey, position);
  const url = usesNetwork && recordUrl(logkey);
  const nativeData = usesApp && { functype: functype(gmkey, isSingle), logkey, ...nativeContext() };

  const finish = () => {
    runAfterHooks?.();
    if (typeof callback === "function") callback();
  };
  withDeviceId((deviceId) => {
    const fields = fieldsFor(deviceId);
    if (url) send(url, fields, method);
    if (nativeData)
      sendNatively("tlxq", { ...fields, ...nativeData }, finish, isSingle ? warnOfLoss : undefined);
    else finish();
  });
}

/** A single-send record has no other way to go. */
function warnOfLoss(error: unknown) {
  logToConsole(`warning: singleSendTlxq toGVLQName = toGVLQ2 errorMsg:${asRecord(error).message}`);
}

/** The record's fields in the collector's order, as a function of the device id. */
function recordFields(gmkey: string | undefined, ownGokey: string | undefined, position: LogParams) {
  const extra = pairs(objectSetting("statora-exdata"));
  let gokey = ownGokey || "";
  if (extra) gokey += `&${extra}`;
  if (hasPageViewIds()) gokey += `&pvid=${getPvId()}`;
  gokey += `&jsver=${scriptName}&lver=${version}&pver=${tallyx.statora_cplugin_ver || ""}`;
  gokey += `&cache=${newCacheBuster()}`;

  const lastFields: LogParams = { _p_url: loggedUrl(), ...position };
  const pageUserId = userIdIn(beaconParameters());
  const recordUserId = userIdIn(gokey);
  if (pageUserId) lastFields._gr_uid_ = pageUserId;
  if (recordUserId) lastFields.uidstatora = recordUserId;

  return (cna: string) => ({ gmkey: gmkey || "", gokey: `${gokey}&page_cna=${cna}`, cna, ...lastFields });
}
