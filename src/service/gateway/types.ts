import type { BreezelBridge } from "../../platform/hosts/breezel";
import type { SignInLibrary } from "../login/types";
import type { ClientState } from "./client";

/** What a caller of `lib.gatx.request` passes. Keys that are not listed travel as query keys. */
export interface GatewayRequestParams {
  /** Dotted name of the API. */
  api: string;
  v?: string;
  /** Sent as its JSON text. */
  data?: object | string | null;
  type?: string;
  /** "jsonp", "originaljsonp" or "json". */
  dataType?: string;
  appKey?: string;
  /** Milliseconds; 20000 by default. */
  timeout?: number | string;
  /** Milliseconds that a bridge may take; `timeout` by default. */
  timer?: number | string;
  ecode?: number | string;
  isSec?: number | string;
  secType?: number | string;
  needLogin?: boolean;
  sessionOption?: string;
  ttid?: string;
  /** "original" or "string": the form of the answer's values. */
  valueType?: string;
  headers?: Record<string, unknown>;
  ext_headers?: Record<string, unknown>;
  ext_querys?: Record<string, unknown>;
  ua?: string;
  /** Stands in the name of the JSONP function. */
  jsonpIncPrefix?: string;
  /** Also ask visitors to prove that they are people when the request goes over a bridge. */
  forceAntiCreep?: boolean;
  /** Copied into the request's options by `lib.gatx.request`. */
  H5Request?: boolean;
  BreezelRequest?: boolean;
  LoginRequest?: boolean;
  AntiCreep?: boolean;
  AntiFlood?: boolean;
  LimitFlood?: LimitFlood;
  /** "5.0" asks for the risk signer's signature. */
  SV?: string;
  [key: string]: unknown;
}

/** Where visitors go when the gateway turns them away for traffic. */
export interface LimitFlood {
  redirect?: boolean;
  url?: string;
}

/** What the gateway answers. `ret` holds texts of a code and a message joined by "::". */
export interface GatewayResponse<Data = any> {
  api?: string;
  v?: string;
  ret: string[];
  data?: Data;
  /** -1 error, 0 success, 1 token expired, 2 session expired. */
  retType?: number;
  [key: string]: any;
}

export type Received = (answer: any) => void;

/** A request's working state; each key can be set for the whole page in `lib.gatx.config`. */
export interface GatewayRequestOptions {
  /** The request goes over the page's own JSONP or XHR ("H5"), or over an app's bridge. */
  H5Request?: boolean;
  BreezelRequest?: boolean;
  /** Which steps act on a failed answer: sign in, go to the flood check, show the robot check. */
  LoginRequest?: boolean;
  AntiFlood?: boolean;
  AntiFloodReferer?: string;
  AntiCreep?: boolean;
  saveAntiCreepToken?: boolean;
  LimitFlood?: LimitFlood;
  successCallback?: Received;
  failureCallback?: Received;

  getJSONP?: boolean;
  getOriginalJSONP?: boolean;
  getJSON?: boolean;
  postJSON?: boolean;

  token?: string;
  /** The page's domain is not the gateway's: the token travels in the answers. */
  CDR?: boolean;
  pageDomain?: string;
  maxRetryTimes?: number;
  failTimes?: number;
  /** One request at a time fetches a new token. */
  syncCookieMode?: boolean;
  /** Calls back when the cookies of an iOS web view are in place. */
  waitWKWebViewCookieFn?: (done: () => void) => void;
  secure?: boolean;
  sameSite?: string;

  mainDomain?: string;
  subDomain?: string;
  prefix?: string;
  hostSetting?: Record<string, { prefix?: string; subDomain?: string; mainDomain?: string }>;
  dangerouslySetProtocol?: string;

  /** The answer's values come as texts, as in older gateways. */
  useJsonpResultType?: boolean;
  useCoinveraJSBridge?: boolean;
  dangerouslySetBZQTtid?: boolean;
  safariGoLogin?: boolean;
  timeoutErrMsg?: string;
  abortErrMsg?: string;

