/*
 * Runs callGateway against a mocked gateway, a mocked reporter and a mocked fetch. By default send
 * succeeds; a test that needs a failure makes send reject first and, where a fallback is allowed,
 * decides what fetch returns. The tests then compare three views of the same call: what the
 * promise settles with, what the callback received and which reports went out. The mocks are
 * shared by the whole file, so they are reset after each test and the defaults are set again
 * before the next.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { watchDeparture } from "../../shared/departure";
import { callGateway, type Wrapper } from "./gateway-call";
import type { WrapperParams } from "./types";

const send = vi.fn<Wrapper["send"]>();
const report = vi.fn();
const wrapper: Wrapper = { send, report, inMiniProgram: false };
/**
 * Builds a new object on each call, because callGateway writes its preventFallback default into
 * the params it is given.
 */
const params = (more = {}): WrapperParams => ({ api: "a.B", v: "1.0", ...more });
const success = { api: "a.B", v: "1.0", ret: ["SUCCESS::调用成功"], retType: 0 };
const refusal = { api: "a.B", v: "1.0", ret: ["FAIL_BIZ::没有"], retType: -1 };
const place = location.hostname + location.pathname;

const fetchFile = vi.fn();
/**
 * A string is served as it stands, so that a test can serve broken JSON or a bare null; other
 * bodies are serialized.
 */
const file = (body: unknown, status = 200) =>
  new Response(typeof body === "string" ? body : JSON.stringify(body), { status });

