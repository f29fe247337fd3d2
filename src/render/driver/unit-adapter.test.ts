/*
 * Checks how styles become CSS under different settings of `__vyxa_adapter`, and how nested styles
 * are merged.
 */
import { afterEach, expect, test } from "vitest";
import type { Style } from "../../platform/components";
import { adaptUnits } from "./unit-adapter";

afterEach(() => {
  window.__vyxa_adapter = undefined;
});

// Each row holds the setting, the style and the CSS. With `px` and a ratio of 990, a height of 100
// gives 100 * 990 / 750 = 132px.
test.each<[Window["__vyxa_adapter"], Style, object]>([
  [
    undefined,
    { width: 750, lineHeight: 1.5, zIndex: 3 },
    { width: "7.5rem", lineHeight: "0.015rem", zIndex: 3 },
  ],
  [{ type: "px", ratio: 990 }, { height: 100 }, { height: "132px" }],
  [{ type: "rpx" }, { width: 375 }, { width: "50vw" }],
  [{ type: "em" }, { width: 375 }, { width: "" }],
  [
    undefined,
    { margin: "0rpx 75rpx", mask: "url(75rpx) 75rpx" },
    { margin: "0 10vw", mask: "url(75rpx) 10vw" },
  ],
  [
    undefined,
    [{ color: "red", top: "1px" }, false, { color: "blue", top: null }],
    { color: "blue", top: "1px" },
  ],
])("with %j, %j becomes %j", (adapter, style, css) => {
  window.__vyxa_adapter = adapter;
  expect(adaptUnits(style)).toEqual(css);
});
