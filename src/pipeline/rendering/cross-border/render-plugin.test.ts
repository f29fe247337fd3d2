/*
 * Runs the newer and older render plugins on a small page and checks what page settings do to the
 * SPM code, the theme and the automatic exposure commands. A table then checks the query patterns
 * directly on `mapSpmByQuery`.
 */
import { expect, test } from "vitest";
import { abilityContext } from "../../engine/ability-context-for-tests";
import renderPlugin from "../../entries/cross-border/render-plugin";
import olderPlugin from "../../entries/older/cross-border-render-plugin";
import { setQuery } from "../../shared/page-for-tests";
import { mapSpmByQuery } from "./spm-mapping";

/**
 * Returns the SPM code read back from the same `pageInfo` object that went into the store, so it
 * shows changes made in place. The hook comes after the plugin call, as the plugin has to be set
 * up first.
 */
function run(settings: string, more = {}, plugin = renderPlugin) {
  const context = abilityContext();
  const plugins = {
    "mosaiko-plugin-page-settings": { data: { settings } },
    "mosaiko-extension-lmg-theme-setting": { data: { backgroundColor: "blue" } },
  };
  const pageInfo = { spma: "a", spmb: "b", theme: { backgroundColor: "red" }, plugins, ...more };
  context.store.set("pageData.pageInfo", pageInfo);
  plugin.call(context, {});
  context.hook("pageDataAfterFirstScreen", { isPrefetch: false, hasFailApp: false });
  return `${pageInfo.spma}.${pageInfo.spmb}`;
}

test("settings replace the SPM code; in the newer build a rule for the URL goes over them", () => {
  setQuery("from=x");
  const settings = JSON.stringify({ pageSpm: { spmb: "x" }, pageSpmCubeMapper: { "c.d": ["from=x"] } });
  // The array is evaluated from left to right, so `__originalSpm` is read after the run. Here it
  // is "a.x": the settings have replaced "b", but the URL rule has not yet applied.
  expect([run(settings), window.__originalSpm]).toEqual(["c.d", "a.x"]);
  expect([run(settings, {}, olderPlugin), window.__originalSpm]).toEqual(["a.x", "a.b"]);
  expect(document.body.style.backgroundColor).toBe("blue");
});

test("settings that are no JSON leave the custom config in their place", () => {
  const customConfig = { enableModAutoExp: true };
  // Emptied first, so that the queue holds only this run's commands.
  window.tallyx_queue = [];
  expect(run("{", { customConfig })).toBe("a.b");
  expect(window.__pageSettings).toBe(customConfig);
  expect(window.tallyx_queue.map((command: any) => command.arguments[0])).toEqual([
    "statora-auto-exp",
    "statora-auto-exp-visible",
    "statora-auto-exp-duration",
  ]);
});

// A percent sign stands for further text on its side only: "app%" fits "application", but "%app"
// doesn't fit "apps".
test.each([
  ["from=app", "app", true],
  ["from=app", "apps", false],
  ["from=%app%", "myapp1", true],
  ["from=%Abc%", "myAbc", false],
  ["from=%1a%", "1ab", true],
  ["from=%A1%", "xA1", true],
  ["from=app%", "application", true],
  ["from=%app", "myapp", true],
  ["from=%app", "apps", false],
  ["from=app&other=.*", "app", false],
])("the pattern %s on the value %s: %s", (pattern, value, matches) => {
  // A key without a dot gives only `spmb`, unlike "c.d" above, which replaces both parts.
  expect(mapSpmByQuery({ e: [pattern] }, `?from=${value}`)).toEqual(matches ? { spmb: "e" } : undefined);
});
