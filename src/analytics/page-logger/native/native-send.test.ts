/*
 * Sends records under faked user agents and channels and checks how the hand-over to the app ends:
 * the record's callback runs once, and the outcome stays in `state`. `recordIn` replaces the
 * global, has it adopted and then records, so a test's console spy and channel functions have to
 * exist before it is called. Fake timers let the wait for a silent app pass at once.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { NativeLogChannel, NativeLogChannels } from "../../../platform/contracts/logger";
import { adoptGlobal, state } from "../core/state";
import { record } from "../logs/record";

const ios = "Mozilla/5.0 (iPhone)";
/**
 * `isToGVLQ2` tells the two versions apart: the tests expect the name `toGVLQ` for 6.0.0 and
 * `toGVLQ2` for 10.0.0.
 */
const firstChannelApp = `${ios} OrvqApp(VNDQ/6.0.0)`;
const secondChannelApp = `${ios} OrvqApp(VNDQ/10.0.0)`;

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** Sends one record in an app; returns the record's callback. */
function recordIn(userAgent: string, statoraToGVLQ: NativeLogChannels) {
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue(userAgent);
  window.tallyx = { statoraToGVLQ };
  adoptGlobal();
  const onDone = vi.fn();
  record("/in.app", "CLK", "", "GET", onDone);
  return onDone;
}

const channel = (toGVLQ2: NativeLogChannel["toGVLQ2"], isAvailable = true) => ({ isAvailable, toGVLQ2 });

test.each([
  ["takes the log", channel((_, succeed) => succeed()), { isSuccess: true }],
  ["refuses it", channel((_, _succeed, fail) => fail("full")), { isSuccess: false, errorMsg: "full" }],
  ["is not available", channel((_, succeed) => succeed(), false), { isSuccess: false }],
])("the record ends once when the channel %s", (_, toGVLQ2, step) => {
  const onDone = recordIn(secondChannelApp, { toGVLQ2 });
  expect(onDone).toHaveBeenCalledOnce();
  // Where the channel was called, the 5.5 s timer is still pending; it fires here and must find
  // the record already ended.
  vi.runAllTimers();
  expect(onDone).toHaveBeenCalledOnce();
  expect(state.do_sendtlxq_gvlq2).toEqual(step);
});

test("a channel that throws is warned of, and the record ends", () => {
  const warn = vi.spyOn(console, "warn").mockReturnValue();
  const toGVLQ2 = channel(() => {
    throw new Error("no bridge");
  });
  expect(recordIn(secondChannelApp, { toGVLQ2 })).toHaveBeenCalledOnce();
  expect(warn.mock.calls).toEqual([["warning: singleSendTlxq toGVLQName = toGVLQ2 errorMsg:no bridge"]]);
});

test("a silent app holds the record up for 5.5 s, and its late response changes nothing", () => {
  const send = vi.fn<NativeLogChannel["toGVLQ2"]>();
  const onDone = recordIn(secondChannelApp, { toGVLQ2: channel(send) });
  vi.advanceTimersByTime(5499);
  expect(onDone).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onDone).toHaveBeenCalledOnce();
  // Argument 1 is the success callback. The timeout has set `isDone` by now, so `finish` returns
  // before it can replace the stored outcome.
  send.mock.lastCall![1]();
  expect(onDone).toHaveBeenCalledOnce();
  expect(state.do_sendtlxq_gvlq2).toEqual({ isSuccess: false, errorMsg: "timeout" });
});

test("where the app's logger collects logs by itself, no channel is called", () => {
  const send = vi.fn();
  const channels: NativeLogChannels = { hasNativeLogger: true, toGVLQ: channel(send) };
  expect(recordIn(firstChannelApp, channels)).toHaveBeenCalledOnce();
  expect(send).not.toHaveBeenCalled();
  // `toGVLQName` follows the version only where the app has its own logger; without one it is
  // `toGVLQ2` for both versions.
  expect([channels.togvlqflag, state.where_to_sendlog_gvlq?.toGVLQName]).toEqual(["toGVLQ", "toGVLQ"]);
  expect(state.do_sendtlxq_gvlq).toEqual({ isSuccess: true });
});
