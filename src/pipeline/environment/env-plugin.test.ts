/*
 * Fires the plugin's hooks on a test context and reads the hydrate flag from the store: set when
 * the first screen's data has markup, cleared after the first render.
 */
import { expect, test } from "vitest";
import { abilityContext } from "../engine/ability-context-for-tests";
import envPlugin from "./env-plugin";

test("only the first render hydrates markup that came with the page's data", () => {
  const context = abilityContext();
  envPlugin.call(context);
  // The plugin looks only for the `html` key, whatever its value.
  context.store.set("pageData.resultValue", { html: "" });
  context.hook("pageDataAfterFirstScreen", { isPrefetch: false, hasFailApp: false });
  expect(context.store.get("env.isHydrate")).toBe(true);
  context.hook("afterModuleRender");
  expect(context.store.get("env.isHydrate")).toBe(false);
});
