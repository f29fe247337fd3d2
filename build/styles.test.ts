/*
 * Compiles one real style sheet repeatedly and looks up two of its rules in the source map.
 */
import { SourceMap } from "node:module";
import { join } from "node:path";
import { expect, test } from "vitest";
import { root } from "./paths.ts";
import { compileStyles } from "./styles.ts";

test("a style sheet's map is the same in every build, and leads to the sheet that a rule stands in", () => {
  // A single build could come out right by chance.
  const builds = Array.from({ length: 10 }, () =>
    compileStyles(join(root, "src/content/widget-kit/styles/kit.css")),
  );
  const [{ code, map }] = builds as [(typeof builds)[0]];
  expect(new Set(builds.map((build) => build.map)).size).toBe(1);
  const rules = [".timepicker", ".korb-modal"].map((rule) =>
    new SourceMap(JSON.parse(map)).findEntry(0, code.indexOf(rule)),
  );
  expect(rules).toMatchObject([{ originalSource: /time-picker/ }, { originalSource: /dialogs/ }]);
});
