import type { GatewayRequestParams } from "../types";

/** Adds the risk signer's signature to the URL of a request that asks for it. */
export function addRiskSignature(url: string, { SV }: GatewayRequestParams) {
  return SV === "5.0" && window.etSign ? `${url}&snrq_et=${window.etSign(url)}` : url;
}
