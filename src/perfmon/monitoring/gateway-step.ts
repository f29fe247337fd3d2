import type { GatewayRequest, Step } from "../../platform/contracts/gateway";
import { attempt } from "../../shared/guarded";

/**
 * A step for the gateway client's middleware list that calls back once for each request, with its last response.
 * Requests that time out or break off never come back through it.
 */
export function watchGateway(onResponse: (request: GatewayRequest, durationMs: number) => void): Step {
  /** How long the latest attempt took, until the request has ended. */
  const durationsMs = new WeakMap<GatewayRequest, number>();
  return function (next) {
    const startedAt = Date.now();
    return next().then((outcome) => {
      const isRepeat = durationsMs.has(this);
      durationsMs.set(this, Date.now() - startedAt);
      const report = () => {
        const durationMs = durationsMs.get(this)!;
        durationsMs.delete(this);
        attempt(() => onResponse(this, durationMs));
      };
      // What the gateway refuses may be sent again: after a sign-in, say, or with a new token.
      if (!isRepeat) Promise.resolve(this.responded).then(report, report);
      return outcome;
    });
  };
}
