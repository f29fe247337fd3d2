import type { Marketplace, ServiceRequest, ServiceResponse } from "../../server/api.ts";
import type { Check } from "./checks.ts";

interface EndpointCall {
  request: ServiceRequest;
  marketplace: Marketplace;
  /** What stands before the endpoints' folder. */
  path: string;
  /** The open check that `x5secdata` names. */
  check?: Check;
}

export type Endpoint = (call: EndpointCall) => ServiceResponse | Promise<ServiceResponse>;
