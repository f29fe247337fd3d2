import { createHmac, randomUUID } from "node:crypto";

const lifetimeMs = 20 * 60_000;

/** A token as its two cookies hold it: `<key>_<time of issue>`, and the gateway's seal on that. */
export interface Token {
  value: string;
  seal: string;
}

/** A "stale" token still holds, but is due for renewal. */
export type TokenStatus = "missing" | "expired" | "stale" | "fresh";

export class Tokens {
  private secret = randomUUID();

  issue(): Token {
    const value = `${randomUUID().replaceAll("-", "")}_${Date.now()}`;
    return { value, seal: this.sealOf(value) };
  }

  /** One that this gateway did not issue counts as expired. */
  check({ value, seal }: Partial<Token>): TokenStatus {
    if (!value || !seal) return "missing";
    const ageMs = Date.now() - Number(value.split("_")[1]);
    if (seal !== this.sealOf(value) || ageMs >= lifetimeMs) return "expired";
    return ageMs > lifetimeMs / 2 ? "stale" : "fresh";
  }

  private sealOf(value: string) {
    return createHmac("md5", this.secret).update(value).digest("hex");
  }
}
