import type { Hybrid, HybridResult } from "../../../platform/contracts/hybrid";
import { errorCodes } from "../error-codes";

export function readiness(orvq: Hybrid) {
  const { event, _resolvePath } = orvq;

  function ready(callback: (orvq: Hybrid) => void) {
    if (orvq._isReady) callback(orvq);
    else event.add("ready", callback);
  }

  function _noSuchApi(callback?: unknown) {
    if (typeof callback === "function")
      callback({ errorCode: errorCodes.noSuchOperation, errorMessage: "接口不存在" });
  }

  return {
    ready,
    _noSuchApi,

    callAfterReady(name: string, ...args: unknown[]) {
      ready(() => {
        const operation = _resolvePath(name);
        if (typeof operation === "function") return operation.apply(orvq, args);
        console.warn(`Has No Api Named ${name}`);
        _noSuchApi(args.pop());
      });
    },

    promisify(operation: string | Function) {
      if (!window.Promise) return console.warn("Promise is not support!");
      return (...args: unknown[]) =>
        new Promise((resolve, reject) => {
          const call = () => {
            const found = typeof operation === "string" ? _resolvePath(operation) : operation;
            if (typeof found !== "function")
              return reject({ errorCode: errorCodes.noSuchOperation, errorMessage: "Has No Such Api" });
            operation = found;
            found.apply(orvq, [
              ...args,
              (result?: HybridResult) => (result?.errorCode ? reject(result) : resolve(result)),
            ]);
          };
          if (typeof operation === "string") ready(call);
          else call();
        });
    },
  };
}
