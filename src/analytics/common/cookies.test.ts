import { afterEach, beforeEach, expect, test } from "vitest";
import { getCookie, getHng, setCookie } from "./cookies";

/** Cookies as a browser stores them: apart by domain, older ones first, none for a whole public suffix. */
let jar: Map<string, string>;
let writes: string[];

beforeEach(() => {
  jar = new Map();
  writes = [];
  // An own property hides the accessor that `document` inherits. It must be configurable, so that
  // a test can redefine it and the cleanup can delete it.
  Object.defineProperty(document, "cookie", {
    configurable: true,
    get: () => Array.from(jar.values()).join("; "),
    set(text: string) {
      writes.push(text);
      const [pair] = text.split(";");
      const domain = /domain=([^;]+)/.exec(text)?.[1] ?? "";
      // Without an expiry the year 2999 stands in, so a session cookie is kept.
      const isOver = new Date(/expires=([^;]+)/.exec(text)?.[1] ?? "2999").getTime() <= Date.now();
      if (domain === "co.uk") return;
      // The same name under two domains makes two entries, and both show up in a read.
      const key = `${pair!.split("=")[0]} ${domain}`;
      if (isOver) jar.delete(key);
      else jar.set(key, pair!);
    },
  });
});

afterEach(() => {
  Reflect.deleteProperty(document, "cookie");
});

test.each([
  ["a=1; cna=x=y; b=", "cna", "x=y"],
  ["a=1; cna=x=y; b=", "b", ""],
  ["xcna=1", "cna", ""],
  ["cna=; cna=2", "cna", "2"],
  ["a.b=1; axb=2", "a.b", "1"],
])("of %s, %s is %s", (cookies, name, value) => {
  // One entry holds the whole string, since reading only joins the entries.
  jar.set("", cookies);
  expect(getCookie(name)).toBe(value);
});

test("a cookie is set for the widest domain that the browser allows", () => {
  setCookie("k", "new", {}, "www.shop.vendaro.com");
  expect([...jar.keys()]).toEqual(["k vendaro.com"]);
});

test("a refused write isn't taken for done because an older cookie reads back", () => {
  // A write for `co.uk` is dropped while `k=old` still reads back, so finding some `k` doesn't
  // prove success; the value has to match.
  jar.set("k shop.co.uk", "k=old");
  setCookie("k", "new", {}, "www.shop.co.uk");
  expect(getCookie("k")).toBe("new");
});

test("erasing goes through all domains", () => {
  // The empty domain stands for a cookie set without a domain attribute.
  for (const domain of ["", "shop.co.uk", "www.shop.co.uk"]) jar.set(`k ${domain}`, "k=old");
  setCookie("k", "", { expires: -1 }, "www.shop.co.uk");
  expect(jar.size).toBe(0);
});

test("a cookie lasts as long as its options say", () => {
  const day = 24 * 60 * 60 * 1000;
  setCookie("k", "1", { expires: "session" }, "vendaro.com");
  setCookie("k", "2", { expires: 7, domain: "vendaro.com", path: "/shop" });
  expect(writes[0]).not.toContain("expires");
  expect(writes[1]).toContain("path=/shop");
  const expiry = new Date(/expires=([^;]+)/.exec(writes[1]!)![1]!).getTime();
  // The tolerance of a day leaves room for rounding of the expiry.
  expect(Math.abs(expiry - Date.now() - 7 * day)).toBeLessThan(day);
});

test("cookies that can't be read or written are no reason to fail", () => {
  Object.defineProperty(document, "cookie", {
    configurable: true,
    get() {
      throw new DOMException("refused", "SecurityError");
    },
    set() {
      throw new DOMException("refused", "SecurityError");
    },
  });
  // Needs no assertion: an error thrown here would fail the test.
  setCookie("k", "1");
  expect(getCookie("k")).toBe("");
  expect(getHng()).toBe("");
});
