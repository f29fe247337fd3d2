/*
 * Runs the real tables, and small ones written to temporary folders, through reading, the check
 * for doubles and the compiler. The tables are read once, and the tests share the result, so a
 * test that changes an item works on a copy. Most of the others check that a refusal names the id
 * or file at fault.
 */
import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join, relative } from "node:path";
import { beforeAll, expect, test } from "vitest";
import { Compiler } from "./compile.ts";
import { refuseCycles } from "./manifest.ts";
import { root } from "./paths.ts";
import { markDoubles, type PublishedItem, readPublished, readTable, withStyles } from "./published.ts";

let all: PublishedItem[];
beforeAll(async () => {
  all = await readPublished();
});

/**
 * Of an id with several releases this gives the first in table order. The `!` hides a missing id,
 * which then fails where the item is used.
 */
const itemOf = (id: string, items = all) => items.find((item) => item.id === id)!;

test.each([
  "faultline2",
  "faultline2-5.1.25",
  "tracker",
  "code-tracker",
  "rozadere",
  "tallyx",
  "vodupathlo",
  "gatx",
  "orvq",
  "vndq-global",
  "vigilo-jserror",
  "obsly-reporter",
  "kelvapm",
  "rerad-logger",
  "sentrel-seed",
])("%s knows its release from the table alone", async (id) => {
  // The compiler gets copies with another release. Code with its release written out by hand would
  // still contain the old one and lack this one.
  const next = "91.92.93";
  const released = all.map((item) => (item.id === id ? { ...item, release: next } : item));
  const { code } = await new Compiler().compile(itemOf(id, released), released);
  expect(code).toContain(next);
  expect(code).not.toContain(itemOf(id).release);
});

test("two entries with one id are refused, unless they are for different kinds of page", () => {
  const [first] = all.filter(({ kind }) => kind === "module");
  // It gets a file of its own and no further ids, so that the clash reported is the one over the
  // id.
  const second = { ...first!, entry: join(root, "elsewhere.ts"), file: "elsewhere.js", alsoFiles: {} };
  // `markDoubles` writes `error` into the items it is given, so the first call below gets copies;
  // otherwise `first` would carry its error into the second.
  const errorsOf = (items: PublishedItem[]) => {
    markDoubles(items);
    return items.map(({ error }) => error);
  };
  const error = `The module ${first!.id} is published twice: ${relative(root, first!.entry)} and elsewhere.ts.`;
  expect(errorsOf([{ ...first! }, { ...second }])).toEqual([error, error]);
  // The kind of page is part of the name compared: "The module x for older-pipeline pages" differs
  // from "The module x".
  expect(errorsOf([first!, { ...second, page: "older-pipeline" }])).toEqual([undefined, undefined]);
});

// `toThrow` looks for a part of the message, so its beginning is enough. A missing release is
// tested as the text "undefined" and fails the pattern just as "latest" does; a missing budget
// fails because `undefined > 0` is false.
test.each([
  ["export const table = {};", "It has to export `published`."],
  [
    'export const published = { scripts: [{ id: "shop", entry: "a.ts", budget: 1 }] };',
    "shop needs a release",
  ],
  [
    'export const published = { modules: [{ id: "a/b", release: "latest", entry: "a.ts", budget: 1 }] };',
    "a/b needs a release",
  ],
  [
    'export const published = { scripts: [{ id: "shop", release: "1.0.0", entry: "a.ts" }] };',
    "shop needs a budget",
  ],
  [
    'export const published = { scripts: [{ id: "shop", release: "1.0.0", budget: 1 }] };',
    "shop needs an id and an entry file",
  ],
  ['import "./gone.ts";', "Build failed"],
])("the table `%s` is refused by name", async (source, message) => {
  const folder = await mkdtemp(join(tmpdir(), "table-"));
  const table = join(folder, "published.ts");
  await writeFile(table, source);
  await expect(readTable(table)).rejects.toThrow(`${relative(root, table)}: ${message}`);
  await rm(folder, { recursive: true });
});

test("a module's style sheet ships where there is one, whatever the module is called", async () => {
  const folder = await mkdtemp(join(tmpdir(), "floors-"));
  // An empty file will do, because `withStyles` only asks whether it exists.
  await writeFile(join(folder, "goods-carousel.css"), "");
  // Both modules have a `stylesBudget`, but only `goods-carousel.tsx` has a sheet beside it, so
  // `plain-offers` yields the module alone.
  const sheets = ["goods-carousel", "plain-offers"].flatMap((id) =>
    withStyles(folder)({ id, release: "1.0.0", entry: `${id}.tsx`, budget: 1, stylesBudget: 1 }),
  );
  expect(sheets.map(({ id }) => id)).toEqual(["goods-carousel", "goods-carousel.css", "plain-offers"]);
  await rm(folder, { recursive: true });
});

// The dot between `agreement` and `shell` in the pattern matches either path separator.
test.each([
  ["a style sheet", "broken.css", "a { color: red }}", /broken\.css:1/],
  ["a module", "broken.ts", "const = 1;", /broken\.ts:1/],
  ["an import", "broken.ts", 'import "release:nothing";', /broken\.ts: release:nothing names nothing/],
  [
    "an import of a style sheet",
    "broken.ts",
    `import ${JSON.stringify(join(root, "pages/agreement/shell.css"))};`,
    /agreement.shell\.css: .*"\?inline"/,
  ],
  ["a package's name", "broken.ts", 'import "preacct";', /Could not resolve 'preacct' in .*broken\.ts/],
])("an error in %s names its file", async (_, name, source, message) => {
  const folder = await mkdtemp(join(tmpdir(), "broken-"));
  const entry = join(folder, name);
  await writeFile(entry, source);
  const item = { ...itemOf("@orvq/pmod-notice/index"), entry };
  await expect(new Compiler().compile(item, [])).rejects.toThrow(message);
  await rm(folder, { recursive: true });
});

test("modules that require each other are refused", () => {
  // The first letter is the module, the rest what it requires: a needs b, b and c need each other,
  // d needs a. The message should show only the loop, not a or d, which merely lead to it.
  const modules = ["a b", "b c", "c b", "d a"].map((ids) => {
    const [id = "", ...dependencies] = ids.split(" ");
    return { id, dependencies };
  });
  expect(() => refuseCycles(modules)).toThrow("b requires c requires b: none of them can come first.");
  // Without c the loop is gone. b still requires it, so this also shows that a dependency absent
  // from the list is no error.
  refuseCycles(modules.filter(({ id }) => id !== "c"));
});

test("scripts that name each other's built file are refused", async () => {
  const folder = await mkdtemp(join(tmpdir(), "cycle-"));
  const scripts = [
    ["a", "b"],
    ["b", "a"],
  ].map(([id = "", other]) => ({ ...itemOf("gatx"), id, entry: join(folder, `${id}.ts`), file: id, other }));
  // Each script asks for the built file of the other, so neither can be finished first.
  for (const { entry, other } of scripts) {
    await writeFile(entry, `import { file } from "built:${other}"; console.log(file);`);
  }
  await expect(new Compiler().compile(scripts[0]!, scripts)).rejects.toThrow("a loads b loads a");
  await rm(folder, { recursive: true });
});
