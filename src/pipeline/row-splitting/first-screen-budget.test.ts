/*
 * Checks the first render's budget for several devices and screens.
 */
import { expect, test } from "vitest";
import type { Environment } from "../engine/store-values";
import { firstScreenBudget } from "./first-screen-budget";

const iPhone = { width: 375, height: 812 };

// A 375 x 812 screen is 750 / 375 * 812 = 1624 high, times 1.5 on iOS gives 2436. A zero-sized one
// falls back to 1500 * 1.2 = 1800.
test.each<[Environment, typeof iPhone | undefined, number]>([
  [{ isNode: true, isIOS: true, deviceLevel: "low_end" }, undefined, 1948.8],
  [{ isIOS: true, deviceLevel: "medium" }, iPhone, 2436],
  [{ deviceLevel: "medium" }, iPhone, 1948.8],
  [{ deviceLevel: "high_end" }, { width: 360, height: 780 }, 2439],
  [{ deviceLevel: "low_end" }, iPhone, 1334],
  [{}, { width: 0, height: 0 }, 1800],
])("the first screen of %o on %o takes %d", (device, screen, budget) => {
  expect(firstScreenBudget(device, screen)).toBeCloseTo(budget);
});
