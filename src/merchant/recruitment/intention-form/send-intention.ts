/*
 * Sends the form's values with the channel through the gateway, and reduces either callback to one
 * of three outcomes, so that the form can handle a failed request like any other answer.
 */
import { request } from "../../../service/wrappers/universal-gateway";
import { asRecord } from "../../../shared/values/objects";
import type { ByField } from "./rules";

export type Outcome = "accepted" | "duplicate" | "failed";

export function sendIntention(values: ByField, channel: string) {
  const params = {
    api: "gatx.dizavuziz.seller.collect.create",
    v: "1.0",
    ecode: 1,
    type: "POST",
    data: { ...values, channel },
  };
  return new Promise<Outcome>((resolve) => {
    request(
      params,
      (response) => resolve(outcomeOf(response.data)),
      () => resolve("failed"),
    );
  });
}

function outcomeOf(result: unknown): Outcome {
  const { data, errorCode } = asRecord(result);
  // Success may come as a boolean or as text; without it, the error code decides.
  if (data === true || data === "true") return "accepted";
  return errorCode === "DATA_IS_EXIST" ? "duplicate" : "failed";
}
