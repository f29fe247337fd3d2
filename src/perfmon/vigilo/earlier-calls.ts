import type { VigiloReporter } from "./reporter";

type Call = [name: string, ...details: unknown[]];

/**
 * Runs what scripts have asked of the reporter while it wasn't there: `__vigiloLogQueue.push(["reportFlow"])`.
 * Calls that come while others run wait for their turn.
 */
export function createReplay(reporter: VigiloReporter) {
  const page = window as { __vigiloLogQueue?: Call[] };
  let isRunning = false;

  return () => {
    if (isRunning) return;
    isRunning = true;
    while (Array.isArray(page.__vigiloLogQueue) && page.__vigiloLogQueue.length) {
      const calls = page.__vigiloLogQueue;
      page.__vigiloLogQueue = [];
      reporter.print("preLogList is updated").print("handling logq for pre-reporting");
      for (const call of calls) {
        reporter._attempt(() => {
          const [name, ...details] = call;
          const operation = (reporter as any)[name];
          if (typeof operation !== "function") return;
          operation.apply(reporter, details);
          reporter.print(`${name} is called by pre-reporting.`);
        });
      }
    }
    isRunning = false;
  };
}
