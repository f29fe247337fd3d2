/*
 * Checks the browser's and the native engine's drivers against real DOM nodes or a mocked
 * `document`. Styles pass through the same normalising step in both, but only the browser's driver
 * goes on to convert lengths to `vw`. The tests compare the resulting CSS, markup or calls, and
 * for single styles also the number of warnings.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { h, render, View } from "../../platform/components";
import { nativeDriver } from "./native-driver";
import { driver as chosenDriver } from "./pipeline-driver";
import { webDriver as driver } from "./web-driver";

beforeEach(() => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
});

afterEach(() => {
  vi.restoreAllMocks();
});

// Each row holds a title, the style, the expected CSS and the number of warnings. Of 750 design
// units, 10 are 1.3333vw. A height of 0.88rem first becomes 88rpx, then 11.7333vw; `calc(1rem)`
// has no number before its unit, so no valid height is left.
test.each<[string, any, string, number]>([
  ["design units", { width: 10, color: "red" }, "width: 1.3333vw; color: red;", 0],
  ["an array", [{ color: "red" }, { width: 10 }], "color: red; width: 1.3333vw;", 2],
  ["a nested style", { color: "red", hover: { color: "blue" } }, "color: blue;", 1],
  ["a height in rem", { height: "0.88rem" }, "height: 11.7333vw;", 1],
  ["a height in rem without a number", { height: "calc(1rem)" }, "", 1],
  ["a line height in units", { lineHeight: 40 }, "line-height: 5.3333vw;", 1],
  ["a line height", { lineHeight: 1.2 }, "line-height: 1.2;", 0],
  ["a custom property", { "--gap": "75rpx" }, "--gap: 10vw;", 0],
  ["nothing", undefined, "", 0],
])("normalises %s", (_, style, css, warnings) => {
  // The style belongs to the caller, so normalising must not change it.
  const before = JSON.stringify(style);
  const node = document.createElement("div");
  driver.setStyle(node, style);
  expect(node.style.cssText).toBe(css);
  expect(console.warn).toHaveBeenCalledTimes(warnings);
  expect(JSON.stringify(style)).toBe(before);
});

test("in a browser, it normalises the styles of a tree that was created before the first render", () => {
  expect(chosenDriver).toBe(driver);
  const container = document.createElement("div");
  // `h` already converts the style, before `render` gets the driver: 75 is above the largest line
  // height factor, and so becomes 75rpx, then 10vw.
  render(h(View, { style: { lineHeight: 75 } }), container, { driver });
  expect(container.innerHTML).toBe('<div style="line-height: 10vw;"></div>');
});

test("creates elements as the components do", () => {
  const onTap = vi.fn();
  const node = driver.createElement("a", {
    className: "a",
    class: "b",
    style: { width: 75 },
    "spm-id": "1.2",
    href: "/x",
    onTap,
  });
  expect(node.outerHTML).toBe('<a class="a b" spm-id="1.2" href="/x" style="width: 10vw;"></a>');
  node.dispatchEvent(new Event("tap"));
  expect(onTap).toHaveBeenCalledOnce();
});

test("places nodes", () => {
  const [first, second, third] = ["1", "2", "3"].map(driver.createText) as [Text, Text, Text];
  const parent = document.createElement("div");
  driver.appendChild(second, parent);
  driver.insertBefore(first, second);
  driver.insertAfter(third, second);
  expect(parent.textContent).toBe("123");
  driver.replaceChild(driver.createText("x"), second);
  driver.removeChild(first);
  driver.updateText(third, "y");
  // From "123", replacing gives "1x3", removing "x3", and the new text "xy".
  expect(parent.textContent).toBe("xy");
  driver.removeChildren(parent);
  expect(parent.childNodes).toHaveLength(0);
});

test("hands the native engine normalised styles in its own units", () => {
  // `nativeDriver` takes the global `document`, so the spy stands in for the engine's.
  const create = vi.spyOn(document, "createElement").mockReturnValue({ setStyle: vi.fn() } as any);
  const node = nativeDriver.createElement("div", { class: "b", className: "a", style: [{ width: 10 }] });
  expect(create).toHaveBeenCalledWith("div", { style: { width: 10 }, attr: { className: "a b" } });
  nativeDriver.setStyle(node, { lineHeight: 40 });
  expect(node.setStyle).toHaveBeenCalledWith({ lineHeight: "40rpx" });
});
