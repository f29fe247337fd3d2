import { attempt } from "../../shared/guarded";
import type { UnknownRecord } from "../../shared/values/objects";
import { getBaseLogFields } from "./base-fields";
import { TrackQueue } from "./track-queue";
import { trackUrl } from "./track-request";

type Params = UnknownRecord | (() => UnknownRecord);

/** Gets the logger's options before each record, and drops it by returning exactly `false`. */
type BeforeSend = (options: LoggerOptions) => unknown;

interface LoggerOptions extends Pick<CallOptions, "sampling" | "delay"> {
  project: string;
  /** The log service's host for a region. */
  endpoint: string;
  logstore: string;
  apiVersion?: string;
  /** Added to every record. */
  defaultParams?: Params;
  onBeforeSend?: BeforeSend;
}

interface CallOptions {
  group?: string;
  /** The share of records that is kept. Only values between 0 and 1 drop any. */
  sampling?: number;
  /** Milliseconds until the record is queued. */
  delay?: number;
  /** Logs the topic only once per page, or once for each string given here. */
  once?: boolean | string;
  /** Sends the record at once and alone. */
  instant?: boolean;
}

type Log = (topic: string, params?: UnknownRecord, options?: CallOptions) => void;

/** Its members fix the record's group. */
export type Logger = Log & Record<"debug" | "log" | "info" | "warn" | "error" | "fatal" | "biz", Log>;

const resolve = (params?: Params) => (typeof params === "function" ? params() : params);

/** A logger that writes into one store of the cloud's log service. */
function createLogger(options: LoggerOptions): Logger {
  const { project, endpoint, logstore, apiVersion, defaultParams, onBeforeSend } = options;
  const queue = new TrackQueue(trackUrl(`${project}.${endpoint}`, logstore), apiVersion);
  const usedOnceKeys = new Set<string>();

  const write: Log = (topic, params, callOptions) => {
    const {
      group = "LOG",
      sampling = options.sampling,
      delay = options.delay,
      once,
      instant,
    } = callOptions ?? {};
    const onceKey = once && (once === true ? topic : `${topic}~${once}`);
    if (onBeforeSend?.(options) === false || (onceKey && usedOnceKeys.has(onceKey))) return;
    if (typeof sampling === "number" && sampling > 0 && sampling < 1 && Math.random() > sampling) return;
    if (onceKey) usedOnceKeys.add(onceKey);
    const record = {
      __topic__: topic,
      GROUP: group,
      ...getBaseLogFields(),
      ...resolve(defaultParams),
      ...params,
    };
    if (!instant && typeof delay === "number" && delay > 0) setTimeout(() => queue.put(topic, record), delay);
    else queue.put(topic, record, instant);
  };

  const log: Log = (...call) => attempt(() => write(...call));
  const inGroup =
    (group: string): Log =>
    (topic, params, callOptions) =>
      log(topic, params, { ...callOptions, group });
  return Object.assign(log, {
    debug: inGroup("DEBUG"),
    log: inGroup("LOG"),
    info: inGroup("INFO"),
    warn: inGroup("WARN"),
    error: inGroup("ERROR"),
    fatal: inGroup("FATAL"),
    biz: inGroup("BIZ"),
  });
}

/** Makes loggers that share fields and a filter. A logger's own fields win; either filter can drop a record. */
export const createLoggerFactory = (params?: Params, onBeforeSend?: BeforeSend) => (options: LoggerOptions) =>
  createLogger({
    ...options,
    defaultParams: () => ({ ...resolve(params), ...resolve(options.defaultParams) }),
    onBeforeSend: () => onBeforeSend?.(options) !== false && options.onBeforeSend?.(options) !== false,
  });
