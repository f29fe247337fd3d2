import type { GatewayRequest, Step } from "../../platform/contracts/gateway";
import { attempt } from "../../shared/guarded";

/**
 * A step for the gateway client's middleware list that calls back once a request has its response. Requests that
 * time out or break off never come back through it.
 */
export const watchGateway = (onResponse: (request: GatewayRequest, durationMs: number) => void): Step =>
  function (next) {
    const startedAt = Date.now();
    return next().then((outcome) => {
      attempt(() => onResponse(this, Date.now() - startedAt));
      return outcome;
    });
  };
