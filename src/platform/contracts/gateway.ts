// `lib.gatx`, the client of the API gateway, as pages and their middlewares see it.

/** What a caller of `lib.gatx.request` passes. Keys that are not listed are sent as query parameters. */
export interface GatewayRequestParams {
  /** Dotted name of the API. */
  api: string;
  v?: string;
  /** Sent as JSON. */
  data?: object | string | null;
  /** "get" or "post", in any case. A "post" is never repeated once it may have been carried out: let all writes be one. */
  type?: string;
  /** "jsonp", "originaljsonp" or "json". */
  dataType?: string;
  appKey?: string;
  /** In milliseconds; 20000 by default. */
  timeout?: number | string;
  /** The timeout on an app's bridge, in milliseconds; `timeout` by default. */
  timer?: number | string;
  /** 1 for an API that needs a signed-in visitor. */
  ecode?: number | string;
  isSec?: number | string;
  secType?: number | string;
  needLogin?: boolean;
  sessionOption?: string;
  ttid?: string;
  /** "original" keeps the response's numbers and booleans; "string" turns them into strings. */
  valueType?: string;
  headers?: Record<string, unknown>;
  ext_headers?: Record<string, unknown>;
  ext_querys?: Record<string, unknown>;
  ua?: string;
  /** Goes into the name of the JSONP callback. */
  jsonpIncPrefix?: string;
  /** Show the robot check for requests over a bridge too. */
  forceAntiCreep?: boolean;
  /** These five are copied into the request's options by `lib.gatx.request`. */
  H5Request?: boolean;
  BreezelRequest?: boolean;
  LoginRequest?: boolean;
  AntiCreep?: boolean;
  AntiFlood?: boolean;
  LimitFlood?: LimitFlood;
  /** "5.0" asks for the risk signer's signature. */
  SV?: string;
  /** Override what a bridge is sent, and the name under which it is called. */
  dangerouslySetBreezelParams?: object;
  dangerouslySetCoinveraParams?: object;
  customBreezelClassName?: string;
  customCoinveraJSBridgeApi?: string;
  [key: string]: unknown;
}

/** Whether and where to redirect visitors whom the gateway turns away under load. */
interface LimitFlood {
  redirect?: boolean;
  url?: string;
}

/** The gateway's response. Nothing checks `data`: a caller who names its type vouches for it. */
export interface GatewayResponse<Data = unknown> {
  api?: string;
  v?: string;
  /** Results such as "SUCCESS::调用成功", a code and a message each. The app container may send a bare string. */
  ret: string[] | string;
  data?: Data;
  /** One of `lib.gatx.RESPONSE_TYPE`. */
  retType?: number;
  [key: string]: unknown;
}

/** A response that is no success or, with `retJson`, a failure on the way to the gateway. */
export interface GatewayFailure extends GatewayResponse {
  /** Holds the `retType` of local failures; callers rely on the odd name. */
  retJson?: -1;
  stack?: (string | undefined)[];
}

/** A success callback that is given alone receives failures too. */
export type SuccessCallback<Data = unknown> = (response: GatewayResponse<Data>) => void;
export type FailureCallback = (failure: GatewayFailure) => void;

/** A request's working state; each key can be set for the whole page in `lib.gatx.config`. */
export interface GatewayRequestOptions {
  /** The request goes over the page's own JSONP or XHR ("H5"), or over an app's bridge. */
  H5Request?: boolean;
  BreezelRequest?: boolean;
  /** Which middlewares act on a failed response: sign-in, flood check, robot check, traffic limit. */
  LoginRequest?: boolean;
  AntiFlood?: boolean;
  AntiFloodReferer?: string;
  AntiCreep?: boolean;
  saveAntiCreepToken?: boolean;
  LimitFlood?: LimitFlood;
  successCallback?(response: GatewayResponse): void;
  failureCallback?(failure: GatewayFailure): void;

  getJSONP?: boolean;
  getOriginalJSONP?: boolean;
  getJSON?: boolean;
  postJSON?: boolean;

  token?: string;
  /** Cross-domain mode: the gateway's cookies are out of reach, so the token comes in the response body. */
  CDR?: boolean;
  pageDomain?: string;
  maxRetryTimes?: number;
  failTimes?: number;
  /** Only one request at a time fetches a new token. */
  syncCookieMode?: boolean;
  /** Calls back when the cookies of an iOS web view are in place. */
  waitWKWebViewCookieFn?: (onDone: () => void) => void;
  secure?: boolean;
  sameSite?: string;

