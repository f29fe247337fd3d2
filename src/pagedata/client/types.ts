import type { CodeTracker } from "../../platform/contracts/code-tracker";
import type { RecordKind } from "../../platform/contracts/logger";
import type { FellowRequestInfo, PageInfo } from "../../platform/contracts/page-info";
import type { GatewayRequestParams } from "../../service/api";
import type { UnknownRecord } from "../../shared/values/objects";
import type { ModuleData, PageDocument } from "../page-document";
import type { Screen } from "../read-document";
import type { ChannelDynamicOptions } from "../slots/channel-dynamic";
import type { ResponseItem } from "../slots/requests/request-slot";

/** The page's log for developers. */
interface PageLog {
  i(message: string): void;
  e(error: unknown): void;
}

export interface FedataOptions {
  /** Ask the page-data service. Default: assemble the screens in the browser, from `#local-page-info`. */
  useDataService?: boolean;
  /** Keep the `comboJSScript` of a prefetched screen. */
  useAsyncRender?: boolean;
  /** In the app, take the first screen from its prefetch. */
  usePrefetch?: boolean;
  /** False in a container whose prefetch must not be used. */
  inRightClientContainer?: boolean;
  pageUrl?: string;
  /** `pageUrl`, parsed. */
  pageUrlObj?: { hostname?: string; params?: UnknownRecord };
  /** "phone" (the default), "pc" or "native". */
  device?: string;
  /** The version of the page's schema that its shell was made for. */
  schemaVersion?: string;
  log?: PageLog;
  /** Makes a request of the page; one that the browser cancels because the page is being left is no failure. */
  unlessLeaving?: Ask;
  /** Asks for a later screen, and may do so again. Default: one that fails ends the loop. */
  untilThere?: Ask;
}

type Ask = <Result>(ask: () => Promise<Result>) => Promise<Result>;

/** The page-data client, as the page core sees it. */
export interface PageDataClient {
  /** Rejects with "get first screen data failed". `reqParams` are further fields of the request. */
  getFirstScreenData(reqParams?: UnknownRecord): Promise<Screen>;
  /** Calls back with each later screen and then with "end". A screen that fails ends the loop without "end". */
  getFellowScreenData(callback: FellowScreenCallback, reqParams?: UnknownRecord, delayMs?: number): void;
  /** Only on the group's intranet. */
  getTrackData(): TrackData | undefined;
  parsePid(pageInfo?: PageInfo): number | undefined;
}

export type FellowScreenCallback = (screen: Screen | "end") => void;

/** All data of the page so far, for the tools of the group's own staff. */
export interface TrackData {
  pageInfo: PageInfo;
  data: ModuleData;
  traceId: string[];
}

/** A position from the app or the browser. */
export interface Position {
  coords?: { latitude?: unknown; longitude?: unknown; accuracy?: unknown };
  address?: unknown;
}

/** Who the visitor is and where; gathered once for all requests of a page. */
export interface VisitorParams {
  /** "sm4=1;hng=CN|zh-CN". The service's browser build turns it into a map. */
  cookie?: string | Record<string, string>;
  _oneId?: string;
  orvqdeviceid?: string;
  geolocationInfo?: Position;
}

/** What a request for a fellow screen says about the screens before it. */
export interface Paging {
  pvuuid?: string;
  /** Ids of the modules that the page has, joined by ";". */
  excludes?: string;
  /** The latest screen's `fri`; as JSON, unless the caller hands it back as it came. */
  fri?: string | FellowRequestInfo;
}

/** The requests that the service's browser build makes through its caller. */
export interface Requests {
  /** Rejects unless the gateway reports a success and sends data. */
  gatxReq(request: GatewayRequestParams): Promise<{ ret: string | string[]; data: unknown }>;
  fetchReq(request: { url: string; method: "jsonp"; callback: string; timeout?: number }): Promise<unknown>;
  /** The slot's response for a tag, or for an array that begins with one; undefined on failure. */
  dynamicReq(tag: unknown, options: Partial<ChannelDynamicOptions>): Promise<ResponseItem | undefined>;
}

/** What one client knows of its page. The page's `__getBottom` and the service's browser build get it too. */
export interface PageCtx extends FedataOptions, VisitorParams, Paging, Requests {
  pageUrl: string;
  pageUrlParams: UnknownRecord;
  device: string;
  /** Set by a caller: take fallback documents without asking the service. */
  forceStatic?: boolean;
  /** Set by a caller: goes to the service and to all slots. */
  extParam?: string;
  prefetchReq(key: string, ctx: PageCtx): Promise<UnknownRecord>;
  cookieReq(pageUrl: string, names: string[]): Promise<string>;
  geolocation(ctx: PageCtx, options?: PositionOptions): Promise<Position>;
  localPageInfo(): Promise<PageDocument>;
  baseSeedCfg(seed?: object, useDaily?: boolean): void;
  tracker: { tallyx(logkey: string, gmkey: RecordKind, gokey: string, hashcode: string): void };
  bat: Pick<CodeTracker, "tesTrack">;
  storage: PromiseStorage;
  location: { replace(url: string): void };
}

/** Local storage that never fails. */
export interface PromiseStorage {
  /** Null for a missing key, "" when storage is refused. */
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

/** What the browser build of the page-data service offers. */
export interface ScreenSource<Params> {
  getFirstScreenData(params: Params): Promise<PageDocument>;
  /** `extra` is for a page's own build: further fields, as in the requests to the service. */
  getFellowScreenData(params: Params, extra?: UnknownRecord): Promise<PageDocument>;
}

export type ScreenSourceClass<Params> = new (
  getLocalPageInfo: () => Promise<PageDocument>,
) => ScreenSource<Params>;

declare global {
  interface Window {
    /** The page's own source of fallback documents. */
    __getBottom?(ctx: PageCtx, requestData: UnknownRecord, onDone: (document: unknown) => void): void;
  }
}
