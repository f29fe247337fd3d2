/*
 * Puts a `CoinveraJSBridge` on the page, unless one exists already, that looks calls up by exact
 * name in the services' `paymentApp` tables.
 */
import { asRecord } from "../../../../src/shared/values/objects.ts";
import { type BridgeCalls, callsOf } from "./bridge-calls.ts";

export function install(tables: BridgeCalls[]) {
  const calls = callsOf(tables, "paymentApp");
  const bridge = {
    startupParams: {},
    async call(name: string, params: unknown, onResult?: (result: unknown) => void) {
      const call = calls.get(name);
      // An unknown name gives an error result, not an exception.
      const result = call
        ? await call(asRecord(params), name)
        : { error: "1", errorMessage: `no call ${name}` };
      onResult?.(result);
    },
  };
  if (!("CoinveraJSBridge" in window)) Object.assign(window, { CoinveraJSBridge: bridge });
}
