import { asArray, asRecord } from "../../shared/values/objects";
import type { VigiloReporter } from "./reporter";

declare global {
  interface Window {
    /** Calls from before the monitor had loaded, each a method's name and its arguments: `["reportFlow"]`. */
    __vigiloLogQueue?: unknown;
  }
}

/** Returns the function that runs the queued calls. Calls that are queued meanwhile wait for their turn. */
export function createReplay(reporter: VigiloReporter) {
  let isRunning = false;

  const run = ([name, ...args]: unknown[]) => {
    const method = asRecord(reporter)[String(name)];
    if (typeof method !== "function") return;
    method.apply(reporter, args);
    reporter.print(`${name} is called by pre-reporting.`);
  };

  return () => {
    if (isRunning) return;
    isRunning = true;
    while (asArray(window.__vigiloLogQueue).length) {
      const calls = asArray(window.__vigiloLogQueue);
      window.__vigiloLogQueue = [];
      reporter.print("preLogList is updated").print("handling logq for pre-reporting");
      for (const call of calls) reporter._attempt(() => run(asArray(call)));
    }
    isRunning = false;
  };
}
