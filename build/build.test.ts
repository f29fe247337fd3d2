/*
 * Runs one real build in a temporary folder, then checks the files on disk against the manifest
 * that it returned. The build runs while this module loads, before any test, so `manifest`,
 * `files` and the folder are shared by all of them. One test starts a second build that has to
 * fail; the tests after it still read the first build's files.
 */
import { createHash } from "node:crypto";
import { lstat, mkdir, mkdtemp, readdir, readFile, rm, symlink } from "node:fs/promises";
import { SourceMap } from "node:module";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test, vi } from "vitest";
import { build } from "./build.ts";
import { unchangingUrls } from "./digests.ts";
import { renderPage } from "./pages.ts";
import { root } from "./paths.ts";

// With `spy` the real functions still run, so the pages are genuine until a test makes one call
// throw.
vi.mock("./pages.ts", { spy: true });

const home = await mkdtemp(join(tmpdir(), "build-"));
const folder = join(home, "dist");
await mkdir(join(home, "served"));
// Windows needs no special rights for a junction; other systems ignore the type.
await symlink(join(home, "served"), folder, "junction");
/** No process has that number. */
const abandoned = "served.99999999.new";
// It is named after `served`, not `dist`, because the build follows the link before it looks for
// leftovers beside the folder.
await mkdir(join(home, abandoned));
const manifest = await build(folder);
/**
 * The manifest has forward slashes, while Windows lists paths with backslashes.
 */
const files = (await readdir(folder, { recursive: true })).map((file) => file.replaceAll("\\", "/"));
const read = (file: string) => readFile(join(folder, file), "utf8");

afterAll(() => rm(home, { recursive: true }));

test("a link to the served folder stays one, and what a stopped build has left goes", async () => {
  expect((await lstat(folder)).isSymbolicLink()).toBe(true);
  expect((await readdir(home)).sort()).toEqual(["dist", "served"]);
});

test("every file and every dependency that the manifest names ships, and no example does", () => {
  const { scripts, modules, pages } = manifest;
  const named = [...scripts, ...modules, ...pages].map(({ file }) => file);
  // A further id without a file gives undefined here, which no shipped file equals, so the test
  // fails for it.
  const aliases = modules.flatMap(({ also = [], alsoFiles }) => also.map((id) => alsoFiles?.[id]));
  const copies = [...scripts, ...modules].flatMap(({ copies = [] }) => copies);
  expect(files).toEqual(expect.arrayContaining([...named, ...aliases, ...copies]));
  const ids = modules.map(({ id }) => id);
  expect(ids).toEqual(expect.arrayContaining(modules.flatMap(({ dependencies }) => dependencies)));
  expect(files.filter((file) => /pmod-hen|module-loader\.html/.test(file))).toEqual([]);
});

test("caches can keep each file for good, and none of its copies", async () => {
  const guide = await readFile(join(root, "docs/deployment.md"), "utf8");
  // The guide has to quote the pattern exactly, apart from the escaped slashes, so neither can
  // change without the other.
  expect(guide).toContain(unchangingUrls.source.replaceAll("\\/", "/"));
  const items = [...manifest.scripts, ...manifest.modules];
  const own = items.flatMap(({ file, alsoFiles = {} }) => [file, ...Object.values(alsoFiles)]);
  expect(own.filter((file) => !unchangingUrls.test(`/${file}`))).toEqual([]);
  const copies = items.flatMap(({ copies = [] }) => copies);
  expect(copies.filter((file) => unchangingUrls.test(`/${file}`))).toEqual([]);
});

test("the licences of libraries that ship are there, and none of the tools'", async () => {
  const licences = await read("licenses.txt");
  // With the `m` flag the name must fill a line of its own, as the build writes it above each
  // licence; a mention within a licence text doesn't count.
  expect(licences).toMatch(/^preact$/m);
  expect(licences).not.toMatch(/^rolldown$/m);
});

test("a script that another one loads later is named with the digest of the file that ships", async () => {
  const { file } = manifest.scripts.find(({ id }) => id === "html2canvas")!;
  // Computed from the file on disk, so a loader that holds the digest of some other compilation of
  // it fails.
  const digest = createHash("sha384")
    .update(await read(file))
    .digest("base64");
  const loader = await read(manifest.scripts.find(({ id }) => id === "kelvapm")!.file);
  expect(loader).toContain(file);
  expect(loader).toContain(`sha384-${digest}`);
});

