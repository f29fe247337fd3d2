/*
 * Checks which drawings the indicator renders and how wide, and that showing a toast replaces the
 * one before.
 */
import { expect, test } from "vitest";
import { h, render } from "../../../platform/components";
import Loading, { type LoadingProps } from ".";

// Numbers are design units of a 750-wide page: 48 / 750 is 6.4vw, and the filled mark's default of
// 100 gives 13.3333vw once the browser has rounded it. Other CSS lengths pass through.
test.each<[LoadingProps, string[], number | string]>([
  [{ size: 48 }, ["lmg-loading-wrapper"], "6.4vw"],
  [{ size: "3em" }, ["lmg-loading-wrapper"], "3em"],
  [{ type: "filled" }, ["lmg-cat-header", "lmg-cat-shadow"], "13.3333vw"],
])("the indicator with %j", (props, ids, width) => {
  const container = document.createElement("div");
  render(<Loading {...props} />, container);
  const drawings = Array.from(container.querySelectorAll<SVGElement>("#loading-full > svg"));
  expect(drawings.map(({ id, style }) => [id, style.width])).toEqual(ids.map((id) => [id, width]));
});

test("there is at most one toast", () => {
  const toasts = () => document.querySelectorAll<HTMLElement>("#loading-toast-wrapper > #loading-toast");
  // Hiding without a toast does nothing.
  Loading.hide();
  Loading.show();
  Loading.show({ shadow: true });
  // One entry, with the second call's shadow, shows that the first toast is gone.
  expect(Array.from(toasts(), ({ style }) => style.boxShadow)).toEqual([expect.stringContaining("0.8rem")]);
  Loading.hide();
  expect(document.getElementById("loading-toast-wrapper")).toBeNull();
});
