import { verificationHost } from "../../../src/shared/settings/risk-control.ts";
import type { Marketplace, ServiceRequest } from "../../server/api.ts";
import { checkUrl, hasPass } from "../verification/checks.ts";
import { GatewayError, sessionExpired } from "./api.ts";

declare module "../../server/faults.ts" {
  interface Fault {
    /** What the gateway is to find wrong with the request. */
    refusal?: Refusal;
  }
}

const refusals = {
  oldToken: () => new GatewayError("FAIL_SYS_TOKEN_EXOIRED::令牌过期"),
  sessionExpired,
  trafficLimit: () => new GatewayError("FAIL_SYS_TRAFFIC_LIMIT::访问的人太多了，请稍后再试"),
  floodCheck: ({ headers }) =>
    new GatewayError("FAIL_SYS_USER_VALIDATE::请验证后继续访问", {
      url: `http://${verificationHost}/flood-check?http_referer=${headers.referer ?? ""}`,
    }),
  robotCheck(request, marketplace) {
    if (hasPass(request, marketplace)) return undefined;
    // The visitor has closed the page. A refusal with a URL would open it again.
    if (request.query.sm3Token === "not-send") return new GatewayError("RGV587_ERROR::SM::请完成验证");
    const { api, v = "1.0" } = request.params;
    const demand = request.fault?.verification ?? { action: "captcha" };
    const url = checkUrl(demand, `/h5/${api}/${v}`, request, marketplace);
    return new GatewayError("RGV587_ERROR::SM::请完成验证", { url });
  },
  scriptCheck: () => new GatewayError("CHECKJS_FLAG::请检查脚本", {}, { uuid: "u1", serid: "s1" }),
  /** A response without a result. */
  nothing: () => new GatewayError(""),
} satisfies Record<string, (request: ServiceRequest, marketplace: Marketplace) => GatewayError | undefined>;

type Refusal = keyof typeof refusals;

/** The refusal that a fault on the request's URL asks for. */
export function refusalOf(request: ServiceRequest, marketplace: Marketplace) {
  const refusal = request.fault?.refusal;
  return refusal && refusals[refusal](request, marketplace);
}
