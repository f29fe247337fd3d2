/*
 * Pins the compressed layout: names, numbers, then entries, with two carriage returns between
 * these parts.
 */
import { expect, test } from "vitest";
import { compressEntries } from "./resource-timings";

test("names and numbers are written once, in tables", () => {
  const entries = [
    { name: "/a.js", startTime: 1.234, duration: 0, isLate: false, toJSON() {} },
    { startTime: 17, size: 1.2349, parts: [1] },
  ];
  // 1.234 and 1.2349 both become 1.23 and share index 0. A zero is written as its name's index
  // alone, and functions are skipped.
  expect(compressEntries(entries)).toBe(
    [
      "name\nstartTime\nduration\nisLate\nsize\nparts",
      "1.23\n17",
      "0,S,/a.js\n1,0\n2\n3,B,0\r1,1\n4,0\n5,O,[1]",
    ].join("\r\r"),
  );
});
