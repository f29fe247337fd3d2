/*
 * Drives nativeEngineSender with fake engine modules, first the gateway module and then the bridge
 * that stands in for it. Modules are looked up as soon as a sender is created, so engineWith
 * installs the fake lookup before it creates one. Fake modules respond at once through a chosen
 * callback, or never, to bring on the timeout.
 */
import { afterEach, expect, test, vi } from "vitest";
import { nativeEngineSender } from "./send-from-native-engine";

type Callback = (response: unknown) => void;

/** An engine with these modules; a missing one can't be looked up. */
function engineWith(modules: Record<string, object>) {
  vi.stubGlobal("__natyx_require__", (name: string) => {
    const module = modules[name.replace("@natyx-module/", "")];
    // The lookup has to throw for a missing module, as that is what leads to the warning.
    if (!module) throw new Error(`no module ${name}`);
    return module;
  });
  const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
  return { send: nativeEngineSender(), warn };
}

/**
 * The number is a position among request's arguments: 0 holds the params, 1 the success callback
 * and 2 the failure callback.
 */
const responding = (response: unknown, by: 1 | 2 = 1) => ({
  request: vi.fn((...callbacks: unknown[]) => (callbacks[by] as Callback)(response)),
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test.each([
  ["SUCCESS::调用成功", 0],
  ["FAIL_SYS_TOKEN_EXOIRED::令牌过期", 1],
  ["FAIL_SYS_SESSION_EXPIRED::请先登录", 2],
  ["FAIL_SYS_USER_VALIDATE::x", -1],
])("the engine's callback decides, and %s gives the retType %i", async (result, retType) => {
  // The result text sets only the retType. Even an expired session fulfils the promise if it comes
  // through the success callback, and a success rejects it if it comes through the other.
  const response = { ret: [result] };
  await expect(engineWith({ gatx: responding(response) }).send({ api: "a" })).resolves.toEqual({
    ...response,
    retType,
  });
  const refusing = engineWith({ gatx: responding(response, 2) });
  await expect(refusing.send({ api: "a" })).rejects.toEqual({ ...response, retType });
});

test("the engine speaks JSON where pages speak JSONP", async () => {
  const gatx = responding({});
  const params = { api: "a", dataType: "originaljsonp" };
  await engineWith({ gatx }).send(params);
  // The new dataType is written into the caller's own object.
  expect(params.dataType).toBe("originaljson");
});

test("an engine that gives up, or never responds, counts as a timeout", async () => {
  const timeout = { ret: ["TIMEOUT::接口超时"], retType: -1 };
  const gaveUp = engineWith({ gatx: responding({ MP_TIME_OUT: true }) });
  await expect(gaveUp.send({ api: "a" })).rejects.toEqual(timeout);

  // Must come before the send, so that the timer it starts is a fake one. The timeout counts once
  // here: 2999 ms is too early, 3000 is enough.
  vi.useFakeTimers();
  const outcome = engineWith({ gatx: { request() {} } }).send({ api: "a", timeout: 3000 });
  const onFailure = vi.fn();
  outcome.catch(onFailure);
  await vi.advanceTimersByTimeAsync(2999);
  expect(onFailure).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(onFailure).toHaveBeenCalledWith(timeout);
});

test("without the gateway module the container's bridge serves, without both nothing does", async () => {
  // Taken one by one by the sends below: JSON text with a SUCCESS result, a retType of 0 without
  // any ret, an empty ret, JSON that parses to null, and text that can't be parsed. The first two
  // fulfil; the others reject with the parsed response or with the parser's error.
  const responses: unknown[] = ['{"ret":["SUCCESS::调用成功"]}', { retType: 0 }, { ret: [] }, "null", "{cut"];
  const call = vi.fn((_: unknown, onDone: Callback) => onDone(responses.shift()));
  const { send, warn } = engineWith({ breezel: { call } });
  await expect(send({ api: "a", type: "POST", data: { x: 1 } })).resolves.toHaveProperty("ret");
  // The bridge gets the data a second time as param, and POST as post: "1".
  expect(call.mock.lastCall![0]).toEqual({
    class: "GatxBZQPlugin",
    method: "send",
    data: { api: "a", type: "POST", data: { x: 1 }, param: { x: 1 }, post: "1" },
  });
  await expect(send({ api: "a" })).resolves.toEqual({ retType: 0 });
  await expect(send({ api: "a" })).rejects.toEqual({ ret: [] });
  await expect(send({ api: "a" })).rejects.toBeNull();
  await expect(send({ api: "a" })).rejects.toBeInstanceOf(SyntaxError);
  // Five requests but one warning, because the lookup happens once per sender and not per request.
  expect(warn).toHaveBeenCalledExactlyOnceWith("Gatx require error");
  await expect(engineWith({}).send({ api: "a" })).rejects.toBe("Breezel & Gatx require error");
});
