import { afterEach, expect, test, vi } from "vitest";
import { abilityContext } from "../engine/ability-context-for-tests";
import moduleLoaderStep from "./module-loader-step";

afterEach(() => vi.unstubAllGlobals());

test("tells the page's loader where the modules lie, then fetches their classes", async () => {
  const seed = { packages: {} };
  const config = vi.fn();
  vi.stubGlobal("require", { config });
  vi.stubGlobal("g_config", undefined);
  const context = abilityContext({ modules: { "@orvq/pmod-a": "class" } });
  const moments: string[] = [];
  context.hook("beforeModuleLoader", () => moments.push(`before: ${config.mock.calls.length}`));
  context.hook("afterModuleLoader", () =>
    moments.push(`after: ${context.store.get("moduleDefineMap")?.["@orvq/pmod-a"]}`),
  );

  context.store.set("pageData.seed", seed);
  context.store.set("pageData.modules", [{ fullName: "@orvq/pmod-a" }, { fullName: "@orvq/pmod-b" }]);
  await moduleLoaderStep.call(context);
  expect(config).toHaveBeenCalledExactlyOnceWith(seed);
  expect(window.g_config?.seed).toBe(seed);
  expect(context.store.get("moduleDefineMap")).toEqual({ "@orvq/pmod-a": "class" });
  expect(moments).toEqual(["before: 0", "after: class"]);

  context.store.set("pageData.seed", undefined);
  context.store.set("pageData.modules", []);
  await moduleLoaderStep.call(context);
  expect(config).toHaveBeenCalledTimes(1);
  expect(context.store.get("moduleDefineMap")).toEqual({});
});

test("after a reset, the dropped pass stores nothing and fires no hook", async () => {
  const context = abilityContext({ modules: { "@orvq/pmod-a": "class" } });
  const afterModuleLoader = vi.fn();
  context.hook("afterModuleLoader", afterModuleLoader);
  context.store.set("pageData.modules", [{ fullName: "@orvq/pmod-a" }]);
  const step = moduleLoaderStep.call(context);
  context.reset();
  await step;
  expect(afterModuleLoader).not.toHaveBeenCalled();
  expect(context.store.get("moduleDefineMap")).toBeUndefined();
});
