/*
 * Checks which addresses `getUrl` cuts down to host and file.
 */
import { expect, test } from "vitest";
import { getUrl } from "./device-id";

test.each([
  ["//log.example.com/eg.js", "//log.example.com/eg.js"],
  ["file://log.example.com/ge.js", "//log.example.com/ge.js"],
  ["https://log.example.com/x/eg.js", "https://log.example.com/x/eg.js"],
  ["//log.example.com/other.js", "//log.example.com/other.js"],
])("%s is requested as %s", (configured, url) => {
  // The time at the end differs between runs, so # replaces it.
  expect(getUrl(configured).replace(/\d+$/, "#")).toBe(`${url}?t=#`);
});