test("a build that fails leaves the last good one alone", async () => {
  const last = await read("manifest.json");
  // Pages are rendered after everything is compiled but before the output folder is touched. Just
  // the first page throws; later calls reach the real function again.
  vi.mocked(renderPage).mockImplementationOnce(() => {
    throw new Error("a misspelt module id");
  });
  await expect(build(folder)).rejects.toThrow("misspelt");
  expect(await read("manifest.json")).toBe(last);
  expect((await readdir(home)).sort()).toEqual(["dist", "served"]);
});

test("the sizes in the README are true to within a tenth", async () => {
  const readme = await readFile(join(root, "README.md"), "utf8");
  const rows = [...readme.matchAll(/^\| `(\S+)` \|[^|]+\| ([\d.]+) \|/gm)];
  // Without this, a changed table layout would match no rows and the loop would pass without
  // checking anything.
  expect(rows).not.toEqual([]);
  for (const [, id, statedKb] of rows) {
    // An id that no script has gives NaN, and no comparison with NaN holds, so a stale row fails
    // too.
    const builtKb = Number(manifest.scripts.find((script) => script.id === id)?.compressed) / 1024;
    // A script of 20 KB may be stated up to 2.05 KB off: a tenth of its size, and half a step of
    // the first decimal.
    expect(Math.abs(builtKb - Number(statedKb)), `${id} has ${builtKb} KB`).toBeLessThan(0.05 + builtKb / 10);
  }
});

test("style sheets have no media ranges, which older phones drop", async () => {
  for (const file of files.filter((file) => /\.(css|html)$/.test(file))) {
    // Matches `(width>=600px)` but not `(min-width:600px)`, where a colon follows the word.
    expect(await read(file), file).not.toMatch(/@media[^{]*\([^{]*(width|height) ?[<>]/);
  }
});

test.each([
  ["@orvq/pcom-ark-url/index", "wrong url scheme", "src/shared/urls/url.ts"],
  // An eager one, which has a line more.
  ["@orvq/psolution-vndq-solution/index", "The page declares no", "src/pipeline/solutions/solution.ts"],
])("the source map of %s leads to the line in its source", async (moduleId, text, originalSource) => {
  const { file } = manifest.modules.find(({ id }) => id === moduleId)!;
  const lines = (await read(file)).split("\n");
  const line = lines.findIndex((code) => code.includes(text));
  const map = JSON.parse(await read(`${file}.map`));
  // `findEntry` counts lines and columns from zero, as `findIndex` and `indexOf` do, and so does
  // the `originalLine` that it returns. Nothing needs to be added on either side.
  const entry = new SourceMap(map).findEntry(line, lines[line]!.indexOf(text));
  expect(entry).toMatchObject({ originalSource });
  const source = map.sourcesContent[map.sources.indexOf(originalSource)].split("\n");
  expect("originalLine" in entry && source[entry.originalLine]).toContain(text);
});

test.each(["channel-marketplace", "channel-cross-border", "import-channel"])(
  "the combos that %s waits for begin with an eager file",
  async (page) => {
    // From `//host/lib/??a.js,b.js` this takes `lib/` and `a.js`, the first file of the combo. A
    // script address without a list doesn't match.
    const scripts = (await read(`pages/${page}.html`)).matchAll(/^<script src="\/\/[^/]+\/(.*?)\?\?(.*?),/gm);
    const [libraries, opening] = [...scripts].map(([, folder, file]) => `${folder}${file}`);
    // The hint works only at the very start of a response, so the first file of a combo decides
    // for the whole of it.
    for (const file of [libraries!, opening!])
      expect(await read(file), file).toMatch(/^\/\/# allFunctionsCalledOnLoad\n/);
  },
);

test("no file carries the long helpers of compiler or bundler", async () => {
  const { scripts, modules } = manifest;
  for (const { file } of [...scripts, ...modules]) {
    // The comma matters: a direct call of `Object.getOwnPropertyDescriptor(` is allowed, the
    // function passed on as a value is not.
    expect(await read(file), file).not.toMatch(
      /Object\.getOwnPropertyDescriptor,|private element|@@toPrimitive/i,
    );
  }
});
