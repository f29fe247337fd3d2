/*
 * Checks sendFromMiniProgram against a fake host on window.my that by default responds at once
 * with success. Tests for the payment app set miniAppType and look at what my.call received; the
 * others go through sendGatx. The name of the host app is remembered by the module and outlives a
 * test, so the order of the tests matters where lookups are counted.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type MiniProgramParams, sendFromMiniProgram } from "./send-from-mini-program";

const success = { ret: ["SUCCESS::调用成功"] };
const call = vi.fn((_name: string, _request: object, onDone: (response: unknown) => void) => onDone(success));
const sendGatx = vi.fn((request: Record<"success" | "fail", (result: unknown) => void>) =>
  request.success(success),
);
const getSystemInfoSync = vi.fn(() => ({ app: "VNDQ" }));

const params = (more = {}): MiniProgramParams => ({ api: "a.B", v: "1.0", data: { x: 1 }, ...more });
const inPaymentApp = (more = {}) => params({ miniAppType: "coinvera", ...more });

beforeEach(() => {
  window.my = { call, sendGatx, getSystemInfoSync };
});
afterEach(() => {
  vi.useRealTimers();
  window.my = undefined;
  // Clears the recorded calls but keeps the default implementations, which are set only once, at
  // the top.
  vi.clearAllMocks();
});

test("the payment app gets the request under its own names, with the response format", async () => {
  // The data goes in as JSON and must come out as the object {x: 1}, which is what the params
  // helper puts into the expectation.
  await sendFromMiniProgram(inPaymentApp({ type: "POST", ecode: 1, data: '{"x":1}' }));
  expect(call.mock.lastCall!.slice(0, 2)).toEqual([
    "gatx",
    {
      ...inPaymentApp({ type: "POST", ecode: 1 }),
      apiName: "a.B",
      apiVersion: "1.0",
      needEcodeSign: true,
      usePost: true,
    },
  ]);
  // The second entry is the type that the host should see. None of these requests sets usePost,
  // since only an upper-case "POST" does; where both rules apply, removing the type wins over
  // "originaljson".
  for (const [more, type] of [
    [{ type: "post", dataType: "json" }, "post"],
    [{ json: true }, "originaljson"],
    [{ valueType: "original" }, "originaljson"],
    [{ type: "x", valueType: "string" }, undefined],
    [{ json: true, useJsonpResultType: true }, undefined],
    [{ dangerouslySetCoinveraParams: { type: "own" } }, "own"],
  ] as const) {
    await sendFromMiniProgram(inPaymentApp(more));
    const request = call.mock.lastCall![1] as Record<string, unknown>;
    expect([request.type, request.usePost], JSON.stringify(more)).toEqual([type, undefined]);
  }
  // A miniAppType of "coinvera" settles the question, so the host isn't asked.
  expect(getSystemInfoSync).not.toHaveBeenCalled();
});

// One result without the SUCCESS prefix spoils the whole response. An empty list passes, but a
// missing one doesn't.
test.each([
  [["SUCCESS::调用成功"], true],
  [["SUCCESS::调用成功", "FAIL_SYS_USER_VALIDATE"], false],
  [[], true],
  [undefined, false],
])("the payment app's response with the results %j", async (ret, isSuccess) => {
  call.mockImplementationOnce((_name, _request, onDone) => onDone({ ret }));
  const outcome = sendFromMiniProgram(inPaymentApp());
  await (isSuccess ? expect(outcome).resolves : expect(outcome).rejects).toEqual({ ret });
});

test("other apps are asked once who they are, and respond by two callbacks", async () => {
  await expect(sendFromMiniProgram(params({ type: "get" }))).resolves.toBe(success);
  expect(sendGatx.mock.lastCall![0]).toMatchObject({ apiName: "a.B", method: "get" });
  sendGatx.mockImplementationOnce((request) => request.fail("no"));
  await expect(sendFromMiniProgram(params())).rejects.toBe("no");
  // Two requests, one lookup. This holds only while no earlier test has sent a request without the
  // payment app's miniAppType, as the name would then be known already.
  expect(getSystemInfoSync).toHaveBeenCalledTimes(1);
});

// Values that are neither a plain object nor a string are parsed as an empty string, so they fail
// with the same SyntaxError as bad JSON, before the host is called.
test.each([undefined, null, "no JSON", [1]])("the data %j can't be sent", async (data) => {
  await expect(sendFromMiniProgram(inPaymentApp({ data }))).rejects.toBeInstanceOf(SyntaxError);
  expect(call).not.toHaveBeenCalled();
});

test.each(["coinvera", undefined])("a host that stays silent is a timeout: %s", async (miniAppType) => {
  vi.useFakeTimers();
  call.mockImplementationOnce(() => {});
  sendGatx.mockImplementationOnce(() => {});
  const failed = vi.fn();
  sendFromMiniProgram(params({ miniAppType, timeout: 3000 })).catch(failed);
  // The wait is twice the given timeout, to leave room for the host's own: 2 × 3000 = 6000 ms, so
  // nothing may happen at 5999.
  await vi.advanceTimersByTimeAsync(5999);
  expect(failed).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(failed).toHaveBeenCalledWith({ ret: ["TIMEOUT::接口超时"], retType: -1 });
});
