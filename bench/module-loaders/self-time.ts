import type { CDPSession } from "playwright";

const samplingIntervalMicros = 100;

/**
 * Milliseconds of the main thread that a script takes for itself during an action: the time in its
 * functions and in what they call of the browser, without the page code that they run.
 */
export async function selfTimeMs(session: CDPSession, scripts: string[], action: () => Promise<void>) {
  await session.send("Profiler.enable");
  await session.send("Profiler.setSamplingInterval", { interval: samplingIntervalMicros });
  await session.send("Profiler.start");
  await action();
  const { profile } = await session.send("Profiler.stop");
  const { nodes, samples = [], timeDeltas = [] } = profile;

  // The browser's own functions have no URL; they count for the script that calls them.
  const urlByNode = new Map<number, string>();
  const parentOf = new Map(nodes.flatMap(({ id, children = [] }) => children.map((child) => [child, id])));
  for (const { id, callFrame } of nodes) {
    urlByNode.set(id, callFrame.url || urlByNode.get(parentOf.get(id) ?? 0) || "");
  }
  let microseconds = 0;
  for (const [index, node] of samples.entries()) {
    const url = urlByNode.get(node) ?? "";
    // A long gap between samples is time in which the machine did something else.
    const step = Math.min(timeDeltas[index + 1] ?? 0, 4 * samplingIntervalMicros);
    if (scripts.some((script) => url.includes(script))) microseconds += step;
  }
  return microseconds / 1000;
}
