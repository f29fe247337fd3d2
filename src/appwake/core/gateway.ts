import type { GatewayRequestParams } from "../../platform/contracts/gateway";

/** Over the page's gateway client, and without its checks: none of these requests is worth troubling the visitor. */
export const requestGateway = <Data>(params: GatewayRequestParams) =>
  new Promise<Data | undefined>((resolve, reject) => {
    const gatx = window.lib?.gatx;
    if (!gatx) throw new Error("lib.gatx is missing");
    const common = { v: "1.0", dataType: "jsonp", ecode: 0, AntiCreep: false, AntiFlood: false };
    gatx.request<Data>({ ...common, ...params }, ({ data }) => resolve(data), reject);
  });
