import type { GatewayClient, GatewayConfig, GatewayRequest, Step } from "../../platform/contracts/gateway";
import type { Build } from "./builds";

export type * from "../../platform/contracts/gateway";

/** What all requests of one client share; it is their prototype. */
export interface ClientState {
  gatx: GatewayClient;
  build: Build;
  /** Stays the client's own, whatever a page puts in the place of `lib.gatx.config`. */
  config: GatewayConfig;
  requestCount: number;
  callbackCount: number;
  /** The page's first H5 request; all later requests wait for it. */
  __firstProcessor?: Promise<unknown>;
  /** The request that renews the token, and its id. */
  __cookieProcessor?: Promise<unknown>;
  __cookieProcessorId?: string;
}

export type RetryReason = "emptyResponse" | "robotCheck" | "scriptCheck" | "signIn";

/** A request as the client's own steps see it. */
export interface ClientRequest extends GatewayRequest, ClientState {
  /** The shared state, for writing: a write to the request itself would only shadow it. */
  client: ClientState;
  retries: Partial<Record<RetryReason, number>>;
  /** The middlewares that have seen the latest response. */
  seenBy: string[];
}

export type ClientStep = Step<ClientRequest>;
