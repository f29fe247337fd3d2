import { verificationHost } from "../../src/shared/settings/risk-control.ts";
import { Refused, sessionExpired } from "./api.ts";
import { isProof } from "./proof.ts";

/** What the gateway can be told to find wrong with a request, each by the name under which a fault asks for it. */
const refusals = {
  oldToken: () => new Refused("FAIL_SYS_TOKEN_EXOIRED::令牌过期"),
  sessionExpired,
  trafficLimit: () => new Refused("FAIL_SYS_TRAFFIC_LIMIT::访问的人太多了，请稍后再试"),
  floodCheck: (page) =>
    new Refused("FAIL_SYS_USER_VALIDATE::请验证后继续访问", {
      url: `http://${verificationHost}/flood-check?http_referer=${page}`,
    }),
  /** Until the request carries the proof that the verification page gives. */
  robotCheck: (_, query) =>
    isProof(query.smToken)
      ? undefined
      : new Refused("RGV587_ERROR::SM::请完成验证", { url: `http://${verificationHost}/robot-check` }),
  scriptCheck: () => new Refused("CHECKJS_FLAG::请检查脚本", {}, { uuid: "u1", serid: "s1" }),
  /** An answer without a result. */
  nothing: () => new Refused(""),
} satisfies Record<string, (page: string, query: Record<string, string>) => Refused | undefined>;

export type Refusal = keyof typeof refusals;

export const refuse = (name: Refusal, page: string, query: Record<string, string>) =>
  refusals[name](page, query);
