import { randomUUID } from "node:crypto";

const proofs = new Set<string>();

/** A proof that a visitor is a person, as a repeated request carries it. */
export function giveProof() {
  const smToken = randomUUID();
  proofs.add(smToken);
  return { smToken, queryToken: "sm", sm: "passed" };
}

export const isProof = (token?: string) => !!token && proofs.has(token);
