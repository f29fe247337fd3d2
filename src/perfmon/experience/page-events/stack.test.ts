/*
 * Pins down how stacks are shortened, and that a huge one takes little time.
 */
import { expect, test } from "vitest";
import { shapeStack } from "./stack";

const frame = (letter: string, length: number) => letter.repeat(length);

// In the second case 997 + 3 + 1000 characters make 2000, and the closing "^..." comes on top.
test.each([
  ["short", ["    at a (x.js:1:2)", "", "attach@y.js"], "a (x.js:1:2)^attach@y.js"],
  ["one long line", [frame("a", 2500) + frame("z", 2500)], `${frame("a", 997)}...${frame("z", 1000)}^...`],
  ["two long lines", [frame("a", 1500), frame("b", 1500)], `${frame("a", 1500)}^...`],
  [
    "many lines",
    [..."abcde"].map((letter) => frame(letter, 600)),
    `${frame("a", 600)}^${frame("b", 600)}^...^${frame("c", 600)}`,
  ],
])("a stack: %s", (_, lines, shaped) => {
  expect(shapeStack(["Error: x", ...lines].join("\n"))).toBe(shaped);
});

// The bound leaves room for the marker beyond 2000.
test("a stack of many short lines is shaped in no time", () => {
  expect(shapeStack("x\n".repeat(300_000)).length).toBeLessThan(2010);
});
