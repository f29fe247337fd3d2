/*
 * Checks how another app is opened on each kind of device and what result the caller gets.
 */
import { expect, test, vi } from "vitest";
import { android, iPhone, openLayer, visited } from "../../layer-for-tests";

test.each([
  [android, { url: "foo://a/b?c=1", pkg: "pkg1" }, "intent://a/b?c=1#Intent;scheme=foo;package=pkg1;end"],
  [android, "foo://a", "intent://a#Intent;scheme=foo;end"],
  [iPhone, "foo://a", "foo://a"],
])("another app opens from %s", async (userAgent, target, url) => {
  openLayer(userAgent).app.open(target);
  expect(visited).toEqual([url]);
});

test("elsewhere another app opens through one hidden frame", () => {
  const orvq = openLayer("Mozilla/5.0");
  orvq.app.open("about:blank#1");
  // The second call only changes the frame's `src`, so one frame is left.
  orvq.app.open("about:blank#2");
  const frames = [...document.querySelectorAll("iframe")];
  // The rest of the id is a timestamp, so only the first 15 characters are compared.
  expect(frames.map(({ src, id }) => [src, id.slice(0, 15)])).toEqual([["about:blank#2", "callapp_iframe_"]]);
});

test.each([
  ["the page stays", 0, 3],
  ["the page is hidden for a while", 400, 0],
])("opening another app, %s", (_, pause, errorCode) => {
  vi.useFakeTimers();
  const onResult = vi.fn();
  openLayer("Mozilla/5.0").app.open("about:blank", onResult);
  vi.advanceTimersByTime(1000);
  // Moves the clock without running timers, so the next check sees a gap above the default 300 ms.
  vi.setSystemTime(Date.now() + pause);
  // Passes the 3000 ms limit, and the single expected call shows that the result comes once.
  vi.advanceTimersByTime(5000);
  expect(onResult.mock.calls).toEqual([[{ errorCode }]]);
});
