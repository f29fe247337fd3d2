import type { UnknownRecord } from "../../shared/values/objects";
import { getWindow } from "./page-helpers";
import { defaultApi } from "./slot-services";

declare global {
  interface Window {
    /** A page's own defaults for all slot requests; read when the client loads. */
    pcomDynamic?: { config?: { timeout?: number }; gatxConfig?: UnknownRecord };
  }
}

const { config = { timeout: 3000 }, gatxConfig = {} } = getWindow()?.pcomDynamic ?? {};

export const defaultTimeoutMs = config.timeout;

export const defaultGatewayOptions = {
  api: defaultApi,
  dataType: "jsonp",
  v: "1.0",
  ecode: 0,
  timeout: defaultTimeoutMs,
  ...gatxConfig,
};
