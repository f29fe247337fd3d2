/*
 * Pins how trackedLink encodes a lone surrogate, on which encodeURIComponent alone would throw.
 */
import { expect, test } from "vitest";
import { trackedLink } from "./tracked-link";

test("a title that was cut in the middle of a character doesn't cost the module", () => {
  // The lone half comes out as U+FFFD, which is %EF%BF%BD in UTF-8.
  expect(trackedLink("slider", "https://a.com/", "冬\ud83c", 1)).toContain("id=%E5%86%AC%EF%BF%BD&");
});
