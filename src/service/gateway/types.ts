import type { GatewayClient, GatewayConfig, GatewayRequest, Step } from "../../platform/contracts/gateway";
import type { Build } from "./builds";

export type * from "../../platform/contracts/gateway";

/** What all requests of one client share. */
export interface ClientState {
  gatx: GatewayClient;
  build: Build;
  /** Stays the client's own, whatever a page puts in the place of `lib.gatx.config`. */
  config: GatewayConfig;
  requestCount: number;
  callbackCount: number;
  /** Settles when the page's first H5 request lets the later ones go. */
  firstToken?: Promise<unknown>;
  /** The request that renews the token while the others wait for it. */
  renewal?: Promise<unknown>;
  /** The latest robot check; fulfils with what its page sends. */
  robotCheck?: Promise<unknown>;
  // What the visitor has answered last. A request that went out before, and is refused only now, asks nothing new.
  endedRobotCheck?: Promise<unknown>;
  endedSignIn?: Promise<unknown>;
}

export type RetryReason = "emptyResponse" | "robotCheck" | "scriptCheck" | "signIn";

/** A request as the client's own steps see it. */
export interface ClientRequest extends GatewayRequest {
  client: ClientState;
  retries: Partial<Record<RetryReason, number>>;
  /**
   * The middlewares have dealt with the latest response. A retry runs them all inside the first run, whose outer ones
   * get the same response again: the visitor must not be asked twice.
   */
  isDealtWith?: boolean;
  /** Only the page's first H5 request has it. */
  letOthersGo?(value?: unknown): void;
}

export type ClientStep = Step<ClientRequest>;
