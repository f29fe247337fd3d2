import { randomUUID } from "node:crypto";

/** The proofs that visitors have earned at the robot check. The gateway accepts no others. */
export class Proofs {
  private tokens = new Set<unknown>();

  /** The query fields that a retried request carries. */
  issue() {
    const smToken = randomUUID();
    this.tokens.add(smToken);
    return { smToken, queryToken: "sm", sm: "passed" };
  }

  has(smToken: unknown) {
    return this.tokens.has(smToken);
  }
}
