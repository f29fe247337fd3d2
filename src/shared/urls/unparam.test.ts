/*
 * Guards `unparam` against time that grows quadratically with repeats of one key.
 */
import { expect, test } from "vitest";
import { unparam } from "./unparam";

test("a key that repeats all through a long query doesn't hold up the page", () => {
  expect(unparam("&a=1".repeat(300_000)).a).toHaveLength(300_000);
});
