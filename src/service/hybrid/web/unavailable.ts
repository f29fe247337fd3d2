import type { Hybrid } from "../../../platform/contracts/hybrid";
import { operationNames } from "../operation-names";

/** What only apps can do, and what this browser lacks. Comes last, so it fills the gaps. */
export function unavailable(orvq: Hybrid) {
  const refuse = (...args: unknown[]) => {
    orvq._noSuchApi(args.find((argument) => typeof argument === "function"));
    return 0;
  };
  const operations = {};
  for (const name of operationNames.concat("call", "visibility.clearWatch")) {
    orvq._resolvePath(name, operations, refuse);
  }
  return operations;
}
