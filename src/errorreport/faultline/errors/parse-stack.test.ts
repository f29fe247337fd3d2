import { expect, test } from "vitest";
import { parseStack } from "./parse-stack";

test.each([
  [
    "TypeError: at 1:2\n    at shop.open (http://h/@orvq/a.js:3:14)\n    at http://h/b.js:5:6",
    [
      { at: "at shop.open (http://h/@orvq/a.js", line: 3, col: 14 },
      { at: "at http://h/b.js", line: 5, col: 6 },
    ],
  ],
  ["open@http://h/a.js:3:14\n[native code]", [{ at: "open@http://h/a.js", line: 3, col: 14 }]],
  [undefined, []],
])("the stack %j has its frames", (stack, frames) => {
  expect(parseStack({ stack })).toEqual({ stack: frames });
});

test("of a deep stack the innermost calls are kept", () => {
  const stack = Array.from({ length: 500 }, (_, index) => `f@a.js:${index}:1`).join("\n");
  const frames = parseStack({ stack }).stack;
  expect(frames).toHaveLength(20);
  expect(frames[0]!.line).toBe(0);
});
