export type Params = Record<string, unknown>;

export interface LoggerState {
  spm: { data: { a?: string; b?: string }; spm_cnt: string; spm_url: string; spm_pre: string };
  meta_info: Params;
  /** Addresses of the page last viewed and of the one before it, where one document shows several pages. */
  page_url?: string;
  page_referrer?: string;
  lsparams?: { spm_id?: string; current_url?: string };
  /** "complete" once the logger runs. */
  status?: string;
  /** Sends a page view that no hook is asked about. */
  _sendPV?: (options?: object, params?: Params) => void;
  /** What goes before each page view. */
  _sendPseudo?: () => void;
}

/** The page's object `tallyx`, as far as the logger reads it. Others put things there too. */
interface Tallyx {
  _$: LoggerState;
  spm_ab: string[];
  spmab_pre?: string;
  /** The device id. */
  cna?: string;
  lver?: string;
  statora_cplugin_ver?: string;
  statora_pubsub?: any;
  statoraDebug?: boolean;
  /** What a container's plugin knows of the client. */
  _statora_client?: { ua_info?: Params };
  hasSendMIC?: boolean;
  req?: string;
  [operation: string]: any;
}

export const version = "8.15.19";
export const scriptName = "statora_wap";

export const page = window as any;

// Any script may have made the object before, and may have put something on it.
export const tallyx: Tallyx = (page.tallyx = Object(page.tallyx));
export const state: LoggerState = (tallyx._$ = Object(tallyx._$));
state.spm ??= { data: {}, spm_cnt: "", spm_url: "", spm_pre: "" };
state.meta_info ??= {};
tallyx.spm_ab ??= [];

export function say(message: unknown, level: "warn" | "error" = "warn") {
  console[level]?.(message);
}

/** Does what may fail without the page noticing; with the debug switch on, a developer does. */
export function quietly<T>(work: () => T): T | undefined {
  try {
    return work();
  } catch (error) {
    if (tallyx.statoraDebug) say(error, "error");
    return undefined;
  }
}
