import { afterEach, expect, test, vi } from "vitest";
import type { LoadOptions } from "../../../platform/modules/get-script";
import { showErrorPage } from "./error-page";

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each<[string, (options: LoadOptions) => void, string]>([
  ["is missing", ({ error }) => error?.call(document.body), "服务竟然出错了"],
  ["hangs", () => {}, "服务竟然出错了"],
  ["is nonsense", ({ success }) => success?.call(document.body), "服务竟然出错了"],
  [
    "draws its page",
    ({ success }) => {
      document.body.append("its own");
      success?.call(document.body);
    },
    "its own",
  ],
])("when the error-page script %s, the visitor is told", (_, load, expected) => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div id="root"></div>';
  vi.stubGlobal("rozadere", { Config: {}, getScript: (_url: string, options: LoadOptions) => load(options) });
  showErrorPage();
  vi.advanceTimersByTime(2000);
  expect(document.body.textContent?.trim().slice(0, expected.length)).toBe(expected);
});
