import { encodeText } from "../../shared/values/text-encoding";
import { createBeaconGroups } from "../monitoring/beacon-groups";
import { currentGeneration, typeOf } from "../monitoring/generations";
import { cleanLogRecord, type LogRecord, PERF } from "../monitoring/log-record";
import { cutCustomFields, renameLongFields } from "../monitoring/page-owned-fields";
import type { CompleteRecord } from "./complete-record";
import type { VigiloReporter } from "./reporter";

/**
 * Sends records as browser and page allow: through the group's browser, in one beacon for each category, or
 * one by one. A failure with one record affects no other.
 */
export function deliver(records: CompleteRecord[], reporter: VigiloReporter) {
  const { sendByJsapi, supportBeacon, supportBeaconBody } = reporter._sdkEnv;
  const beacons = createBeaconGroups();

  for (const record of records) {
    reporter._attempt(() => {
      const { category, _url: url, _forcePost: isPosted } = record;
      const sent = sentFields(record);
      sent.w_send_mode = sendByJsapi ? "jsapi" : isPosted ? "fetch" : supportBeacon ? "beacon" : "img";
      if (sendByJsapi) {
        reporter.sendByJsapi({
          type: typeOf(category, currentGeneration),
          immediate: category === PERF ? 0 : 1,
          args: sent,
        });
        return;
      }
      const data = encodeText(JSON.stringify(sent));
      if (isPosted) reporter.send(url, data, true);
      else if (!supportBeaconBody || !reporter.supportBeaconBody) reporter.send(`${url}&data=${data}`);
      else beacons.add(category, url, data);
    });
  }

  for (const { url, data } of beacons.groups) reporter._attempt(() => reporter.send(url, data));
}

/** A record as it is sent: without private members and credentials, the page's own fields in the collector's form. */
function sentFields(record: LogRecord) {
  const sent = renameLongFields(record, currentGeneration);
  for (const name of Object.keys(sent)) if (name.startsWith("_")) delete sent[name];
  return cutCustomFields(cleanLogRecord(sent), currentGeneration);
}
