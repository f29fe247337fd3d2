import { getWindow } from "./page-helpers";

declare global {
  interface Window {
    /** A page's own defaults for all slot requests; read when the client loads. */
    pcomDynamic?: { config?: { timeout?: number }; gatxConfig?: Record<string, unknown> };
  }
}

const { config = { timeout: 3000 }, gatxConfig = {} }: NonNullable<Window["pcomDynamic"]> =
  getWindow()?.pcomDynamic ?? {};

export const defaultTimeout = config.timeout;

export const defaultApi = "gatx.vendaro.sortavi.service.SrtvRecommendService.lumeria.recommend2";

export const defaultGatewayOptions: Record<string, any> = {
  api: defaultApi,
  dataType: "jsonp",
  v: "1.0",
  ecode: 0,
  timeout: defaultTimeout,
  ...gatxConfig,
};
