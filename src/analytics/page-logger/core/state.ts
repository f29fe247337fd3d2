import type {
  LoggerBus,
  LogParams,
  NativeChannelName,
  NativeLogChannels,
  PageLogger,
  PageViewOptions,
} from "../../../platform/contracts/logger";
import { isObject } from "../../../shared/values/objects";
import { createBus } from "./event-bus";

export { default as version } from "release:tallyx";
export const scriptName = "statora_wap";

/** A hand-over to the app: of a page view ("pv") or a record ("tlxq"), by the first channel or the second. */
type NativeStepName = `do_send${"pv" | "tlxq"}_${"gvlq" | "gvlq2"}`;

export interface NativeStep {
  isSuccess: boolean;
  errorMsg?: unknown;
}

/** `tallyx._$`. Under each step's name stands the outcome of its latest run. */
interface LoggerState extends Partial<Record<NativeStepName, NativeStep>> {
  spm: { data: { a?: string; b?: string }; spm_cnt: string; spm_url: string; spm_pre: string };
  /** A snapshot of the meta-info store. */
  meta_info: LogParams;
  /** In a single-page application, the URLs of the page last viewed and of the one before it. */
  page_url?: string;
  page_referrer?: string;
  lsparams?: { spm_id?: string; current_url?: string };
  /** The channel settings of the latest hand-over to the app. */
  where_to_sendlog_gvlq?: { statoraToGVLQ: NativeLogChannels; toGVLQName: NativeChannelName };
  status?: "complete";
  /** Sends a page view without asking the before-hooks. */
  _sendPV?(options?: PageViewOptions, params?: LogParams): void;
  /** Runs before each page view. */
  _sendPseudo?(): void;
}

/** The page's `tallyx`, its internal state and its event bus; all three are set by `adoptGlobal`. */
export let tallyx: Partial<PageLogger> & { _$?: Partial<LoggerState> };
export let state: LoggerState;
export let bus: LoggerBus;

/** Any script may have created `tallyx` earlier; what it put there stays. */
export function adoptGlobal() {
  tallyx = window.tallyx = isObject(window.tallyx) ? window.tallyx : {};
  const existing = tallyx._$ ?? {};
  state = tallyx._$ = Object.assign(existing, {
    spm: existing.spm ?? { data: {}, spm_cnt: "", spm_url: "", spm_pre: "" },
    meta_info: existing.meta_info ?? {},
  });
  bus = tallyx.statora_pubsub ??= createBus();
}

export const logToConsole = (message: unknown) => console.warn?.(message);
