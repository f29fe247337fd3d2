import type { GatewayConfig } from "../../service/api";
import type { UnknownRecord } from "../../shared/values/objects";
import type { ServiceParams } from "../browser-service/types";
import type { ScreenSource } from "../client/types";
import type { PageDocument } from "../page-document";

/** The gateway's form of a screen. Screens that the browser assembles come bare. */
export type ScreenResponse = { data?: { resultValue?: PageDocument } } | PageDocument;

/** All members go to the service; these also choose the source. */
export interface RequestParams extends UnknownRecord {
  device?: string;
  usePrefetch?: boolean;
  /** Take the fallback document without asking the service. */
  useBottomData?: boolean;
  /** Is the response, without any request. */
  mockData?: ScreenResponse;
  /** Ids of the modules that the page has, joined by ";". */
  excludes?: string;
}

export interface CallOptions {
  logger?: { log(message: string): void; error(message: string): void };
}

type Interceptor<Value> = ((value: Value) => Value | Promise<Value>) | null;

export interface LoaderOptions {
  /** Parameters of every request for a first screen, and for a later one. */
  firstScreenConfig?: RequestParams;
  fellowScreenConfig?: RequestParams;
  localPageInfo?: PageDocument;
  /** Settings of the gateway client. They count only on pages that have `__fedataConfig.gatx`. */
  gatxConfig?: GatewayConfig;
  cookieKeys?: string[];
  /** A failed request is not replaced by the fallback document. */
  disableBottomData?: boolean;
  gatxInterceptors?: { request?: Interceptor<UnknownRecord>; response?: Interceptor<UnknownRecord> };
  /** The service's browser build, or its module id. */
  dataServicePolyfill?: string | ScreenSource<ServiceParams> | null;
  /** False or "false": assemble the screens in the browser. */
  useDataService?: boolean | string;
  /** Tells the loader where the browser build lies. */
  seed?: unknown;
  url?: string;
}
