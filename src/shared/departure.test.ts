import { afterEach, expect, test, vi } from "vitest";
import { watchDeparture } from "./departure";

afterEach(() => {
  document.body.innerHTML = "";
});

test.each([
  ['<a href="https://www.vendaro.com/next"><b>x</b></a>', true],
  ['<a href="https://www.vendaro.com/next" target="_blank"><b>x</b></a>', false],
  ['<a href="#here"><b>x</b></a>', false],
  ['<a href="tel:123"><b>x</b></a>', false],
  ['<svg><a href="https://www.vendaro.com/next"><text class="b">x</text></a></svg>', false],
  ["<b>x</b>", false],
])("a click in %s leaves the page: %s", (markup, isLeaving) => {
  const onError = vi.fn();
  window.addEventListener("error", onError, { once: true });
  const departure = watchDeparture();
  // The test itself stays.
  window.addEventListener("click", (event) => event.preventDefault(), { once: true });
  document.body.innerHTML = markup;
  document.querySelector("b,.b")!.dispatchEvent(new MouseEvent("click", { bubbles: true, cancelable: true }));
  expect(departure.isUnderWay()).toBe(isLeaving);
  expect(onError).not.toHaveBeenCalled();
});
