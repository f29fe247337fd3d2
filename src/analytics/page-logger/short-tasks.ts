import { whenLeaving } from "../../shared/page-ready";
import { reportTrouble } from "./trouble-report";

/** Milliseconds after which the page gets its turn. */
const longest = 1;

/**
 * Does work in its order, a piece for each `yield`, and lets the page go on between pieces. When the visitor
 * leaves, the rest is done at once. Trouble ends the work, and is reported.
 */
export function inShortTasks(work: Iterator<void>) {
  let isDone = false;
  const go = (limit: number) => {
    const end = performance.now() + limit;
    try {
      while (!isDone && performance.now() < end) isDone = !!work.next().done;
    } catch (error) {
      isDone = true;
      const { message, stack = "" } = error as Error;
      reportTrouble({ message, error: stack, filename: "statoraLoad" });
    }
    if (!isDone) setTimeout(go, 0, longest);
  };
  go(longest);
  if (!isDone) whenLeaving(() => go(Number.POSITIVE_INFINITY));
}
