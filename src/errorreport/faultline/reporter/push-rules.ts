import { isObject } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { device, network } from "../container/device-info";
import { wholeNow } from "../core/clock";
import type { LogRecord } from "../core/log-record";
import { sendSoon } from "../core/unload";
import { serialize } from "../errors/serialize";
import { getPageOverview } from "../fields/page-overview";
import { applyFilters } from "./error-filters";
import type { Reporter } from "./reporter";

/** The steps of `push` in which builds differ. */
export interface PushRules {
  /** The pushed fields joined with the configuration and with the state of the page. */
  compose(reporter: Reporter, own: LogRecord): LogRecord;
  skipsSampling(record: LogRecord): boolean;
  /** Has an accepted record sent, now or later. */
  schedule(record: LogRecord, send: () => void): void;
}

export const delayedPush: PushRules = {
  compose: ({ _config, _filters }, own) =>
    applyFilters(_filters, {
      ..._config,
      ...own,
      network: network(),
      deviceModel: device.platform,
      utdid: device.utdid,
      logSeq: wholeNow(),
      origin_url: location.href,
    }),
  skipsSampling: ({ msg, type }) => msg === "__PV" && type === "pv",
  schedule: (record, send) =>
    sendSoon(() => {
      if (record.type !== "pv") record.overview ||= getPageOverview();
      send();
    }),
};

/** Their senders have sampled these already. */
const presampledTypes: unknown[] = ["long-task", "api-perf", "invalidClick"];
const isPresampled = ({ msg, type }: LogRecord) => msg === "__PV" || presampledTypes.includes(type);
const sendAtOnce = (_: LogRecord, send: () => void) => send();

export const immediatePush: PushRules = {
  compose: ({ _config, _filters }, own) =>
    applyFilters(_filters, {
      ..._config,
      ...own,
      network: network(),
      deviceModel: device.platform,
      logSeq: wholeNow(),
      // Throws on a malformed URL: such a page sends no records.
      origin_url: decodeURIComponent(location.href),
    }),
  skipsSampling: isPresampled,
  schedule: sendAtOnce,
};

/** The configuration and the record win over the state of the page, whose URL arrives encoded twice. */
export const oldestPush: PushRules = {
  compose({ _config }, own) {
    const state = { network: network(), logSeq: wholeNow(), origin_url: encodeText(location.href) };
    const record: LogRecord = { ...state, ..._config, ...own };
    if (isObject(record.msg)) record.msg = serialize(record.msg);
    return record;
  },
  skipsSampling: isPresampled,
  schedule: sendAtOnce,
};
