/*
 * Puts a script element with a given address and `data-config` into the page, lets a new loader
 * look for it by name, and compares the settings that result.
 */
import { expect, test } from "vitest";
import { createTestLoader } from "../loader-for-tests";

// A file name matches in capitals and with "-debug" too, and in a combined address the base is the
// directory of the loader's own part. A literal with a call in it can't be read: the base stays
// the script's directory and one warning is logged. The long run of backslashes without a closing
// quote must fail quickly, not backtrack for ages.
test.each<[string, string | null, object]>([
  ["http://x.com/lib/1.2.3/own.js", null, { base: "http://x.com/lib/1.2.3/", comboMaxFileNum: 40 }],
  [
    "http://x.com/lib/OWN-debug.js?a",
    "{comboMaxFileNum: 12, tag: 'it\\'s \"1\"'}",
    { comboMaxFileNum: 12, tag: 'it\'s "1"' },
  ],
  [
    "http://x.com/mods??a/b.js,own/5.0.14/own.js,c.js",
    `{comboPrefix: '??', "comboSep": ",", base_: {"a:b": [true, -1.5]}}`,
    { base: "http://x.com/mods/own/5.0.14/", base_: { "a:b": [true, -1.5] } },
  ],
  ["http://x.com/own.js", "{base: '//y.com/z'}", { base: "//y.com/z/" }],
  ["http://x.com/own.js", "{tag: 'a,}', ids: [1, 2, ],\n}", { tag: "a,}", ids: [1, 2] }],
  ["http://x.com/own.js", "{base: alert(1)}", { base: "http://x.com/" }],
  ["http://x.com/own.js", `{base: alert('${"\\a".repeat(50)}`, { base: "http://x.com/" }],
  ["http://x.com/another.js", "{tag: 1}", { tag: undefined }],
])("the script %s with the configuration %s", (src, source, expected) => {
  const { loader, logged } = createTestLoader();
  const script = document.createElement("script");
  // Not run, only found.
  script.type = "text/plain";
  script.src = src;
  if (source) script.setAttribute("data-config", source);
  document.head.append(script);
  // The element must still be in the document here, as it is removed right after.
  loader.init({ name: "own" });
  script.remove();
  const settings = Object.fromEntries(Object.keys(expected).map((key) => [key, loader.config(key)]));
  expect(settings).toEqual(expected);
  expect(logged("warn")).toHaveLength(source?.includes("alert") ? 1 : 0);
});
