import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type Build, componentBuild, mainBuild, moduleBuild, newerBuild } from "../builds";
import { asBrowser, clientWith, postFrom, robotRefusal, success, visitorWho } from "../client-for-tests";
import type { GatewayRequestParams } from "../types";

const params = (more = {}): GatewayRequestParams => ({ api: "a.b", v: "1.0", ...more });
const container = vi.fn();
const paymentApp = vi.fn();

beforeEach(() => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  container.mockImplementation((_plugin, _method, _request, onSuccess) => {
    onSuccess({ ...success });
  });
  paymentApp.mockImplementation((_name, _request, onSuccess) => {
    onSuccess({ ...success });
  });
  window.lib = { breezel: { isAvailable: true, call: container } };
  window.CoinveraJSBridge = { call: paymentApp };
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.resetAllMocks();
  window.lib = window.CoinveraJSBridge = undefined;
});

// Tests run in a frame, and the module build alone does not care about that.
test.each<[string, string, Build, object, "H5" | "container" | "payment app"]>([
  ["a browser", "Chrome/99", moduleBuild, {}, "H5"],
  ["the container", "Breezel/8.5.1", moduleBuild, {}, "container"],
  ["an old container", "Breezel/5.3", moduleBuild, {}, "H5"],
  ["the container, when the caller insists", "Breezel/8.5", moduleBuild, { H5Request: true }, "H5"],
  ["a frame in the container", "Breezel/8.5", mainBuild, {}, "H5"],
  [
    "a frame, when the caller insists",
    "Breezel/8.5",
    mainBuild,
    { H5Request: false, BreezelRequest: true },
    "container",
  ],
  ["the payment app", "OrvqApp(CVQ/10.1.2) Breezel/8.5", mainBuild, {}, "payment app"],
  ["an old payment app", "OrvqApp(CVQ/10.1.1)", mainBuild, {}, "H5"],
  ["the payment app, with data that it can't take", "OrvqApp(CVQ/10.2)", mainBuild, { data: "text" }, "H5"],
  ["a frame in the payment app, newer build", "OrvqApp(CVQ/10.2)", newerBuild, {}, "H5"],
  ["the local-services app", "OrvqApp(LCVQ/7.1.62)", mainBuild, {}, "H5"],
  ["the local-services app, component build", "OrvqApp(LCVQ/7.1.62)", componentBuild, {}, "payment app"],
  ["the video site's app", "Breezel/8.5 Vidora", moduleBuild, {}, "H5"],
])("%s", async (_, userAgent, build, flags, channel) => {
  asBrowser(userAgent);
  const { gatx, send } = clientWith([success], build);
  await gatx.request(params(flags));
  const calls = { H5: send, container, "payment app": paymentApp };
  const used = Object.entries(calls).filter(([, call]) => call.mock.calls.length);
  expect(used.map(([name]) => name)).toEqual([channel]);
});

test("a bridge that the caller insists on and that is missing fails at once and as a failure", async () => {
  window.lib = undefined;
  const { gatx } = clientWith([success]);
  const failed = vi.fn();
  const insist = () => gatx.request(params({ H5Request: false, BreezelRequest: true }), () => {}, failed);
  expect(insist).toThrow("BREEZEL_NOT_FOUND::缺少Breezel环境");
  await vi.waitFor(() => expect(failed).toHaveBeenCalled());
  expect(failed.mock.lastCall![0]).toMatchObject({
    ret: ["BREEZEL_NOT_FOUND::缺少Breezel环境"],
    retJson: -1,
  });
});

test("what the container is sent", async () => {
  asBrowser("Breezel/8.5");
  const { gatx } = clientWith([success]);
  const insist = { H5Request: false, BreezelRequest: true };
  await gatx.request(
    params({
      ...insist,
      data: { a: 1 },
      type: "post",
      timer: "3000",
      needLogin: true,
      secType: 2,
      ext_headers: { x: "1" },
      customBreezelClassName: "Own",
      dangerouslySetBreezelParams: { v: "9" },
    }),
  );
  expect(container).toHaveBeenCalledWith(
    "Own",
    "send",
    {
      api: "a.b",
      v: "9",
      post: "1",
      type: "originaljson",
      isHttps: "0",
      ecode: "0",
      isSec: "2",
      param: { a: 1 },
      timer: 3000,
      needLogin: true,
      sessionOption: "AutoLoginAndManualLogin",
      ext_headers: { x: "1", referer: location.href },
      ext_querys: {},
    },
    expect.any(Function),
    expect.any(Function),
    6000,
  );
});

test("a container that can't serve switches the whole page to H5", async () => {
  asBrowser("Breezel/8.5");
  container.mockImplementation((_plugin, _method, _request, _onSuccess, failed) => {
    failed({ ret: ["HY_NO_HANDLER"] });
  });
  const { gatx, send } = clientWith([success], moduleBuild);
  await expect(gatx.request(params())).resolves.toMatchObject(success);
  await expect(gatx.request(params())).resolves.toMatchObject(success);
  expect([container.mock.calls.length, send.mock.calls.length]).toEqual([1, 2]);
});

const write = { type: "POST", data: { a: 1 } };
const inContainer = ["Breezel/8.5", moduleBuild] as const;
const inPaymentApp = ["OrvqApp(CVQ/10.2)", mainBuild] as const;

