import type {
  AwaitedRequests,
  GatewayClient,
  GatewayConfig,
  GatewayRequest,
  Step,
  StepList,
} from "../../platform/contracts/gateway";
import type { Build } from "./builds";

export type * from "../../platform/contracts/gateway";

/** What all requests of one client share; pages find it on each of them. */
export interface ClientState extends AwaitedRequests {
  gatx: GatewayClient;
  build: Build;
  /** Stays the client's own, whatever a page puts in the place of `lib.gatx.config`. */
  config: GatewayConfig;
  requestCount: number;
  callbackCount: number;
  /** How often requests have been sent, all together. */
  attemptCount: number;
  /** The latest robot check, open or ended, and the latest sign-in that has ended. */
  robotCheck?: VisitorAnswer;
  signIn?: VisitorAnswer;
}

/** It serves all requests that went out before it was given, also those that are refused only later. */
interface VisitorAnswer {
  answer: Promise<unknown>;
  /** The number of the last such attempt. */
  lastAttempt: number;
}

export type RetryReason = "emptyResponse" | "robotCheck" | "scriptCheck" | "signIn";

/** A request as the client's own steps see it. */
export interface ClientRequest extends GatewayRequest {
  client: ClientState;
  retries: Partial<Record<RetryReason, number>>;
  /** The number of the latest attempt. */
  attempt: number;
  /** The latest response comes from a repeat, whose own steps have dealt with it. */
  isRepeated: boolean;
  /** Only the page's first H5 request has it. */
  letOthersGo?(value?: unknown): void;
}

export type ClientStep = Step<ClientRequest>;

/**
 * What a step can do about a refusal. Called only if no later step had a way out. Fulfils with the steps to run before the
 * request is sent again, or with nothing when the response stands.
 */
export type Remedy = () => Promise<StepList<ClientRequest> | undefined>;
