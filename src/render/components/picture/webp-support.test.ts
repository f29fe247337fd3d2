/*
 * Drives WebP detection with a fake `Image` that loads nothing: it records each probe, and the
 * test fires the handlers itself. `chrome` is stubbed away, as its presence would settle the
 * answer without a probe.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { detectWebp, supportsWebp } from "./webp-support";

let probes: { onload(): void; onerror(): void }[];

beforeEach(() => {
  probes = [];
  localStorage.clear();
  vi.stubGlobal("chrome", undefined);
  vi.stubGlobal(
    "Image",
    class {
      width = 1;
      height = 1;
      onload() {}
      onerror() {}
      constructor() {
        probes.push(this);
      }
    },
  );
});

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

test("a browser that decodes the probes gets WebP, and is not probed again", () => {
  detectWebp();
  expect(supportsWebp()).toBe(false);
  for (const probe of probes) probe.onload();
  expect(supportsWebp()).toBe(true);
  detectWebp();
  expect(supportsWebp()).toBe(true);
  // The second detection finds both features cached as "true", so the two probes are all from the
  // first.
  expect(probes).toHaveLength(2);
});

test("one that doesn't is probed on each page", () => {
  detectWebp();
  // Both handlers are the same function, which judges by the size alone.
  for (const probe of probes) Object.assign(probe, { width: 0 }).onerror();
  expect(supportsWebp()).toBe(false);
  expect({ ...localStorage }).toEqual({ "webpsupport-lossy": "false", "webpsupport-alpha": "false" });
  detectWebp();
  expect(probes).toHaveLength(4);
});
