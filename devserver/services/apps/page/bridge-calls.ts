import { postToServer } from "./app-server.ts";

/** Runs on the page and returns the call's result. What it throws goes to the page's failure callback. */
export type BridgeCall = (params: Record<string, unknown>, name: string) => unknown;

/** What a service's `bridge-calls.ts` exports as `bridgeCalls`. */
export interface BridgeCalls {
  /** The marketplace's app, by "Plugin.method". "Plugin.*" takes the methods that have no entry. */
  app?: Record<string, BridgeCall>;
  /** The payment app, by the call's name. */
  paymentApp?: Record<string, BridgeCall>;
}

/** A failure in the form of the marketplace's app. */
export const bridgeFailure = (code: string, msg = "") => ({ ret: [code], msg });

/** For a call that the app only takes in: it becomes a record, at the path `/-/container/log/<name>`. */
export const logCall: BridgeCall = (params, name) => postToServer(`log/${name}`, params);

/** One bridge's calls from all services. */
export const callsOf = (tables: BridgeCalls[], bridge: keyof BridgeCalls) =>
  new Map(tables.flatMap((table) => Object.entries(table[bridge] ?? {})));
