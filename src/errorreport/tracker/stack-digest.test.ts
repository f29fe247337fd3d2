/*
 * Checks how stackDigest replaces script URLs with tokens, keeps them consistent between frames,
 * and splits long stacks over two fields.
 */
import { expect, test } from "vitest";
import { stackDigest } from "./stack-digest";

/**
 * The heading takes index 0, so the first frame's script gets the token `#1#`.
 */
const digestOf = (...frames: string[]) => stackDigest({ stack: ["Error: x", ...frames].join("\n") });

test.each([
  ["    at draw (https://a.b:8080/c.js:1:2)", "https://a.b:8080/c.js", "    at draw (#1#:1:2)"],
  ["    at https://a.b/c.js:1:2", "https://a.b/c.js", "    at #1#:1:2"],
  ["    at Array.map (<anonymous>)", "<anonymous>", "    at Array.map (#1#)"],
  ["draw@https://a.b/@orvq/c.js:1:2", "https://a.b/@orvq/c.js", "draw@#1#:1:2"],
  ["map@[native code]", "[native code]", "map@#1#"],
])("the frame %s names %s", (frame, url, short) => {
  expect(digestOf(frame)).toEqual({ c1: `${url}@#1#`, c2: `${short}\n`, c3: "" });
});

test("a script keeps the token of its first line", () => {
  expect(digestOf("a@http://h/a.js:1:1", "b@http://h/b.js:2:2", "c@http://h/a.js:3:3")).toMatchObject({
    c1: "http://h/a.js@#1#;http://h/b.js@#2#",
    c2: "a@#1#:1:1\nb@#2#:2:2\nc@#1#:3:3\n",
  });
});

// Without a heading the first frame has index 0, hence `#0#`.
test("in Safari the first line is a frame", () => {
  const stack = "draw@http://h/a.js:1:1\nglobal code@http://h/a.js:2:2";
  expect(stackDigest({ stack }).c2).toBe("draw@#0#:1:1\nglobal code@#0#:2:2\n");
});

test("long lines are looked through once", () => {
  const lines = [`at draw (https://a.b${" ".repeat(19_000)}x`, `at ${"(https".repeat(3000)}\r`];
  for (let error = 0; error < 500; error++) expect(digestOf(...lines).c2).toBe("at draw (#1#\nat (#2#\n");
});

// Each frame adds a newline, and a part must stay under 4096. After 3001, another 3000 doesn't
// fit, so the second part takes 3001 + 1001 = 4002. A frame of 5000 fits nowhere and blocks the 10
// behind it.
test.each([
  [[3000, 3000, 1000, 3000], 3001, 4002],
  [[5000, 10], 0, 0],
])("frames of the lengths %j fill parts of %d and %d", (lengths, first, second) => {
  const { c2, c3 } = digestOf(...lengths.map((length) => "x".repeat(length)));
  expect([c2.length, c3.length]).toEqual([first, second]);
});
