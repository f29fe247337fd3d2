import type { CDPSession } from "playwright";

/** Microseconds between two looks at what runs. */
const interval = 100;

/**
 * Milliseconds of the main thread that a script takes for itself while something happens: the time in its
 * functions and in what they call of the browser, without the page code that they run.
 */
export async function ownTime(session: CDPSession, scripts: string[], happen: () => Promise<void>) {
  await session.send("Profiler.enable");
  await session.send("Profiler.setSamplingInterval", { interval });
  await session.send("Profiler.start");
  await happen();
  const { profile } = await session.send("Profiler.stop");
  const { nodes, samples = [], timeDeltas = [] } = profile;

  // The browser's own functions have no address; they count for the script that calls them.
  const addressOf = new Map<number, string>();
  const parentOf = new Map(nodes.flatMap(({ id, children = [] }) => children.map((child) => [child, id])));
  for (const { id, callFrame } of nodes) {
    addressOf.set(id, callFrame.url || addressOf.get(parentOf.get(id) ?? 0) || "");
  }
  let microseconds = 0;
  for (const [at, node] of samples.entries()) {
    const address = addressOf.get(node) ?? "";
    // A long step is a time in which the machine did something else.
    const step = Math.min(timeDeltas[at + 1] ?? 0, 4 * interval);
    if (scripts.some((script) => address.includes(script))) microseconds += step;
  }
  return microseconds / 1000;
}
