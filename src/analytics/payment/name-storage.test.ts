import { afterEach, expect, test } from "vitest";
import { pageNameStorage } from "./name-storage";

const ownName = window.name;
afterEach(() => {
  window.name = ownName;
  delete window.nameStorage;
});

test("entries join the window's own name, and leave it as it was", () => {
  window.name = "pay: 1?";
  const store = pageNameStorage();
  store.setItem("a&b", "x=y,商");
  store.setItem("count", 0);
  store.setItem("", "no key");
  store.setItem("no value", undefined);
  expect(window.name).toBe("nameStorage:pay%3A%201%3F?a%26b=x%3Dy%2C%E5%95%86&count=0");
  expect(pageNameStorage()).toBe(store);

  delete window.nameStorage;
  const nextPage = pageNameStorage();
  expect(nextPage.valueOf()).toEqual({ "a&b": "x=y,商", count: "0" });
  nextPage.removeItem("count");
  expect(nextPage.getItem("count")).toBeNull();
  nextPage.clear();
  expect([window.name, nextPage.toString()]).toEqual(["pay: 1?", "nameStorage:pay: 1?"]);
});

test.each([
  ["nameStorage:", {}],
  ["nameStorage:%?a=%E0&&__proto__=x&b", { a: "%E0", b: "" }],
  ['{"ref":"x"}', {}],
])("a name that another site has set: %s", (name, entries) => {
  window.name = name;
  expect(pageNameStorage().valueOf()).toEqual(entries);
  expect(pageNameStorage().getItem("constructor")).toBeNull();
});
