/*
 * Checks that the default seed keeps the page's own path for a package of equal version, and
 * replaces the path of one whose version differs.
 */
import { expect, test, vi } from "vitest";
import { currentBuild } from "./builds";
import { defaultSeed } from "./default-seed";

test("a package that the page's seed has in the same release stays where it is", () => {
  const same = "@orvq/pcom-gatx";
  const other = "@orvq/pcom-cookie";
  // The version is read from a seed built before the stub, so a new release doesn't break the
  // test.
  const { version, path } = defaultSeed(currentBuild).packages[same]!;
  expect(path).toMatch(`/@orvq/pcom-gatx/${version}/`);
  const packages = {
    [same]: { version, path: "//g.x.com/1a2b3c4d/" },
    [other]: { version: "0.0.1", path: "//g.x.com/0.0.1/" },
  };
  vi.stubGlobal("g_config", { seed: { packages } });
  const seed = defaultSeed(currentBuild).packages;
  expect([seed[same]!.path, seed[other]!.path]).toEqual([
    "//g.x.com/1a2b3c4d/",
    expect.stringMatching(/\/@orvq\/pcom-cookie\/[1-9]/),
  ]);
  vi.unstubAllGlobals();
});
