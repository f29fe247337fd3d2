/*
 * Runs `renderPage` on hand-made rows and reads the result from the text and elements under
 * `#root`. `open` fills the store and renders once; its `show` renders the same store again. The
 * row arrays given to `open` are the ones in the store, so a test changes them in place and then
 * calls `show`.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { h } from "../../platform/components";
import type { ModuleClass, ModuleRow } from "../../render/api";
import { abilityContext } from "../engine/ability-context-for-tests";
import { commonBlocks, createModuleRows, type ModuleRows } from "../row-splitting/module-rows";
import renderPage from "./render-step";

let root: HTMLElement;
beforeEach(() => {
  root = document.body.appendChild(document.createElement("div"));
  root.id = "root";
});
afterEach(() => root.remove());

/**
 * Prints what a row gets as props. Empty parts still leave their space: text "1" in module `a`
 * gives "1 a ", and "1 a end" for a last cell.
 */
const Text = ({ data, spm, isLastCell }: any) => <p>{[data.text, spm, isLastCell ? "end" : ""].join(" ")}</p>;
const row = (id: string, text: string, overrides: object = {}): ModuleRow => ({
  rowId: `${id}-${text}`,
  rowIndex: 0,
  splitResult: { rowData: { text } },
  moduleInfo: { uuid: `u${id}`, moduleId: id, fullName: "f", name: `n${id}` },
  moduleClass: Text as ModuleClass,
  ...overrides,
});

function open(moduleRows: Partial<ModuleRows>) {
  const context = abilityContext();
  // The given lists come last in the spread, so they replace the empty ones of the same name.
  context.store.set("moduleRows", { ...createModuleRows(commonBlocks), ...moduleRows });
  context.store.set("env", { device: "phone" });
  context.store.set("pageData.pageInfo", {});
  const show = () => renderPage.call(context);
  show();
  return { ...context, show };
}

test("each module is in one container, block after block", () => {
  open({
    footerModList: [row("f", "z")],
    bodyModList: [
      row("a", "1"),
      row("b", "1", { moduleInfo: { uuid: "b", fullName: "f", spm: "b/A" } }),
      row("a", "2", { isLastCell: true }),
    ],
    backgroundModList: [row("g", "0")],
  });
  const containers = Array.from(document.querySelectorAll("#recyclerview > .mui-mosaiko-module"));
  expect(containers.map((element) => [element.id, element.getAttribute("mod-name")])).toEqual([
    ["g", "ng"],
    ["a", "na"],
    ["b", null],
    ["f", "nf"],
  ]);
  // The two rows of `a` share one container although `b` stands between them. Without an `spm` of
  // its own, a module shows its id.
  expect(containers.map((element) => element.textContent)).toEqual(["0 g ", "1 a 2 a end", "1 b/A ", "z f "]);
});

test("a broken module costs the page that module only, and is reported", async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "error").mockReturnValue();
  const reports: object[] = [];
  const listen = (event: Event) => reports.push((event as CustomEvent).detail);
  window.addEventListener("pushTubeError", listen);
  function Broken(): never {
    throw new Error("no data");
  }
  const { show, store } = open({
    bodyModList: [
      row("a", "1"),
      row("b", "1", { moduleClass: Broken }),
      row("b", "2"),
      row("c", "1", { moduleClass: { no: "component" } }),
      row("d", "1", { moduleClass: undefined }),
      row("e", "1"),
    ],
  });
  // Outside the native engine the error is also thrown again from a timer, which makes this call
  // reject.
  await expect(vi.runAllTimersAsync()).rejects.toThrow("no data");
  vi.useRealTimers();
  window.removeEventListener("pushTubeError", listen);
  // Both rows of `b` are gone, since they share a container. `c` and `d` have no usable component
  // and show nothing, without a report.
  expect(root.textContent).toBe("1 a 1 e ");
  expect(reports).toEqual([{ code: "tubes_render-ability_errorBoundary", message: "no data" }]);

  store.get("moduleRows")!.bodyModList.push(row("g", "1"));
  show();
  expect(root.textContent).toBe("1 a 1 e 1 g ");
});

test("a later pass renders only those rows again whose data or place has changed", () => {
  const component = vi.fn(Text);
  const rows = ["1", "2", "3"].map((text) => row("a", text, { moduleClass: component }));
  const { show } = open({ bodyModList: rows });
  // Forgets the first pass, so that only renders of the second one are counted.
  component.mockClear();
  rows[1]!.splitResult = { rowData: { text: "new" } };
  rows[2]!.isLastCell = true;
  show();
  expect(component.mock.calls.map(([props]) => props.data.text)).toEqual(["new", "3"]);
  expect(root.textContent).toBe("1 a new a 3 a end");
  // Only the first row's `moduleInfo` changes, yet all three rows must then show its `spm`.
  rows[0]!.moduleInfo.spm = "a/B";
  show();
  expect(root.textContent, "in an experiment, as it turns out").toBe("1 a/B new a/B 3 a/B end");
});

test("modules keep their elements when a late one is inserted above them", () => {
  const rows = [row("z", "1")];
  const { show } = open({ bodyModList: rows });
  const element = document.getElementById("z");
  rows.unshift(row("late", "1"));
  show();
  expect(root.textContent).toBe("1 late 1 z ");
  // Identity, not equal markup: the very same element has to survive.
  expect(document.getElementById("z")).toBe(element);
});
