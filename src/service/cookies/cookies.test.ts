/*
 * Tests the cookie modules for older pages and for components as they work in a browser. The first
 * reads at once and decodes; the second reads through a promise and leaves values as stored.
 * Writes are checked on the setter of `document.cookie`, since reading it back would not show the
 * attributes.
 */
import { expect, test, vi } from "vitest";
import { get, set } from "./component-cookie";
import { get as getNow } from "./page-cookie";

test("older modules get a value at once, decoded and without quotes", () => {
  for (const cookie of ["a=%E5%95%86", 'b="x%20y"', "c=%C4%E3", "d="]) document.cookie = cookie;
  // "%C4%E3" is not valid UTF-8, so it can't be decoded and comes back as stored.
  expect(["a", "b", "c", "d", "e"].map(getNow)).toEqual(["商", "x y", "%C4%E3", "", undefined]);
});

test("components get values as stored, one or all", async () => {
  vi.spyOn(document, "cookie", "get").mockReturnValue("a=%E5; b=x=y; c; a=2");
  await expect(get()).resolves.toEqual({ a: "2", b: "x=y" });
  await expect(get("b")).resolves.toBe("x=y");
  await expect(get("c")).resolves.toBeUndefined();
});

test.each([
  [{ name: "a", value: "1" }, "a=1; "],
  [{ name: "a", value: "1", maxAge: 0, secure: false }, "a=1; "],
  [
    { name: "a", value: "x y", secure: true, expires: "later", maxAge: 9, domain: "d", path: "/" },
    "a=x y; path=/; domain=d; max-age=9; expires=later; secure",
  ],
])("%j is written as %j", (cookie, written) => {
  const write = vi.spyOn(document, "cookie", "set").mockImplementation(() => {});
  set(cookie);
  set({ value: "without a name" });
  // The attributes come in the order that `set` gives them, not that of the cookie object. The
  // nameless cookie must not reach the setter at all.
  expect(write).toHaveBeenCalledExactlyOnceWith(written);
  write.mockRestore();
});

test("a browser that refuses cookies with an error has none", async () => {
  const refuse = () => {
    throw new DOMException("The document is sandboxed.", "SecurityError");
  };
  vi.spyOn(document, "cookie", "get").mockImplementation(refuse);
  vi.spyOn(document, "cookie", "set").mockImplementation(refuse);
  set({ name: "a", value: "1" });
  // Neither direction lets the error out: the write is dropped, and the read finds no cookies.
  await expect(get()).resolves.toEqual({});
  vi.restoreAllMocks();
});
