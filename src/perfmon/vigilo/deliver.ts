import { encodeText } from "../../shared/text-encoding";
import { type LogRecord, PERF, typeOf } from "../monitoring/log-record";
import type { VigiloReporter } from "./reporter";
import { sentFields } from "./sent-fields";

/** Browsers take no more than 64 KB of beacons at a time, and refuse a larger one whole. */
const roomInBeacon = 60_000;

interface Group {
  address: string;
  text: string;
}

/**
 * Sends records as browser and page allow: through the group's browser, in one beacon for each category, or
 * one by one. What fails with one record costs no other.
 */
export function deliver(records: LogRecord[], reporter: VigiloReporter) {
  const { sendByJsapi, supportBeacon, supportBeaconBody } = reporter._sdkEnv;
  const groups: Group[] = [];
  const open: Record<number, Group> = {};

  for (const record of records) {
    reporter._attempt(() => {
      const { category, _url: address, _forcePost: isPosted } = record;
      const sent = sentFields(record);
      sent.w_send_mode = sendByJsapi ? "jsapi" : isPosted ? "fetch" : supportBeacon ? "beacon" : "img";
      if (sendByJsapi) {
        reporter.sendByJsapi({ type: typeOf(category), immediate: category === PERF ? 0 : 1, args: sent });
        return;
      }
      const text = encodeText(JSON.stringify(sent));
      if (isPosted) reporter.send(address, text, true);
      else if (!supportBeaconBody || !reporter.supportBeaconBody) reporter.send(`${address}&data=${text}`);
      else {
        const group = open[category];
        if (group && group.text.length + text.length < roomInBeacon) group.text += `%0A${text}`;
        else groups.push((open[category] = { address, text }));
      }
    });
  }

  for (const { address, text } of groups) reporter._attempt(() => reporter.send(address, text));
}