  mainDomain?: string;
  subDomain?: string;
  prefix?: string;
  hostSetting?: Record<string, { prefix?: string; subDomain?: string; mainDomain?: string }>;
  dangerouslySetProtocol?: string;

  /** The response's values come as strings, as from older gateways. */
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
  /** The latest response. */
  retJson?: GatewayResponse;
}

/** `lib.gatx.config`: defaults for the options of all later requests, and what the user agent says. */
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
 * its promise fulfils when the response has come back through them; `fail` ends the request. What it returns
 * is awaited on the way back. A step that awaits another gateway request inside the page's first H5 request
 * waits longer: that one waits for this one's token.
 */
export type Step<Request = GatewayRequest> = (
  this: Request,
  next: () => Promise<void>,
  fail: (reason?: unknown) => void,
) => unknown;

export type StepList<Request = GatewayRequest> = (Step<Request> | StepList<Request>)[];

/** Sends a request and leaves the response in `options.results`, or calls `fail`. */
export type Transport<Request = GatewayRequest> = (
  this: Request,
  fail: (reason: string) => void,
) => Promise<void>;

/** What all requests of a client share, and may wait for. */
export interface AwaitedRequests {
  /** Settles when the page's first H5 request lets the later ones go. */
  __firstProcessor?: Promise<unknown>;
  /** The request that renews the token, and its id. */
  __cookieProcessor?: Promise<unknown>;
  __cookieProcessorId?: string;
}

/** One request. Middlewares of pages name its `__` steps when they send it again. */
export interface GatewayRequest extends AwaitedRequests {
  id: string;
  params: GatewayRequestParams;
  options: GatewayRequestOptions;
  middlewares: Step[];
  use(step: Step): this;
  /** With callbacks among the options, the promise fulfils with nothing. */
  request<Data = unknown>(options?: GatewayRequestOptions): Promise<GatewayResponse<Data> | undefined>;
  __sequence(steps: StepList<this>): Promise<void>;
  __processRequestMethod: Step;
  /** Without `next` it only decides. */
  __processRequestType(next?: () => Promise<void>): unknown;
  __processToken: Step;
  __processRequestUrl: Step;
  __processRequest: Step;
  /** Does nothing but call `next`. */
  __processUnitPrefix: Step;
  __waitWKWebViewCookie: Step;
  /** Both always fulfil; a token that they find is put into the options. */
  __getTokenFromCoinvera(): Promise<void>;
  __getTokenFromCookie(): Promise<void>;
  __requestJSONP: Transport;
  __requestJSON: Transport;
  __requestBreezel: Transport;
  __requestCoinvera: Transport;
  /** The caller's promise. Whoever else listens to it hides from the page that nobody handles a failure. */
  __requestProcessor?: Promise<unknown>;
  /** Settles once the last response is there. Older clients don't say. */
  responded?: Promise<void>;
}

/** The outcome goes to the callbacks or, without any, to the promise. */
export interface RequestFunction {
  <Data = unknown>(params: GatewayRequestParams): Promise<GatewayResponse<Data>>;
  <Data = unknown>(
    params: GatewayRequestParams,
    onSuccess?: SuccessCallback<Data>,
    onFailure?: FailureCallback,
  ): Promise<GatewayResponse<Data> | undefined>;
}

/** `lib.gatx`. */
export interface GatewayClient {
  (params: GatewayRequestParams): GatewayRequest;
  CLASS: new (params: GatewayRequestParams) => GatewayRequest;
  request: RequestFunction;
  H5Request: RequestFunction;
  loginRequest: RequestFunction;
  antiFloodRequest: RequestFunction;
  antiCreepRequest: RequestFunction;
  /** The steps that every new request runs after its URL is made and before it is sent. */
  middlewares: Step[];
  config: GatewayConfig;
  RESPONSE_TYPE: { ERROR: -1; SUCCESS: 0; TOKEN_EXPIRED: 1; SESSION_EXPIRED: 2 };
  /** Called for every failed request. */
  errorListener?: (failure: { api: string; data: unknown; v?: string; retJson: GatewayFailure }) => void;
  /** Why there is no client: the only key on a page without promises. */
  ERROR?: string;
}
