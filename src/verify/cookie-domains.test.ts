/*
 * Compares the domain lists for hosts of one, two, four and six labels. Their order counts too,
 * since each list is compared as joined text.
 */
import { expect, test } from "vitest";
import { pageClearingDomains, probeClearingDomains, probeCookieDomains } from "./cookie-domains";

test.each([
  ["a", "a .a .a", "a", "a"],
  ["a.b", "a.b .a.b a.b", "a.b", "a.b"],
  ["a.b.c.d", ".a.b.c.d .c.d .b.c.d a.b.c.d", "c.d b.c.d", ".c.d .b.c.d"],
  ["a.b.c.d.e.f", ".a.b.c.d.e.f .e.f .d.e.f .c.d.e.f b.c.d.e.f", "e.f d.e.f c.d.e.f", ".e.f .d.e.f .c.d.e.f"],
])("cookie domains of %s", (host, ...expected) => {
  // The expected columns stand in the order of these three functions.
  const lists = [pageClearingDomains, probeCookieDomains, probeClearingDomains].map((domains) =>
    domains(host),
  );
  expect(lists.map((list) => list.join(" "))).toEqual(expected);
});
