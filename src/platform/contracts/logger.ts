// The page logger `tallyx` as other scripts see it. Its code is in src/analytics/page-logger.

export type LogParams = Record<string, unknown>;

export interface PageViewOptions {
  /** True for the page view that the logger sends by itself. */
  is_auto?: boolean;
  page_id?: string;
  /** Appended to the document's title. */
  title?: string;
  recordType?: string;
}

/** Exposure, click, slide or anything else; the mall's search has a kind of its own. */
export type RecordKind = "EXP" | "CLK" | "SLD" | "OTHER" | "lumeriasearch" | "";

/**
 * - `logkey`: "/" and names joined by dots; also the path of the request.
 * - `gokey`: `a=1&b=2`, values URI-encoded by the caller.
 * - `method`: "GET", "POST", "WS" (also to the app) or "WS-ONLY". Older callers pass a checksum, which means "GET".
 */
export type RecordArguments = [
  logkey: string,
  gmkey?: RecordKind,
  gokey?: string,
  method?: string,
  onDone?: () => void,
];

/** A before-hook cancels its page view or record by returning exactly `false`. */
export type LogHook = (logger: Partial<PageLogger>, options?: PageViewOptions) => unknown;

export interface LoggerOperations {
  /** Returns nothing when a hook cancels the record. */
  record(...args: RecordArguments): true | undefined;
  /** A record that also carries the page's position and skips the hooks. */
  recordUdata(...args: RecordArguments): true | undefined;
  /** Returns false when a hook cancels the page view. */
  sendPV(options?: PageViewOptions | null, params?: LogParams | null): boolean | undefined;
  /** @deprecated Use `sendPV`. */
  launch(userData?: LogParams, settings?: LogParams): boolean | undefined;
  /** Parameters for the next page view. */
  updatePageProperties(properties: LogParams): void;
  /** An empty part stays as it is. */
  setPageSPM(a?: string, b?: string, onDone?: () => void): void;
  setMetaInfo(key: string, value: unknown, options?: unknown): true | undefined;
  /** Merges into an object or array value. */
  appendMetaInfo(key: string, value: unknown): true | undefined;
  getMetaInfo(key: string): unknown;
  /** A raw beacon, posted when `method` is "POST". Returns the URL requested. */
  send(url: string, params?: object | string, method?: string): string | undefined;
  beforeSendPV(hook: LogHook): void;
  afterSendPV(hook: LogHook): void;
  beforeRecord(hook: LogHook): void;
  afterRecord(hook: LogHook): void;
  getCdnPath(): string;
  isInternational(): boolean | undefined;
  getCookie(name: string): string;
  /** A parameter of the app container. */
  getParam(name: string): string;
  getPvId(): string;
  on(target: EventTarget, type: string, listener: EventListener): void;
  cloneDeep(value: unknown): unknown;
}

/** The topics of the event bus, with what their subscribers are passed. */
export type LoggerTopics = {
  tallyxReady: [status: "running"];
  statoraReady: [status: "complete"];
  statoraInitContext: [context: { etag: { cna: string } }];
  setPageSPM: [change: { spmab_pre?: string; spmab: string }];
  setMetaInfo: [key: string, value: unknown, options?: unknown];
  sendPrePV: [status: "complete"];
};

type LoggerSubscriber<Topic extends keyof LoggerTopics> = (...details: LoggerTopics[Topic]) => void;

export interface LoggerBus {
  subscribe<Topic extends keyof LoggerTopics>(topic: Topic, subscriber: LoggerSubscriber<Topic>): void;
  subscribeOnce<Topic extends keyof LoggerTopics>(topic: Topic, subscriber: LoggerSubscriber<Topic>): void;
  publish<Topic extends keyof LoggerTopics>(topic: Topic, ...details: LoggerTopics[Topic]): void;
}

/** A way into the app's own log. Both channels name their function `toGVLQ2`. */
export interface NativeLogChannel {
  isAvailable: boolean;
  toGVLQ2(
    data: LogParams,
    onSuccess: () => void,
    onFailure: (message: unknown) => void,
    timeoutMs: number,
  ): void;
}

export type NativeChannelName = "toGVLQ" | "toGVLQ2";

export interface NativeLogChannels extends Partial<Record<NativeChannelName, NativeLogChannel>> {
  /** The app's logger collects the page's logs by itself, so no channel is called. */
  hasNativeLogger?: boolean;
  /** The channel that the page logger used last. */
  togvlqflag?: NativeChannelName;
}

/** What the plugins of an app container put on `tallyx`, before the logger loads or after. */
interface LoggerPlugins {
  statoraToGVLQ?: NativeLogChannels;
  /** Overrides the choice between the two native channels. */
  statoraLogChannel?: { bridgeName?: string; toGVLQ2?: boolean };
  /** Inside WeChat: the URL to open in place of the given one. */
  getJumpLink?(url: string): string;
  statora_cplugin_ver?: string;
  _statora_client?: { ua_info?: LogParams };
}

/** `tallyx` once the logger has loaded. Before that, any script may have created it with only some members. */
export interface PageLogger extends LoggerOperations, LoggerPlugins {
  statora_pubsub: LoggerBus;
  /** The page's position, [a, b]; empty when the page declares none. */
  spm_ab: string[];
  /** "a.b" before the last `setPageSPM`. */
  spmab_pre?: string;
  /** The device id, once known. */
  cna?: string;
  lver: string;
  /** Prints the errors that the logger otherwise swallows. */
  statoraDebug: boolean;
  /** The URL of the last page view. */
  req?: string;
  hasSendMIC?: boolean;
  _statora_adlqparams?: { status: "init" };
}

/** What can be queued: the path of each function under `tallyx`, and its arguments. */
export type LoggerCommands = { [Name in keyof LoggerOperations]: Parameters<LoggerOperations[Name]> } & {
  "statora_pubsub.subscribe": {
    [Topic in keyof LoggerTopics]: [topic: Topic, subscriber: LoggerSubscriber<Topic>];
  }[keyof LoggerTopics];
};

/** An item of `tallyx_queue`. */
export interface LoggerCommand {
  action: `tallyx.${keyof LoggerCommands}`;
  arguments?: unknown[];
}

/** `g_SPM`: the position code a.b.c.d.e (site, page, block, position in the block, random tag) of an element. */
export interface LinkPositions {
  spm(element: Element): string;
  getParam(element: Element): Record<"a" | "b" | "c" | "d" | "e", string>;
  /** Renumbers a block's links. */
  resetModule(container: Element): void;
}
