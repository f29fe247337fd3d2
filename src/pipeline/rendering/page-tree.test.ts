/*
 * Puts a module that throws next to one that works through `renderPage`, with `callNative` stubbed
 * as a global. The failure has to come out as a tube error alone, and the working module has to
 * stay on the page.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import type { ModuleClass } from "../../render/api";
import { abilityContext } from "../engine/ability-context-for-tests";
import { commonBlocks, createModuleRows } from "../row-splitting/module-rows";
import { collectTubeErrors } from "../shared/page-for-tests";
import renderPage from "./render-step";

// `inNativeEngine` is worked out at import; hence a file of its own.
vi.hoisted(() => vi.stubGlobal("callNative", () => {}));

test("in the native engine, a broken module's error is reported and not thrown again", async () => {
  // Fake timers let the test run whatever the render has put off, a late throw included.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  document.body.innerHTML = '<main id="root"></main>';
  const errors = collectTubeErrors();
  function Broken(): never {
    throw new Error("no data");
  }
  // Separate uuids give each its own container, so the error of the first can't take the second
  // along.
  const bodyModList = [Broken, () => "sound"].map((moduleClass, index) => ({
    rowId: `row${index}`,
    rowIndex: 0,
    splitResult: { rowData: {} },
    moduleInfo: { uuid: `module${index}`, fullName: "f" },
    moduleClass: moduleClass as ModuleClass,
  }));
  const context = abilityContext();
  context.store.set("moduleRows", { ...createModuleRows(commonBlocks), bodyModList });
  renderPage.call(context);
  // Rejects if a timer throws.
  await vi.runAllTimersAsync();
  expect(document.body.textContent).toBe("sound");
  expect(errors).toEqual([{ code: "tubes_render-ability_errorBoundary", message: "no data" }]);
});
