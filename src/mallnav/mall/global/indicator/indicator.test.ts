import { expect, test } from "vitest";
import Indicator from "./indicator";

test("one element moves between its container and the whole page", () => {
  const place = () => {
    const found = document.querySelector(".mui-indicator");
    return found && [found.parentElement?.tagName, found.className];
  };
  const indicator = new Indicator().hide();
  expect(place()).toBe(null);
  indicator.show("body");
  expect(place()).toEqual(["BODY", "mui-indicator"]);
  indicator.show();
  expect(place()).toEqual(["HTML", "mui-indicator mui-indicator-fixed"]);
  indicator.destroy();
  expect(place()).toBe(null);
  expect(Indicator.getInstance({ target: "body" })).toBe(Indicator.getInstance());
});