// [by the bridge, by H5]
test.each<[string, readonly [string, Build], object, object, number[]]>([
  ["H5", ["Chrome/99", mainBuild], write, {}, [0, 1]],
  ["the container", inContainer, write, {}, [1, 0]],
  ["the container", inContainer, write, { ret: ["HY_FAILED"] }, [1, 0]],
  ["the container", inContainer, write, { ret: "HY_CLOSED" }, [1, 0]],
  ["a container that hasn't sent it", inContainer, write, { ret: ["HY_NO_HANDLER"] }, [1, 1]],
  ["a container that hasn't sent it", inContainer, write, { ret: ["HY_NO_PERMISSION"] }, [1, 1]],
  ["a container that hasn't sent it", inContainer, write, { ret: ["BZQ_ERR::PARAM_PARSE_ERROR"] }, [1, 1]],
  ["the payment app", inPaymentApp, write, { error: "12" }, [1, 0]],
  ["a payment app that hasn't sent it", inPaymentApp, write, { error: "FAIL_SYS_ACCESS_DENIED" }, [1, 1]],
])("a write over %s is not repeated", async (_, [userAgent, build], request, response, sends) => {
  asBrowser(userAgent);
  container.mockImplementation((_plugin, _method, _request, onSuccess) => onSuccess({ ...response }));
  paymentApp.mockImplementation((_name, _request, onSuccess) => onSuccess({ ...response }));
  const { gatx, send } = clientWith([{}], build);
  await expect(gatx.request(params(request))).rejects.toMatchObject({ retType: -1 });
  expect([container.mock.calls.length + paymentApp.mock.calls.length, send.mock.calls.length]).toEqual(sends);

  // The next one doesn't try a bridge that is of no use.
  send.mockClear();
  await gatx.request(params(write)).catch(() => {});
  expect(send).toHaveBeenCalledTimes(1);
});

test("the payment app's own error is no response to a write", async () => {
  asBrowser("OrvqApp(CVQ/10.2)");
  const lost = { error: "12", errorMessage: "x" };
  paymentApp.mockImplementation((_name, _request, onSuccess) => onSuccess({ ...lost }));
  await expect(clientWith([success]).gatx.request(params(write))).rejects.toEqual({
    ...lost,
    ret: [],
    retType: -1,
  });
});

test.each<[string, readonly [string, Build], object, number[]]>([
  ["H5", ["Chrome/99", mainBuild], {}, [0, 2]],
  ["the container", inContainer, { ret: ["HY_EXCEPTION"] }, [1, 1]],
  ["the payment app", inPaymentApp, { error: "12" }, [1, 1]],
])(
  "a signed-in visitor's read over %s goes out again over H5",
  async (_, [userAgent, build], response, sends) => {
    asBrowser(userAgent);
    container.mockImplementation((_plugin, _method, _request, onSuccess) => onSuccess({ ...response }));
    paymentApp.mockImplementation((_name, _request, onSuccess) => onSuccess({ ...response }));
    const { gatx, send } = clientWith(sends[0] ? [success] : [{}, success], build);
    await expect(gatx.request(params({ ecode: 1 }))).resolves.toMatchObject(success);
    expect([container.mock.calls.length + paymentApp.mock.calls.length, send.mock.calls.length]).toEqual(
      sends,
    );
  },
);

test("a payment app that stays silent is a timeout, and what it says later changes nothing", async () => {
  vi.useFakeTimers();
  asBrowser("OrvqApp(CVQ/10.2)");
  paymentApp.mockImplementation(() => {});
  const { gatx, send } = clientWith([success]);
  const outcome = vi.fn();
  gatx.request(params({ ...write, timeout: 3000 }), outcome, outcome);
  await vi.advanceTimersByTimeAsync(5999);
  expect(outcome).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  paymentApp.mock.lastCall![2]({ ...success });
  await vi.runAllTimersAsync();
  expect(outcome.mock.calls).toMatchObject([[{ ret: ["TIMEOUT::接口超时"], retJson: -1 }]]);
  expect(send).not.toHaveBeenCalled();
});

test("what a payment app has refused goes out as text where the page has switched to H5 meanwhile", async () => {
  asBrowser("OrvqApp(CVQ/10.2)");
  paymentApp.mockImplementation((_name, _request, onSuccess) => onSuccess(structuredClone(robotRefusal)));
  const { build } = visitorWho(({ frame }) => {
    window.lib!.gatx!.config.H5Request = true;
    postFrom(frame, '{"sm":"proof"}');
  });
  const { gatx, send } = clientWith([success], build);
  await gatx.request(params({ ...write, forceAntiCreep: true }));
  expect(send.mock.contexts[0]!.options.postdata).toMatchObject({ data: '{"a":1}' });
});

test.each([
  ["12", "H5"],
  ["FAIL_SYS_ACCESS_DENIED", "H5"],
  ["CLOSED", "nothing"],
])("the payment app's error %s leads to %s", async (error, channel) => {
  asBrowser("OrvqApp(CVQ/10.2)");
  paymentApp.mockImplementation((_name, _request, onSuccess) => {
    onSuccess({ error, errorMessage: "x" });
  });
  const { gatx, send } = clientWith([success]);
  const response = gatx.request(params({ data: { a: 1 } }));
  if (channel === "H5") {
    await expect(response).resolves.toMatchObject(success);
    expect(send.mock.contexts[0]!.params.data).toBe('{"a":1}');
  } else {
    await expect(response).rejects.toMatchObject({
      api: "a.b",
      v: "1.0",
      ret: ["CLOSED::x"],
      data: {},
      retType: -1,
    });
    expect(send).not.toHaveBeenCalled();
  }
});
