import { isObject } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { device, deviceId, deviceModel, network } from "../container/device-info";
import { wholeNow } from "../core/clock";
import type { LogRecord } from "../core/log-record";
import { build } from "../core/page-state";
import { sendSoon } from "../core/unload";
import { serialize } from "../errors/serialize";
import { getPageOverview } from "../fields/page-overview";
import { applyFilters } from "./error-filters";
import type { Reporter } from "./reporter";

/** The steps of `push` in which builds differ. */
export interface PushRules {
  /** In the form in which the collector expects it from the build. */
  pageUrl(): string;
  /** The configuration and the pushed fields win over the state of the page, and come after it. */
  ownFieldsWin?: true;
  /** A message may be an object. */
  serializesMessage?: true;
  skipsSampling(record: LogRecord): boolean;
  /** Has an accepted record sent, now or later. */
  schedule(record: LogRecord, send: () => void): void;
}

/** What is pushed becomes a record here: joined with the configuration, and with the state of the page. */
export function completeRecord({ _config, _filters }: Reporter, pushed: LogRecord) {
  const { push, deviceQueries } = build;
  const { pageUrl, ownFieldsWin, serializesMessage } = push;
  const own = { ..._config, ...pushed };
  const state = {
    network: network(),
    // What a build doesn't ask for is the page's own to set.
    ...(deviceQueries.includes(deviceModel) && { deviceModel: device.platform }),
    ...(deviceQueries.includes(deviceId) && { utdid: device.utdid }),
    logSeq: wholeNow(),
    origin_url: pageUrl(),
  };
  const record: LogRecord = ownFieldsWin ? { ...state, ...own } : { ...own, ...state };
  if (serializesMessage && isObject(record.msg)) record.msg = serialize(record.msg);
  return applyFilters(_filters, record);
}

export const delayedPush: PushRules = {
  pageUrl: () => location.href,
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
  // Throws on a malformed URL: such a page sends no records.
  pageUrl: () => decodeURIComponent(location.href),
  skipsSampling: isPresampled,
  schedule: sendAtOnce,
};

export const oldestPush: PushRules = {
  // It arrives encoded twice.
  pageUrl: () => encodeText(location.href),
  ownFieldsWin: true,
  serializesMessage: true,
  skipsSampling: isPresampled,
  schedule: sendAtOnce,
};
