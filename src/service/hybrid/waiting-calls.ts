import { operationNames } from "./operation-names";
import type { Hybrid } from "./types";

/** Until an app's bridge scripts have run, calls of its operations wait. */
export function letCallsWait(orvq: Hybrid) {
  const { _store, _resolvePath } = orvq;
  for (const name of operationNames) {
    const wait = /\.watch/.test(name) ? watchLater(orvq, name) : orvq.callAfterReady.bind(orvq, name);
    _resolvePath(name, orvq, Object.assign(wait, { isWaiting: true }), true);
    if (/\.clearWatch/.test(name)) {
      orvq.regProxy(name, ([id, ...rest]) => [/^pre_/.test(id) ? _store.get(id) : id, ...rest]);
    }
  }
}

/** The page gets an id at once; the real one is kept under it. */
function watchLater(orvq: Hybrid, name: string) {
  return (...args: any[]) => {
    const id = `pre_${orvq._getCUID()}`;
    orvq.ready(() => {
      orvq._store.set(id, orvq._resolvePath(name).apply(orvq, args));
    });
    return id;
  };
}
