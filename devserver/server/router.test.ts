/*
 * Checks the router through its public methods alone: routerOf turns short strings into routes and
 * match returns what fits a URL. The first test fixes the ranking, the second the captured
 * parameters and methods, the third which routes add refuses. Handlers return nothing, since none
 * is ever called.
 */
import { expect, test } from "vitest";
import { Router } from "./router.ts";
import type { Route } from "./service.ts";

/** Routes are written as "host/path" or "host/path METHOD". */
function routerOf(routes: string[]) {
  const router = new Router();
  for (const route of routes) {
    // "a.com/x POST" splits into host "a.com", path "/x" and method "POST"; the path starts at the
    // first slash and ends at the space.
    const [, host = "", path = "", method] = /^([^/]*)(\S*) ?(.+)?$/.exec(route) ?? [];
    // Without a method in the string, find gives undefined, which makes the route fit every
    // method.
    const methods: Route["method"][] = ["GET", "POST"];
    router.add(
      { host, path, method: methods.find((name) => name === method), handle: () => undefined },
      route,
    );
  }
  return router;
}

const match = (router: Router, url: string, method = "GET") =>
  router.match({ url: new URL(`http://${url}`), method });

test("the most specific route comes first, in whatever order they were added", () => {
  const ranked = [
    "m.a.com/x/y",
    "m.a.*/x/y",
    "*.com/x/y",
    "*/x/y",
    "*/x/:id",
    "*/x/*",
    "m.a.com/:kind/y",
    "m.a.com/*",
  ];
  // Each of these misses by one thing: another host, a segment too few, or one too many, since a
  // trailing slash adds an empty segment.
  const unrelated = ["n.a.com/x/y", "m.a.com/x", "m.a.com/x/y/", "m.a.com/x/y/*", "m.b.*/x/y", "*.net/x/y"];
  for (const routes of [ranked, [...ranked].reverse()]) {
    const found = match(routerOf([...unrelated, ...routes]), "m.a.com/x/y?z");
    expect(found.map(({ route }) => route.host + route.path)).toEqual(ranked);
  }
});

test.each([
  ["a.com/:id/*", "GET", "a.com/%E5%95%86/b/c", [{ id: "商", "*": "b/c" }]],
  ["a.com/*", "GET", "a.com/", [{ "*": "" }]],
  ["a.com/:id", "GET", "a.com/", []],
  ["a.com/ GET", "HEAD", "a.com/", [{}]],
  ["a.com/ GET", "POST", "a.com/", []],
])("%s and %s %s", (route, method, url, expected) => {
  expect(match(routerOf([route]), url, method).map(({ params }) => params)).toEqual(expected);
});

// "pay.*" and "*.com" have two labels each, so both rank 1/2 and neither could go first.
test.each([
  ["a.com/x", "a.com/x", /clash/],
  ["a.com/x/:id", "a.com/x/:name", /clash/],
  ["a.com/x", "a.com/x POST", /clash/],
  ["pay.*/x", "*.com/x", /clash/],
  ["a.com/x", "a.com/x*", /no valid/],
  ["a.com/x", "a.*.com/x", /no valid/],
])("%s beside %s is refused", (first, second, message) => {
  expect(() => routerOf([first, second])).toThrow(message);
});
