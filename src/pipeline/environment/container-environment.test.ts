/*
 * Tests `fetchEnvInfo` against a stubbed container. Fake timers drive its retries and its timeout,
 * and `respond` plays the container by dispatching message events on the window.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { fetchEnvInfo } from "./container-environment";

const postMessage = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("tavrix", { postMessage: postMessage.mockReset() });
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const respond = (origin: string, data: unknown) =>
  window.dispatchEvent(new MessageEvent("message", { origin, data }));

test("takes the container's response and nobody else's", async () => {
  const environment = fetchEnvInfo();
  // This one has the right type but a foreign origin, the next the right origin but another type;
  // neither may settle the promise.
  respond("https://elsewhere.example", { type: "env-info", env: { from: "a stranger" } });
  respond(location.origin, { type: "other", env: { from: "another message" } });
  respond(location.origin, { type: "env-info", env: { manifestVersion: "3" } });
  expect(await environment).toEqual({ manifestVersion: "3" });
  // Half a second has room for twelve retries of 40 ms, so a single call proves that the response
  // stopped them.
  await vi.advanceTimersByTimeAsync(500);
  expect(postMessage.mock.calls).toEqual([[{ type: "fetch-env-info" }, "AppWorker"]]);
});

test("retries every 40 ms, and gives up after the timeout", async () => {
  const environment = fetchEnvInfo({ timeout: 100 });
  await vi.advanceTimersByTimeAsync(100);
  expect(await environment).toEqual({});
  // One request goes out at once, then one at 40 and one at 80 ms; the next would be due at 120,
  // after the timeout of 100.
  expect(postMessage).toHaveBeenCalledTimes(3);
});
