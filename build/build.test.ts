import { mkdtemp, readdir, readFile, rm } from "node:fs/promises";
import { SourceMap } from "node:module";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import { build } from "./build.ts";
import { root } from "./paths.ts";

const folder = await mkdtemp(join(tmpdir(), "dist-"));
const { manifest } = await build(folder);
const files = (await readdir(folder, { recursive: true })).map((file) => file.replaceAll("\\", "/"));
const read = (file: string) => readFile(join(folder, file), "utf8");

afterAll(() => rm(folder, { recursive: true }));

test("every file and every dependency that the manifest names ships, and no example does", () => {
  const { scripts, modules, pages } = manifest;
  const named = [...scripts, ...modules, ...pages].map(({ file }) => file);
  const aliases = modules.flatMap(({ also = [], alsoFiles }) => also.map((id) => alsoFiles?.[id]));
  const copies = scripts.flatMap(({ copies = [] }) => copies);
  expect(files).toEqual(expect.arrayContaining([...named, ...aliases, ...copies]));
  const ids = modules.map(({ id }) => id);
  expect(ids).toEqual(expect.arrayContaining(modules.flatMap(({ dependencies }) => dependencies)));
  expect(files.filter((file) => /pmod-hen|module-loader\.html/.test(file))).toEqual([]);
});

test("the sizes in the README are true to within a tenth", async () => {
  const readme = await readFile(join(root, "README.md"), "utf8");
  const rows = [...readme.matchAll(/^\| `(\S+)` \|[^|]+\| ([\d.]+) \|/gm)];
  expect(rows).not.toEqual([]);
  for (const [, id, statedKb] of rows) {
    const builtKb = Number(manifest.scripts.find((script) => script.id === id)?.compressed) / 1024;
    expect(Math.abs(builtKb - Number(statedKb)), `${id} has ${builtKb} KB`).toBeLessThan(0.05 + builtKb / 10);
  }
});

test("style sheets have no media ranges, which older phones drop", async () => {
  for (const file of files.filter((file) => /\.(css|html)$/.test(file))) {
    expect(await read(file), file).not.toMatch(/@media[^{]*\([^{]*(width|height) ?[<>]/);
  }
});

test("a module's source map leads to the line in its source", async () => {
  const { file } = manifest.modules.find(({ id }) => id === "@orvq/pcom-ark-url/index")!;
  const lines = (await read(file)).split("\n");
  const line = lines.findIndex((code) => code.includes("wrong url scheme"));
  const map = JSON.parse(await read(`${file}.map`));
  const entry = new SourceMap(map).findEntry(line, lines[line]!.indexOf("wrong url scheme"));
  expect(entry).toMatchObject({ originalSource: "src/shared/urls/url.ts" });
  const source = map.sourcesContent[map.sources.indexOf("src/shared/urls/url.ts")].split("\n");
  expect("originalLine" in entry && source[entry.originalLine]).toContain("wrong url scheme");
});

test("no file carries the long helpers of compiler or bundler", async () => {
  const { scripts, modules } = manifest;
  for (const { file } of [...scripts, ...modules]) {
    expect(await read(file), file).not.toMatch(
      /Object\.getOwnPropertyDescriptor,|private element|@@toPrimitive/i,
    );
  }
});
