/*
 * Checks that decodeQuery copes with one name repeated 300,000 times.
 */
import { expect, test } from "vitest";
import { decodeQuery } from "./query-codec";

test("a name that repeats all through a long query doesn't hold up the page", () => {
  expect(decodeQuery(`/?${"&a=1".repeat(300_000)}`).a).toHaveLength(300_000);
});
