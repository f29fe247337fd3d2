/*
 * Checks how a digest enters a file's path and leaves a URL again, which URLs count as unchanging,
 * and that compiled results depend on the build's own files. Most tests compare literal paths; the
 * last ones call the real placing and caching code.
 */
import { statSync } from "node:fs";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import { cacheResult } from "./cache.ts";
import { unchangingUrls, withDigest, withoutDigests } from "./digests.ts";
import { type BuiltItem, placeFiles } from "./manifest.ts";
import { fileFor } from "./module-formats.ts";
import { root } from "./paths.ts";

vi.mock("./module-formats.ts", { spy: true });

test.each([
  ["rozadere/5.0.14/rozadere.js", "rozadere/5.0.14/1a2b3c4d/rozadere.js"],
  ["kelvapm/5.0.14/es5/kelvapm.iife.js", "kelvapm/5.0.14/1a2b3c4d/es5/kelvapm.iife.js"],
  ["tessel/1.4.14/gallery/countdown/1.3/index.js", "tessel/1.4.14/gallery/countdown/1.3/1a2b3c4d/index.js"],
  ["app/callbeam/core/index.js", "app/callbeam/core/5.0.14/1a2b3c4d/index.js"],
])("%s lies at %s", (path, digested) => {
  expect(withDigest(path, "5.0.14", "1a2b3c4d")).toBe(digested);
});

const a = "a/1.0.0/1a2b3c4d/a.js";
const b = "b/1.0.0/99999999/lib/b.js";

// In a list either the folder before `??` holds the digest or each file has its own, whatever
// their order. A digest in the query doesn't count.
test.each([
  [`/${a}`, true],
  [`/${a}?t=5.js`, true],
  [`/??${a},${b}`, true],
  [`/@orvq/??${a},${b}?t=5.js`, true],
  ["/a/1.0.0/1a2b3c4d/??a.js,b/c.js", true],
  ["/a/1.0.0/a.js", false],
  ["/deadbeef/a.js", false],
  ["/a/1.0.0/1a2b3c4d.js", false],
  [`/a/1.0.0/a.js?x=/${a}`, false],
  [`/??${a},b/1.0.0/b.js`, false],
  [`/??b/1.0.0/b.js,${a}`, false],
  ["/orvqlog/mlog/statora.js", false],
])("%s never changes: %s", (url, expected) => {
  expect(unchangingUrls.test(url)).toBe(expected);
});

test("a combo's URL can be read without its digests", () => {
  expect(withoutDigests(`//g.x.com/??${a},${b}`)).toBe("//g.x.com/??a/1.0.0/a.js,b/1.0.0/lib/b.js");
});

test("the file of a further id gets a new URL when the build writes it in another way", () => {
  const file = "@orvq/a-es6/1.0.0/index.js";
  const item = { id: "@orvq/a/index", release: "1.0.0", file: "a", alsoFiles: { "@orvq/a-es6/index": file } };
  const built = [
    { item: { ...item, kind: "module" }, compiled: { digest: "1a2b3c4d" } },
  ] as unknown as BuiltItem[];
  const before = placeFiles(built).get(file);
  vi.mocked(fileFor).mockImplementation((_id, _item, code) => `${code}\n/* new */`);
  // The compiled digest is `1a2b3c4d` both times and just the written text differs, so the path
  // has to depend on that text too.
  expect(placeFiles(built).get(file)).not.toBe(before);
  vi.mocked(fileFor).mockRestore();
});

test.each(["build/compile.ts", "package-lock.json"])(
  "compiled files are outdated by a change in %s",
  async (file) => {
    // Without inputs the newest change counts as 0, which is before any start, so the state is
    // filled in and comes from the build's files and the lock file alone.
    const { state } = await cacheResult("digests.test", { inputs: [] }, Date.now());
    const { mtimeMs, size } = statSync(join(root, file));
    expect(state).toContain(`${mtimeMs} ${size}`);
  },
);
