/*
 * Checks which first lines of a stack are dropped as a message, and runs very long lines through
 * the same code.
 */
import { expect, test } from "vitest";
import { stackFrames } from "./error-events";

// Where the second value is undefined, the default parameter expects the whole stack back.
test.each([
  [
    "TypeError: at https://a.b/c.js:1:2\n    at draw (https://a.b/c.js:1:2)",
    "    at draw (https://a.b/c.js:1:2)",
  ],
  ["Error: lines\nof@text\n    at a.js:1:2", "of@text\n    at a.js:1:2"],
  ["Error: x", ""],
  ["draw@https://a.b/c.js:1:2\nglobal code@https://a.b/:3:4", undefined],
  ["https://a.b/c.js:1:2", undefined],
  ["map@[native code]\nf@blob:https://a.b/1:2:3", undefined],
  ["f/<@blob:https://a.b/1:2:3\n", undefined],
])("of the stack %j only a message is left out", (stack, frames = stack) => {
  expect(stackFrames({ stack })).toBe(frames);
});

test("a long line is looked through once", () => {
  // Nothing is asserted here; only the time taken can tell.
  for (const part of ["a", ":1", "://", "[native code]"])
    for (let error = 0; error < 500; error++) stackFrames({ stack: part.repeat(9000) });
});
