/*
 * Checks that the error notice takes the page's place only while missing code or data leaves it
 * blank, and that late floors replace it. The cases of hanging code go through openPage, which
 * runs the engine with chosen files held back, moves fake time on by 20 seconds and returns the
 * function that lets those files arrive. The guard and the small render step work on the same root
 * element, so its text tells which of them prevailed.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createTestLoader } from "../../loader/core/loader-for-tests";
import type { AbilityContext } from "../engine/ability-context";
import { abilityContext } from "../engine/ability-context-for-tests";
import { createEngine } from "../engine/engine";
import firstScreenStep from "../entries/marketplace/data-step";
import splitRows from "../entries/marketplace/row-step";
import loadModuleClasses from "../module-loader/module-loader-step";
import { emptyPageData } from "../page-data/screens/store-merge";
import { pushTubeError } from "../shared/tube-error";
import { guardAgainstBlankPage } from "./blank-page-guard";

beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div id="root"></div>';
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const notice = "服务竟然出错了";
const shown = () => document.getElementById("root")?.textContent;

/** Writes the names of the modules that have rows. */
function render(this: AbilityContext) {
  // Has to come before the root is read: the guard takes its notice out here, so firstChild below
  // can't be the notice and the names go into the page's own node.
  this.hook("beforeModuleRender");
  const rows = this.store.get("moduleRows")?.bodyModList ?? [];
  const root = document.getElementById("root")!;
  if (!root.firstChild) root.append("");
  root.firstChild!.textContent = rows.map(({ moduleInfo }) => moduleInfo.fullName).join();
  this.hook("afterModuleRender");
}

/** Starts a page of three modules with the real loader, while the files that match `pattern` hang. */
async function openPage(pattern: RegExp) {
  const { loader, files, hanging } = createTestLoader();
  hanging.pattern = pattern;
  const publish = (id: string, value: unknown) => {
    files[id] = () => loader.add(id, () => ({ default: value }));
  };
  const step = (name: string, ability: unknown) => {
    publish(`${name}/tube`, ability);
    return { package: name, entry: "tube" };
  };
  const names = ["floor-1", "floor-2", "floor-3"];
  for (const name of names) publish(`${name}/index`, {});
  publish("@orvq/pcom-gatx/index", {});
  // The full name equals the package published above, since a module counts as lacking code while
  // moduleDefineMap has nothing under its fullName.
  vi.stubGlobal("static_data", { modules: names.map((name) => ({ uuid: name, fullName: name })) });
  const { context, start } = createEngine(
    {
      plugins: [step("plugin", () => {})],
      tubes: [
        [step("data", firstScreenStep)],
        step("tracking", () => {}),
        step("classes", loadModuleClasses),
        step("rows", splitRows),
        step("render", render),
      ],
    },
    loader,
    // A deferred script that hangs keeps the page from ever being ready.
    { pageReady: new Promise(() => {}), onPassEnd: ({ isCodeOverdue }) => check(isCodeOverdue) },
  );
  // Needs the context, yet has to exist before start, because the callback above reads it when a
  // pass ends.
  const check = guardAgainstBlankPage(context);
  start();
  // So far the line may only be slow.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(shown()).not.toContain(notice);
  await vi.advanceTimersByTimeAsync(10_000);
  return async function release() {
    // Cleared first, so that files requested only after the release don't hang too.
    hanging.pattern = undefined;
    for (const respond of hanging.release) respond();
    await vi.advanceTimersByTimeAsync(1000);
  };
}

// One floor missing of three leaves a usable page; three of three is what lacksAllCode reports.
// Without classes, rows or a render no floor can show either, whereas plugin and tracking hold up
// nothing visible.
test.each([
  [/plugin/, "floor-1,floor-2,floor-3"],
  [/tracking/, "floor-1,floor-2,floor-3"],
  [/floor-2/, "floor-1,floor-3"],
  [/floor-/, notice],
  [/classes/, notice],
  [/rows/, notice],
  [/render/, notice],
])("while %s hangs the page shows %s, and all floors once it has arrived", async (pattern, expected) => {
  const release = await openPage(pattern);
  expect(shown()).toContain(expected);
  await release();
  // An exact match, unlike the one above, so a notice left beside the floors would fail.
  expect(shown()).toBe("floor-1,floor-2,floor-3");
});

test("a tab's lost data says nothing of the page's own, whose code may still be on its way", async () => {
  const context = abilityContext();
  guardAgainstBlankPage(context, true);
  const fail = async () => {
    pushTubeError({ code: "tubes_data-ability_fetchScreenDataError", message: "" });
    await vi.advanceTimersByTimeAsync(3000);
  };
  // Nothing has rendered and the root is blank, so the one module in the list is all that keeps
  // the notice away.
  context.store.set("pageData", { ...emptyPageData(), modules: [{ fullName: "late" }] });
  await fail();
  expect(shown()).toBe("");
  context.store.set("pageData", emptyPageData());
  await fail();
  expect(shown()).toContain(notice);
});

test("the notice stands alone: a page's empty blocks can be as high as the screen", async () => {
  document.body.innerHTML = '<div id="root"><div style="height: 900px"></div></div>';
  const block = document.querySelector<HTMLElement>("#root > div")!;
  const release = await openPage(/floor-/);
  // Height 0 comes from the guard's display: none, which the next beforeModuleRender lifts again.
  expect([shown(), block.offsetHeight]).toEqual([expect.stringContaining(notice), 0]);
  await release();
  expect(block.offsetHeight).toBe(900);
});
