import type { Hybrid } from "../../../platform/contracts/hybrid";
import { operationNames } from "../operation-names";

const provisionalPrefix = "pre_";

/** Until an app's bridge scripts have run, each operation is a stub that queues its calls. */
export function addStubs(orvq: Hybrid) {
  const realId = (id: unknown) =>
    typeof id === "string" && id.startsWith(provisionalPrefix) ? orvq._store.get(id) : id;

  for (const name of operationNames) {
    const stub = name.includes(".watch") ? watchStub(orvq, name) : orvq.callAfterReady.bind(orvq, name);
    orvq._resolvePath(name, orvq, Object.assign(stub, { isStub: true }), true);
    if (name.includes(".clearWatch")) orvq.regProxy(name, ([id, ...rest]) => [realId(id), ...rest]);
  }
}

/** The page gets a provisional id at once; the real one is stored under it. */
function watchStub(orvq: Hybrid, name: string) {
  return (...args: unknown[]) => {
    const id = provisionalPrefix + orvq._getCUID();
    orvq.ready(() => {
      const watch = orvq._resolvePath(name);
      if (typeof watch === "function") orvq._store.set(id, watch.apply(orvq, args));
    });
    return id;
  };
}
