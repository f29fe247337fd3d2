import type { GatewayRequestParams, GatewayResponse } from "../gateway/types";

/** What callers of a wrapper can set beside the parameters of the gateway client. */
export interface WrapperParams extends GatewayRequestParams {
  /** False: when the gateway fails, the fallback file from the CDN will do. True by default. */
  preventFallback?: boolean;
  /** The keys of the data that go into the fallback file's name; all of them by default. */
  requiredParams?: string[];
  /** Values are URI-encoded in the fallback file's name. */
  encodeParam?: boolean;
  /** Nothing about this request is reported. */
  disableTracker?: boolean;
  miniAppID?: string;
}

/** The gateway's response or a fallback document, which has `success` and `result` and need have no `ret`. */
export type WrapperResponse<Data = unknown> = Partial<GatewayResponse<Data>>;

/** Given alone, it receives failures too. */
export type WrapperCallback<Data = unknown> = (response: WrapperResponse<Data>) => void;
