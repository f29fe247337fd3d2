import { beaconParameters, userIdIn } from "./beacon-tag";
import { deviceId } from "./device-id";
import { afterRecord, beforeRecord } from "./hooks";
import { loggedAddress, newCacheNumber } from "./log-values";
import { type Params, say, scriptName, state, tallyx, version } from "./logger";
import { objectSetting } from "./meta-info";
import { functype, isSingleSendLog, sendNatively } from "./native-channel";
import { getPvId, hasPageViewIds } from "./page-position";
import { pairs } from "./pairs";
import { send } from "./raw-beacon";
import { recordAddress } from "./record-address";

interface LogEvent {
  /** "/" and names joined by points. */
  logkey: string;
  /** "EXP", "CLK", "SLD", "OTHER" or nothing. */
  gmkey?: string;
  /** `a=1&b=2`, values URI-encoded. */
  gokey?: string;
  /** "GET", "POST", "WS" or "WS-ONLY"; anything else, as in older calls, means "GET". */
  method?: string;
}

/** Logs a click, an exposure or whatever else happened; a hook can call it off. */
export function record(logkey: string, gmkey?: string, gokey?: string, method?: string, callback?: unknown) {
  if (!beforeRecord.ask()) return undefined;
  sendRecord({ logkey, gmkey, gokey, method }, {}, () => {
    afterRecord.tell();
    if (typeof callback === "function") callback();
  });
  return true;
}

/** A record that also tells the position of its page. No hook hears of it. */
export function recordUdata(
  logkey: string,
  gmkey?: string,
  gokey?: string,
  method?: string,
  callback?: unknown,
) {
  const { spm_cnt, spm_pre } = state.spm;
  sendRecord({ logkey, gmkey, gokey, method }, { "spm-cnt": spm_cnt, "spm-pre": spm_pre }, () => {
    if (typeof callback === "function") callback();
  });
  return true;
}

/** From apps that take all logs natively, and for "WS-ONLY", nothing goes over the network; "WS" goes both ways. */
function sendRecord(event: LogEvent, position: Params, done: () => void) {
  const { logkey, gmkey, method } = event;
  const fields = recordFields(event, position);
  const isSingle = isSingleSendLog(logkey);
  if (!isSingle && method !== "WS-ONLY") send(recordAddress(logkey), fields, method);
  if (!isSingle && method !== "WS" && method !== "WS-ONLY") return done();
  sendNatively({ functype: functype(gmkey, isSingle), logkey, ...fields }, done, (error) => {
    const message = (error as Error)?.message;
    if (isSingle) say(`warning: singleSendTlxq toGVLQName = toGVLQ2 errorMsg:${message}`);
  });
}

/** The record as the collector reads it, fields in its order. */
function recordFields({ gmkey, gokey }: LogEvent, position: Params) {
  const cna = deviceId();
  const extra = pairs(objectSetting("statora-exdata"));
  let text = gokey || "";
  if (extra) text += `&${extra}`;
  if (hasPageViewIds()) text += `&pvid=${getPvId()}`;
  text += `&jsver=${scriptName}&lver=${version}&pver=${tallyx.statora_cplugin_ver || ""}`;
  text += `&cache=${newCacheNumber()}&page_cna=${cna}`;

  const fields: Params = { gmkey: gmkey || "", gokey: text, cna, _p_url: loggedAddress(), ...position };
  const visitor = userIdIn(beaconParameters());
  const user = userIdIn(text);
  if (visitor) fields._gr_uid_ = visitor;
  if (user) fields.uidstatora = user;
  return fields;
}
