/*
 * Checks what is read from a user agent, and how openAndWatch tells from the page's visibility
 * whether an app took over.
 */
import { afterEach, expect, test, vi } from "vitest";
import { openAndWatch } from "./open-and-watch";
import { detectPlatform } from "./phone-platform";

const iphone = "Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15";

// Only the listed facts are compared. "17_5" becomes "17.5"; Opera Mini's iPad names no system,
// hence the empty version; CriOS lacks "Version/", so it isn't Safari.
test.each([
  [
    `${iphone} Version/17.5 Mobile/15E148 Safari/604.1`,
    { isSafari: true, isIPhone: true, systemVersion: "17.5" },
  ],
  [`${iphone} CriOS/126.0 Mobile/15E148 Safari/604.1`, { platform: "iOS", isSafari: false }],
  ["Opera/9.80 (iPad; Opera Mini/7.1)", { isIOS: true, isIPad: true, systemVersion: "" }],
  ["Mozilla/5.0 (Linux; Android 8.1.0; Pixel)", { platform: "Android", systemVersion: "8.1.0" }],
  ["Mozilla/5.0 (Windows NT 10.0)", { isPC: true, systemVersion: "0.0.0" }],
])("%s", (userAgent, facts) => {
  expect(detectPlatform(userAgent)).toMatchObject(facts);
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

// The exact outcome lists also prove that just one callback runs: after a failure the listener is
// gone, so a later change adds nothing.
test.each([
  ["out of sight in time", ["change", "timeout", "change"], ["success"]],
  ["in sight until the timeout", ["timeout", "change"], ["failure"]],
  ["hidden at the timeout, back later", ["hide", "timeout", "change"], ["success"]],
] as const)("a page that is %s", (_, steps, expected) => {
  vi.useFakeTimers();
  const outcomes: string[] = [];
  const actions = {
    change: () => document.dispatchEvent(new Event("visibilitychange")),
    timeout: () => vi.advanceTimersByTime(1000),
    // Sets the flag without the event, as when the event is still due at the timeout.
    hide: () => vi.spyOn(document, "hidden", "get").mockReturnValue(true),
  };
  openAndWatch("about:blank", {
    method: "iframe",
    timeoutMs: 1000,
    onSuccess: () => outcomes.push("success"),
    onFailure: () => outcomes.push("failure"),
  });
  for (const step of steps) actions[step]();
  expect(outcomes).toEqual(expected);
});
