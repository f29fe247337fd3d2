import { setImmediate } from "node:timers/promises";
import { withTimeout } from "../src/shared/async/with-timeout.ts";

/** A render takes some 25 ms, on a busy machine twice that. Whoever came behind so many would wait in vain. */
const maxWaiting = 5;
/** Its code may never come. */
const hangingAfterMs = 10_000;

/** Each render needs the processor for itself, so they wait for each other. */
export class RenderQueue {
  private waiting = 0;
  private last: Promise<unknown> = Promise.resolve();

  /** Undefined without a render when too many wait already, or when nobody wants it any more by its turn. */
  async add<Result>(render: () => Promise<Result>, isWanted: () => boolean) {
    if (this.waiting >= maxWaiting) return undefined;
    this.waiting++;
    const turn = this.last.then(async () => {
      // All others whose requests have come meanwhile get their answers first.
      await setImmediate();
      if (!isWanted()) return undefined;
      return withTimeout(render(), hangingAfterMs, () => Promise.reject(new Error("the render hangs")));
    });
    this.last = turn.catch(() => {}).then(() => this.waiting--);
    return turn;
  }
}
