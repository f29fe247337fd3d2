import type { GatewayRequestParams } from "../types";

/** Adds the risk signer's signature to the address of a request that asks for it. */
export function addRiskSignature(address: string, { SV }: GatewayRequestParams) {
  return SV === "5.0" && window.etSign ? `${address}&snrq_et=${window.etSign(address)}` : address;
}