beforeEach(() => {
  vi.stubGlobal("fetch", fetchFile);
  // The reset after each test also drops this default, so it has to be set again every time.
  send.mockResolvedValue(success);
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetAllMocks();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/**
 * Failure reports carry a code in reverse1, while timing reports have only success. Reading one or
 * the other gives a single list in sending order: a timed refusal reads as "false", "0012".
 */
const codes = () => report.mock.calls.map(([record]) => record.reverse1 ?? record.success);

test("a response goes to the callback first, then to the promise", async () => {
  const given = params();
  const order: string[] = [];
  await callGateway(wrapper, given, () => order.push("callback")).then(() => order.push("promise"));
  expect(order).toEqual(["callback", "promise"]);
  // The default lands in the caller's own object: without an explicit preventFallback of false, no
  // fallback is tried.
  expect(given.preventFallback).toBe(true);
  expect(report).not.toHaveBeenCalled();
});

// A reason that has an api passes as a gateway response and at most gains a retType. Anything else
// is put as JSON behind "FAIL::" in ret. A BigInt makes JSON.stringify throw and undefined yields
// no text, so both leave the bare prefix.
test.each<[string, unknown, object]>([
  ["the gateway's own refusal", refusal, refusal],
  ["one without a retType", { api: "a.B", ret: ["X::y"] }, { api: "a.B", ret: ["X::y"], retType: -1 }],
  [
    "a local failure",
    { ret: ["TIMEOUT::接口超时"], retJson: -1 },
    { ret: ['FAIL::{"ret":["TIMEOUT::接口超时"],"retJson":-1}'] },
  ],
  ["an error", new TypeError("broken"), { ret: ['FAIL::{"name":"TypeError","message":"broken"}'] }],
  ["nothing at all", undefined, { ret: ["FAIL::"] }],
  ["null", null, { ret: ["FAIL::null"] }],
  ["what has no JSON form", 5n, { ret: ["FAIL::"] }],
])("a failure has the common shape: %s", async (_, reason, expected) => {
  send.mockRejectedValue(reason);
  const callback = vi.fn();
  const common = { api: "a.B", v: "1.0", data: {}, retType: -1 };
  // Expectations without an api list only their ret; the fields shared by converted failures are
  // filled in here.
  const whole = "api" in expected ? expected : { ...common, ...expected };
  const failure = await callGateway(wrapper, params(), callback).catch((failure) => failure);
  expect(failure).toEqual(whole);
  expect(callback).toHaveBeenCalledExactlyOnceWith(whole);
  expect(report).toHaveBeenCalledExactlyOnceWith({
    url: `//lianzo/error/${place}/a.B/1.0`,
    message: JSON.stringify(failure),
    reverse1: "0012",
    type: "gatx",
  });
});

test("a refusal that refers to itself reaches the caller too", async () => {
  const reason = { ...refusal, data: {} };
  // The cycle makes JSON.stringify throw while the log message is built. That must cost only the
  // message: the report still goes out, and the caller gets the very same object.
  reason.data = { reason };
  send.mockRejectedValue(reason);
  await expect(callGateway(wrapper, params())).rejects.toBe(reason);
  expect(codes()).toEqual(["0012"]);
});

test("a log never holds the visitor's token; the caller's response stays whole", async () => {
  const secret = { c: "token_1;seal", responseHeaders: "x: token_1" };
  // The two reasons take different routes. The first has an api and is passed on as it is; the
  // second is turned into text inside ret, so the token has to be removed before that conversion
  // and not from its result.
  for (const reason of [
    { ...refusal, ...secret },
    { ret: ["X"], ...secret },
  ]) {
    send.mockRejectedValue(reason);
    const failure = await callGateway(wrapper, params()).catch((failure) => failure);
    expect(JSON.stringify(failure)).toContain("token_1;seal");
  }
  expect(JSON.stringify(report.mock.calls)).not.toContain("token_1");
  // Shows that both failures were reported, so the token isn't missing merely because nothing was
  // logged.
  expect(report).toHaveBeenCalledTimes(2);
});

// Only failures that had to be converted count as cancelled. A refusal is a real response from the
// gateway, so it is reported even while the page is being left.
test.each([
  ["nothing of a request that the browser gives up", { ret: ["ABORT::接口异常退出"], retJson: -1 }, []],
  ["a refusal", refusal, ["false", "0012"]],
])("while the page is being left, %s is reported", async (_, reason, reported) => {
  send.mockRejectedValue(reason);
  fetchFile.mockRejectedValue(new TypeError("Failed to fetch"));
  // The departure has to be watched before the event is dispatched, or it would miss it.
  const leaving: Wrapper = { ...wrapper, reportsTiming: true, departure: watchDeparture() };
  window.dispatchEvent(new Event("pagehide"));
  await callGateway(leaving, params()).catch(() => {});
  expect(codes()).toEqual(reported);
});

// The first code stands for the failed gateway call. A second one appears when the fallback fails
// too: 0210 if a file came but can't be used, 0011 if none could be fetched. A document without a
// success field is accepted, but one with success and no backup mark is not.
test.each<[string, () => unknown, boolean, string[]]>([
  ["a fallback document", () => file({ success: true, result: { backup: true } }), true, ["0012"]],
  ["a document of another kind", () => file({ list: [] }), true, ["0012"]],
  ["a live response", () => file({ success: true, result: {} }), false, ["0012", "0210"]],
  ["null", () => file("null"), false, ["0012", "0210"]],
  ["a list", () => file("[1]"), false, ["0012", "0210"]],
  ["no JSON", () => file('{"success":tr'), false, ["0012", "0210"]],
  ["nothing there", () => file("{}", 404), false, ["0012", "0011"]],
  ["no network", () => Promise.reject(new TypeError("Failed to fetch")), false, ["0012", "0011"]],
])("with the gateway down, the CDN has %s", async (_, response, isAccepted, reported) => {
  send.mockRejectedValue(refusal);
  fetchFile.mockImplementation(async () => response());
  const outcome = callGateway(wrapper, params({ preventFallback: false, data: '{"size":6}' }));
  if (isAccepted) await expect(outcome).resolves.toBeTypeOf("object");
  else await expect(outcome).rejects.toBe(refusal);
  expect(codes()).toEqual(reported);
  // The path is made of the api, the version and the entries of data, here given as JSON:
  // {"size":6} becomes size-6.
  expect(fetchFile).toHaveBeenCalledWith("//answers.orvqcdn.com/gatx/a.B_1.0/size-6", {
    credentials: "omit",
  });
});

// Each case breaks one of the conditions for a fallback. The second passes no preventFallback at
// all and relies on its default of true.
test.each([
  ["the call is for signed-in visitors", { preventFallback: false, ecode: "1" }, false],
  ["the caller doesn't ask for it", {}, false],
  ["the page is a mini-program", { preventFallback: false, miniAppID: "7" }, true],
])("no fallback is fetched when %s", async (_, more, inMiniProgram) => {
  send.mockRejectedValue(refusal);
  await expect(callGateway({ ...wrapper, inMiniProgram }, params(more))).rejects.toBe(refusal);
  expect(fetchFile).not.toHaveBeenCalled();
  // In a mini-program the report names the app's ID in place of the page's host and path.
  if (inMiniProgram) expect(report.mock.lastCall![0].url).toBe("//lianzo/error/UN_MINIAPP/7/a.B/1.0");
});

test("attempts are timed where that is asked for, and nothing is reported on demand", async () => {
  const timed: Wrapper = { ...wrapper, reportsTiming: true };
  await callGateway(timed, params());
  send.mockRejectedValue(refusal);
  const allowFallback = { preventFallback: false };
  // Makes a new Response for each fetch, since a body can be read only once and two calls in this
  // test fall back.
  fetchFile.mockImplementation(async () => file({}));
  await callGateway(timed, params(allowFallback));
  // The first call gives "true"; the second gives "false" for its timing and "0012" for its
  // failure. The fallback that then succeeds adds nothing.
  expect(codes()).toEqual(["true", "false", "0012"]);
  expect(report.mock.calls[0]![0]).toEqual({
    url: `//lianzo/error/${place}/a.B/1.0`,
    success: "true",
    timing: expect.any(Number),
    sampling: 100,
    message: "gatx调用",
    type: "gatx_perf",
  });
  await callGateway(timed, params({ ...allowFallback, disableTracker: true }));
  // Still the three reports from before: disableTracker silences timing and failure reports alike.
  expect(report).toHaveBeenCalledTimes(3);
});

test("a success callback that throws is called again with its own error", async () => {
  const logError = vi.spyOn(console, "error").mockImplementation(() => {});
  // Throws on the first call only. Without an onFailure the same callback also receives the
  // failure, so the second call has to get through.
  const callback = vi.fn().mockImplementationOnce(() => {
    throw new Error("mine");
  });
  await expect(callGateway(wrapper, params(), callback)).rejects.toMatchObject({ retType: -1 });
  expect(callback.mock.lastCall![0].ret[0]).toContain("mine");
  expect(codes()).toEqual(["0012"]);
  expect(logError).toHaveBeenCalledWith(new Error("mine"));
});

test.each([
  ["a failure", {}, refusal],
  ["a fallback document", { preventFallback: false }, { list: [] }],
])(
  "what a callback throws on %s reaches the page, and the promise keeps the outcome",
  async (_, more, outcome) => {
    // With setTimeout faked, an error that is thrown again from a timer surfaces in runAllTimers,
    // where the test can catch it, and not as an uncaught error of the test run.
    vi.useFakeTimers({ toFake: ["setTimeout"] });
    send.mockRejectedValue(refusal);
    fetchFile.mockImplementation(async () => file({ list: [] }));
    const callback = () => {
      throw new Error("mine");
    };
    // The catch folds both outcomes into one value: the refusal arrives by rejection, the fallback
    // document by fulfilment.
    expect(await callGateway(wrapper, params(more), callback).catch((failure) => failure)).toEqual(outcome);
    expect(() => vi.runAllTimers()).toThrow("mine");
  },
);

test("a fallback file never goes through the page's JSONP fetch, which would run it as a script", async () => {
  send.mockRejectedValue(refusal);
  fetchFile.mockImplementation(async () => file({ list: [] }));
  // The import replaces window.fetch, so it must come after the stub is in place; the next line
  // checks that it did. The data below puts ".jsonp" into the file's address, and the document
  // must still arrive as JSON.
  await import("../fetch/jsonp-fetch");
  expect(window.fetch).not.toBe(fetchFile);
  const outcome = callGateway(wrapper, params({ preventFallback: false, data: { q: "x.jsonp" } }));
  await expect(outcome).resolves.toEqual({ list: [] });
});
