/*
 * Checks when a series of frames counts as settled and which of them remain as the first screen,
 * with letters standing for boxes.
 */
import { expect, test, vi } from "vitest";
import { endIfSettled, type Frame, validFrames } from "./frames";
import { createState } from "./state";

/** Frames named by their position: the same letter is the same box, lower case a small share of the viewport. */
function paint(names: string) {
  const state = createState();
  const { frames } = state;
  for (const name of names) {
    // Letters lie 1000 pixels apart, while a repaint shifts by 5 per position, which stays within
    // the tolerance of isSameBox.
    const top = 1000 * name.toLowerCase().charCodeAt(0) + 5 * frames.length;
    const v = name < "a" ? 0.5 : 0.01;
    frames.push({ top, left: 0, right: 300, bottom: top + 300, v, g: 0, name } as unknown as Frame);
  }
  return state;
}

// Eight halves make exactly 4, which isn't over the limit; the ninth makes 4.5, and the latest of
// equals is the largest, hence 8.
test.each([
  ["ABCD", undefined],
  ["ABAB", undefined],
  ["XABCBB", undefined],
  ["XABCBBB", ["tail", 2]],
  ["ABCDEFGH", undefined],
  ["ABCDEFGHI", ["sum_area", 8]],
])("after %s the page has settled: %j", (names, settled) => {
  const end = vi.fn();
  endIfSettled(paint(names), end);
  expect(end.mock.calls).toEqual(settled ? [settled] : []);
});

// Without a position a repainted end is cut back, but at least one frame stays.
test.each([
  ["ABB", undefined, "A"],
  ["BB", undefined, "B"],
  ["ABAC", undefined, "ABAC"],
  ["AbC", undefined, "AC"],
  ["b", undefined, "b"],
  ["ABBCC", 3, "ABB"],
  ["AB", 0, ""],
])("of %s, ended at %s, the first screen was %s", (names, position, valid) => {
  expect(
    validFrames(paint(names), position)
      .map((frame) => (frame as any).name)
      .join(""),
  ).toBe(valid);
});
