// Vitest's environment for page tests. Its teardown is the one moment when a worker has run its last file.
import type { Environment } from "vitest/runtime";

declare global {
  /** Runs once no more test files follow in this process, and is waited for. */
  var atWorkerEnd: (close: () => Promise<unknown>) => void;
}

const environment: Environment = {
  name: "worker-end",
  viteEnvironment: "ssr",
  setup() {
    const closers: (() => Promise<unknown>)[] = [];
    globalThis.atWorkerEnd = (close) => closers.push(close);
    return {
      async teardown() {
        await Promise.all(closers.map((close) => close()));
      },
    };
  },
};

export default environment;
