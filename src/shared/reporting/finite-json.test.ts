import { expect, test } from "vitest";
import { finiteJson, jsonOf } from "./finite-json";

const circular: Record<string, unknown> = {};
circular.self = circular;
const makeEndless = (): object => ({ toJSON: () => ({ next: makeEndless() }) });

test.each([
  ["a long list", Array.from({ length: 12_000 }, (_, index) => index)],
  ["long texts", { markup: "x".repeat(100_000), title: "T" }],
])("%s is written as it is", (_, value) => {
  expect(jsonOf(value)).toBe(JSON.stringify(value));
  expect(finiteJson(value)).toBe(JSON.stringify(value));
});

test("what has no end, or no JSON form, is left out; only the latter may throw", () => {
  expect([finiteJson(makeEndless()), jsonOf(makeEndless()), finiteJson(circular)]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  expect(() => jsonOf(circular)).toThrow(/circular/i);
});
