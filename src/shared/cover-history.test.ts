/*
 * Drives one followCovers() against the browser's own history, with a plain number as the count of
 * open covers. Timers and the clock are fake, while `popstate` still comes by itself, so step()
 * waits for it. Both tests share that follower's state, so each has to end on the page's own
 * entry.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { followCovers } from "./cover-history";

let count = 0;
const align = followCovers(
  () => count,
  () => {
    // The follower closes covers in a loop until the count matches the entry's depth; without this
    // it would never end.
    count--;
    align();
  },
);

/** Moves in the history. However long the browser takes, for the page no time passes. */
async function step(move: () => void) {
  const arrival = new Promise((resolve) => window.addEventListener("popstate", resolve, { once: true }));
  move();
  await arrival;
}

function change(covers: number) {
  count = covers;
  align();
  // Runs align(), but not yet goBack(), which is due 100 ms later.
  vi.advanceTimersByTime(0);
}

beforeEach(() => {
  vi.useFakeTimers();
});

afterEach(async () => {
  // Comes first, since the way back needs the real `history.go`.
  vi.restoreAllMocks();
  const comeBack = () => {
    window.dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }));
    vi.runAllTimers();
  };
  // From the entry of a cover, that leads back to the page's own.
  if (history.state) await step(comeBack);
  else comeBack();
  vi.useRealTimers();
});

test("Back right after covers were closed leaves the page, and goes no further", async () => {
  change(2);
  const go = vi.spyOn(history, "go").mockReturnValue();
  change(0);
  await step(() => history.back());
  vi.runAllTimers();
  // Back led from depth 2 to 1, where no cover is open: one step for that entry and one to leave.
  // The pending goBack() adds none, as leave() has just set `leavesUntil`.
  expect(go.mock.calls).toEqual([[-2]]);
});

test.each([
  ["Back leaves the page", () => history.back(), [[-1]]],
  ["a link to its top doesn't", () => void (location.href = "#"), []],
])("on the entry of a cover that was closed after a download, %s", async (_, move, expected) => {
  change(1);
  const go = vi.spyOn(history, "go").mockReturnValue();
  // Sets `leavesUntil` 15 s ahead, so goBack() gives up after its 100 ms and the closed cover's
  // entry stays.
  window.dispatchEvent(new Event("beforeunload"));
  change(0);
  vi.runAllTimers();
  await step(move);
  vi.runAllTimers();
  expect(go.mock.calls).toEqual(expected);
});
