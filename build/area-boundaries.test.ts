/*
 * Scans the text of the files under `src` for relative imports and fails with a list of those that
 * reach into another area past what it offers. An area is the first folder below `src`. Importer
 * and target become absolute paths, and targets and published entries are compared as module
 * names.
 */
import { readdirSync, readFileSync } from "node:fs";
import { dirname, join, relative, sep } from "node:path";
import { expect, test } from "vitest";
import { root } from "./paths.ts";
import { readPublished } from "./published.ts";

// The linter sees which way imports point. Which files are an area's published entries, only the tables know.

const openToAll = ["shared", "platform"];
const src = join(root, "src");
const areaOf = (file: string) => relative(src, file).split(sep)[0]!;
/**
 * Both `a/index.ts` and `a` come out as `a`, so either way of writing an import meets the same
 * entry.
 */
const moduleName = (file: string) => file.replace(/(\.tsx?)?$/, "").replace(/[\\/]index$/, "");

test("an area uses another only through its published entries, its api.ts and, for shells, its shell.ts", async () => {
  const entries = new Set((await readPublished()).map(({ entry }) => moduleName(entry)));
  const sources = readdirSync(src, { recursive: true, encoding: "utf8" })
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|-for-tests\./.test(file))
    .map((file) => join(src, file));
  const intrusions = sources.flatMap((file) =>
    [...readFileSync(file, "utf8").matchAll(/(?:from|import) ?\(?"(\.[^"]+)"/g)].flatMap(([, path]) => {
      const target = moduleName(join(dirname(file), path!));
      const area = areaOf(target);
      // A target outside `src` has `..` as its area and is let through.
      const isOpen = ["..", areaOf(file), ...openToAll].includes(area);
      const isOffered =
        entries.has(target) || ["api", "shell"].some((name) => target === join(src, area, name));
      return isOpen || isOffered ? [] : `${relative(root, file)} imports ${path}`;
    }),
  );
  expect(intrusions).toEqual([]);
});