  querystring?: Record<string, unknown>;
  postdata?: Record<string, unknown>;
  path?: string;
  /** What the transport received. */
  results?: unknown[];
  retJson?: GatewayResponse;
  [key: string]: any;
}

/** `lib.gatx.config`: defaults for the options of all later requests, and what the user agent tells. */
export interface GatewayConfig extends GatewayRequestOptions {
  BreezelVersion?: string;
  OrvqAppName?: string;
  OrvqAppVersion?: string;
  /** The first requests wait for the risk signer, at most `EtLoadTimeout` milliseconds. */
  EtRequest?: boolean;
  EtLoadTimeout?: number | string;
}

/**
 * One step of a request. It calls exactly one of the two functions: `next` lets the following steps run, and
 * its promise fulfils when the answer has come back through them; `fail` ends the request. What it returns
 * is waited for on the way back. A step must not wait for another gateway call inside the page's first
 * plain-web request: that call would wait for this one.
 */
export type Step = (
  this: GatewayRequest,
  next: () => Promise<void>,
  fail: (reason?: unknown) => void,
) => unknown;

export type StepList = (Step | StepList)[];

/** Sends a request and leaves the answer in `options.results`, or calls `fail`. */
export type Transport = (this: GatewayRequest, fail: (reason: string) => void) => Promise<void>;

export interface GatewayRequest extends ClientState {
  id: string;
  params: GatewayRequestParams;
  options: GatewayRequestOptions;
  middlewares: Step[];
  use(step: Step): GatewayRequest;
  request(options?: GatewayRequestOptions): Promise<any>;
  __sequence(steps: StepList): Promise<void>;
  __processRequestMethod: Step;
  /** Without a continuation it only decides. */
  __processRequestType(next?: () => Promise<void>): unknown;
  __processToken: Step;
  __processRequestUrl: Step;
  __processRequest: Step;
  /** Goes on at once; steps of pages name it when they send again. */
  __processUnitPrefix: Step;
  __waitWKWebViewCookie: Step;
  /** Both fulfil in any case; a token that they find stands in the options. */
  __getTokenFromCoinvera(): Promise<void>;
  __getTokenFromCookie(): Promise<void>;
  __requestJSONP: Transport;
  __requestJSON: Transport;
  __requestBreezel: Transport;
  __requestCoinvera: Transport;
  __requestProcessor?: Promise<any>;
  /** What the request inherits, to be written to. */
  client: ClientState;
  /** How often the request went out again, by reason. */
  repeats: Record<string, number>;
}

type Request = <Data = any>(
  params: GatewayRequestParams,
  success?: Received,
  failure?: Received,
) => Promise<GatewayResponse<Data>>;

/** `lib.gatx`. */
export interface GatewayClient {
  (params: GatewayRequestParams): GatewayRequest;
  CLASS: new (params: GatewayRequestParams) => GatewayRequest;
  request: Request;
  H5Request: Request;
  loginRequest: Request;
  antiFloodRequest: Request;
  antiCreepRequest: Request;
  /** The steps that every new request runs between its address and its sending. */
  middlewares: Step[];
  config: GatewayConfig;
  RESPONSE_TYPE: { ERROR: -1; SUCCESS: 0; TOKEN_EXPIRED: 1; SESSION_EXPIRED: 2 };
  /** Hears of every failed request. */
  errorListener?: (failure: { api: string; data: unknown; v?: string; retJson: unknown }) => void;
  /** Why there is no client: the only key on a page without promises. */
  ERROR?: string;
}

/** What the gateway client asks of the sign-in library. */
export interface LoginLibrary {
  goLoginAsync(): Promise<unknown>;
  goLogin(): void;
}

/** The page-wide object `lib`; whoever comes first makes it. */
export interface PageLibrary {
  gatx?: GatewayClient;
  login?: LoginLibrary & Partial<SignInLibrary>;
  breezel?: BreezelBridge;
}

declare global {
  interface Window {
    lib?: PageLibrary;
  }
}
