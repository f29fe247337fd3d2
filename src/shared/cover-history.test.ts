import { afterEach, expect, test, vi } from "vitest";
import { followCovers } from "./cover-history";

let count = 0;
const align = followCovers(
  () => count,
  () => {
    count--;
    align();
  },
);

const settle = () => new Promise((resolve) => setTimeout(resolve, 200));

/** Moves in the history, and waits until all that this starts has happened. */
async function step(move: () => void) {
  const arrival = new Promise((resolve) => window.addEventListener("popstate", resolve, { once: true }));
  move();
  await arrival;
  await settle();
}

async function change(covers: number) {
  count = covers;
  align();
  await new Promise((resolve) => setTimeout(resolve));
}

afterEach(async () => {
  vi.restoreAllMocks();
  window.dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }));
  await settle();
});

test("Back right after covers were closed leaves the page, and goes no further", async () => {
  await change(2);
  const go = vi.spyOn(history, "go").mockReturnValue();
  await change(0);
  await step(() => history.back());
  expect(go.mock.calls).toEqual([[-2]]);
});

test.each([
  ["Back leaves the page", () => history.back(), [[-1]]],
  ["a link to its top doesn't", () => void (location.href = "#"), []],
])("on the entry of a cover that was closed after a download, %s", async (_, move, expected) => {
  await change(1);
  const go = vi.spyOn(history, "go").mockReturnValue();
  window.dispatchEvent(new Event("beforeunload"));
  await change(0);
  await settle();
  await step(move);
  expect(go.mock.calls).toEqual(expected);
});
