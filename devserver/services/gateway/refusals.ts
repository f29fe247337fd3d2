import { verificationHost } from "../../../src/shared/settings/risk-control.ts";
import type { Marketplace, ServiceRequest } from "../../server/api.ts";
import { Proofs } from "../risk-control/proofs.ts";
import { GatewayError, sessionExpired } from "./api.ts";

declare module "../../server/faults.ts" {
  interface Fault {
    /** What the gateway is to find wrong with the request. */
    refusal?: Refusal;
  }
}

interface Caller {
  pageUrl: string;
  /** The request carries a proof from the robot check. */
  isProven: boolean;
}

const refusals = {
  oldToken: () => new GatewayError("FAIL_SYS_TOKEN_EXOIRED::令牌过期"),
  sessionExpired,
  trafficLimit: () => new GatewayError("FAIL_SYS_TRAFFIC_LIMIT::访问的人太多了，请稍后再试"),
  floodCheck: ({ pageUrl }) =>
    new GatewayError("FAIL_SYS_USER_VALIDATE::请验证后继续访问", {
      url: `http://${verificationHost}/flood-check?http_referer=${pageUrl}`,
    }),
  robotCheck: ({ isProven }) =>
    isProven
      ? undefined
      : new GatewayError("RGV587_ERROR::SM::请完成验证", { url: `http://${verificationHost}/robot-check` }),
  scriptCheck: () => new GatewayError("CHECKJS_FLAG::请检查脚本", {}, { uuid: "u1", serid: "s1" }),
  /** A response without a result. */
  nothing: () => new GatewayError(""),
} satisfies Record<string, (caller: Caller) => GatewayError | undefined>;

export type Refusal = keyof typeof refusals;

/** The refusal that a fault on the request's URL asks for. */
export function refusalOf(
  { fault, headers }: ServiceRequest,
  query: Record<string, unknown>,
  marketplace: Marketplace,
) {
  const caller = { pageUrl: headers.referer ?? "", isProven: marketplace.state(Proofs).has(query.smToken) };
  return fault?.refusal && refusals[fault.refusal](caller);
}
