import { expect, test } from "vitest";
import { bodyJson } from "./request-contents";

test("a picture that is sent as bytes is not written out as numbers", () => {
  expect(bodyJson(new Uint8Array(1e7))).toBeUndefined();
  expect(bodyJson({ a: 1 })).toBe('{"a":1}');
});
