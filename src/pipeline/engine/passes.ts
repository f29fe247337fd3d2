import { guarded } from "../../shared/guarded";

/**
 * One place in the declared order: runs a step, or the steps of a group, and settles when all are done.
 * `isLive` turns false when its pass is suspended or dropped.
 */
type Stage = (isLive: () => boolean) => Promise<void>;

/** Runs the stages one after another, again and again as the page grows. Passes never overlap. */
export function createPasses(stages: Stage[], onPassEnd?: () => void) {
  let generation = 0;
  let isRunning = false;
  let isSuspended = false;
  /** The next pass. All that is requested before it starts becomes one. */
  let next: { from: number; updates: (() => void)[] } | undefined;
  let onRequest = () => {};

  async function work() {
    if (isRunning) return;
    isRunning = true;
    const own = generation;
    const isLive = () => own === generation && !isSuspended;
    while (isLive() && next) {
      const { from, updates } = next;
      next = undefined;
      for (const update of updates) guarded(update, undefined);
      for (const stage of stages.slice(from)) if (isLive()) await stage(isLive);
      if (isLive()) guarded(onPassEnd, undefined);
    }
    if (own === generation) isRunning = false;
  }

  /** Requests a pass from the given stage on, after the present task or pass. `update` runs right before it. */
  function request(from: number, update?: () => void) {
    next ??= { from, updates: [] };
    next.from = Math.min(next.from, from);
    if (update) next.updates.push(update);
    onRequest();
    Promise.resolve().then(work);
  }

  return {
    request,
    whenRequested: () =>
      new Promise<void>((resolve) => {
        onRequest = resolve;
        if (next) resolve();
      }),
    /** Drops the present pass if another one is requested, which then starts at the given stage at the latest. */
    giveWay(stage: number) {
      if (!next) return false;
      generation++;
      isRunning = false;
      request(stage);
      return true;
    },
    suspend() {
      isSuspended = true;
    },
    /** Drops the present pass, whatever it still waits for, and starts at the first stage. */
    restart() {
      generation++;
      isRunning = isSuspended = false;
      next = undefined;
      request(0);
    },
  };
}
