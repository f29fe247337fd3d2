import { encodeText } from "../../shared/text-encoding";
import { type CompleteRecord, PERF, typeOf } from "../monitoring/log-record";
import type { VigiloReporter } from "./reporter";
import { sentFields } from "./sent-fields";

/** Browsers take no more than 64 KB of beacons at a time, and refuse a larger one whole. */
const maxBeaconLength = 60_000;

interface Group {
  url: string;
  data: string;
}

/**
 * Sends records as browser and page allow: through the group's browser, in one beacon for each category, or
 * one by one. A failure with one record affects no other.
 */
export function deliver(records: CompleteRecord[], reporter: VigiloReporter) {
  const { sendByJsapi, supportBeacon, supportBeaconBody } = reporter._sdkEnv;
  const groups: Group[] = [];
  const lastGroups: Record<number, Group> = {};

  for (const record of records) {
    reporter._attempt(() => {
      const { category, _url: url, _forcePost: isPosted } = record;
      const sent = sentFields(record);
      sent.w_send_mode = sendByJsapi ? "jsapi" : isPosted ? "fetch" : supportBeacon ? "beacon" : "img";
      if (sendByJsapi) {
        reporter.sendByJsapi({ type: typeOf(category), immediate: category === PERF ? 0 : 1, args: sent });
        return;
      }
      const data = encodeText(JSON.stringify(sent));
      if (isPosted) reporter.send(url, data, true);
      else if (!supportBeaconBody || !reporter.supportBeaconBody) reporter.send(`${url}&data=${data}`);
      else {
        const group = lastGroups[category];
        if (group && group.data.length + data.length < maxBeaconLength) group.data += `%0A${data}`;
        else groups.push((lastGroups[category] = { url, data }));
      }
    });
  }

  for (const { url, data } of groups) reporter._attempt(() => reporter.send(url, data));
}
