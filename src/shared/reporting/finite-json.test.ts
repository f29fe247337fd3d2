/*
 * Checks that long but finite values are written in full, while endless and circular ones are
 * given up.
 */
import { expect, test } from "vitest";
import { finiteJson, jsonOf } from "./finite-json";

const circular: Record<string, unknown> = {};
circular.self = circular;
/**
 * Each call makes a new object, so no cycle is ever found.
 */
const makeEndless = (): object => ({ toJSON: () => ({ next: makeEndless() }) });

test.each([
  ["a long list", Array.from({ length: 12_000 }, (_, index) => index)],
  ["long texts", { markup: "x".repeat(100_000), title: "T" }],
])("%s is written as it is, however often", (_, value) => {
  // Five lists of 12,001 values exceed 50,000, so a budget kept between calls would fail.
  for (let time = 0; time < 5; time++)
    expect([jsonOf(value), finiteJson(value)]).toEqual([JSON.stringify(value), JSON.stringify(value)]);
});

test("what has no end, or no JSON form, is left out; only the latter may throw", () => {
  expect([finiteJson(makeEndless()), jsonOf(makeEndless()), finiteJson(circular)]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  expect(() => jsonOf(circular)).toThrow(/circular/i);
});
