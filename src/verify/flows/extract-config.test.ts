/*
 * Checks that extractConfig finds where the object ends, whatever its texts contain, and throws
 * without one.
 */
import { expect, test } from "vitest";
import { extractConfig } from "./extract-config";

test("blanks, semicolons, braces and quotes in texts survive", () => {
  const config = { action: "wait", languageConfig: { "wait-h5-tips": 'a; b } "c" { \\' } };
  // The first mention assigns nothing and must be passed over, as must the code after the object.
  const page = `if (window._config_) {}\nwindow._config_ =\n ${JSON.stringify(config, null, 2)}; other = {};`;
  expect(extractConfig(page)).toEqual(config);
});

// In turn: no assignment, a brace left open, and an object that is no JSON.
test.each(["window._config_", 'window._config_ = {"a": {}', "window._config_ = {a: 1};"])(
  "%s throws",
  (page) => {
    expect(() => extractConfig(page)).toThrow();
  },
);
