/** One place in the declared order: runs a step, or the steps of a group, and settles when all are done. */
export type Stage = () => Promise<void>;

/** Runs the stages one after another, again and again as the page grows. Passes never overlap. */
export function createPasses(stages: Stage[]) {
  let run = 0;
  let running = false;
  let suspended = false;
  /** The stage from which the next pass starts; passes asked for in the meantime become one. */
  let next = Number.POSITIVE_INFINITY;

  async function work() {
    if (running) return;
    running = true;
    const own = run;
    const goesOn = () => own === run && !suspended;
    while (goesOn() && next < stages.length) {
      let at = next;
      next = Number.POSITIVE_INFINITY;
      while (goesOn() && at < stages.length) await stages[at++]!();
    }
    if (own === run) running = false;
  }

  return {
    /** Asks for a pass from the given stage on; it starts after the present task, or the present pass. */
    request(from: number) {
      next = Math.min(next, from);
      Promise.resolve().then(work);
    },
    suspend() {
      suspended = true;
    },
    /** Drops the present pass, whatever it still waits for, and starts at the first stage. */
    restart() {
      run++;
      running = suspended = false;
      next = 0;
      Promise.resolve().then(work);
    },
  };
}
