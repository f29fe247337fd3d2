import type { GatewayRequest, Step } from "../../platform/contracts/gateway";
import { attempt } from "../../shared/guarded";

/**
 * A step for the gateway client's middleware list that calls back once for each request, with its last response.
 * Requests that time out or break off never come back through it.
 */
export function watchGateway(onResponse: (request: GatewayRequest, durationMs: number) => void): Step {
  /** How long the latest attempt took. */
  const durationsMs = new WeakMap<GatewayRequest, number>();
  const reported = new WeakSet<GatewayRequest>();
  return function (next) {
    const startedAt = Date.now();
    return next().then((outcome) => {
      durationsMs.set(this, Date.now() - startedAt);
      const report = () => {
        if (reported.has(this)) return;
        reported.add(this);
        attempt(() => onResponse(this, durationsMs.get(this)!));
      };
      // What the gateway refuses may be sent again: after a sign-in, say, or with a new token.
      if (String(this.options.retJson?.ret).includes("SUCCESS")) report();
      else Promise.resolve(this.__requestProcessor).then(report, report);
      return outcome;
    });
  };
}
