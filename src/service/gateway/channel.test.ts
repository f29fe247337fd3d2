/*
 * Checks which way a request leaves, by faking both ways out at once. Each test fakes a user
 * agent, gets a client from `clientWith`, whose `send` stands for H5, and finds `container` and
 * `paymentApp` installed on `window` as the bridges. The calls those three mocks collect show the
 * channel taken. Later tests make a bridge absent or failing and follow the request to its
 * outcome.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type Build, componentBuild, mainBuild, moduleBuild, newerBuild } from "./builds";
import { asBrowser, clientWith, success } from "./client-for-tests";
import type { GatewayRequestParams } from "./types";

const params = (more = {}): GatewayRequestParams => ({ api: "a.b", v: "1.0", ...more });
const container = vi.fn();
const paymentApp = vi.fn();

beforeEach(() => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  container.mockImplementation((_plugin, _method, _request, answered) => {
    // The client writes to responses, so a shared `success` would carry marks from one test into
    // the next.
    answered({ ...success });
  });
  paymentApp.mockImplementation((_name, _request, answered) => {
    answered({ ...success });
  });
  // This must stand before `clientWith`, because installing a client keeps an existing
  // `window.lib` and adds itself to it.
  window.lib = { breezel: { isAvailable: true, call: container } };
  window.CoinveraJSBridge = { call: paymentApp };
});
afterEach(() => {
  vi.restoreAllMocks();
  // Both bridge mocks live as long as the module, so without this reset their call counts would
  // add up across tests.
  vi.resetAllMocks();
  window.lib = window.CoinveraJSBridge = undefined;
});

// Tests run in a frame, and the module build alone does not care about that.
test.each<[string, string, Build, object, "web" | "container" | "payment app"]>([
  ["a browser", "Chrome/99", moduleBuild, {}, "web"],
  ["the container", "Breezel/8.5.1", moduleBuild, {}, "container"],
  ["an old container", "Breezel/5.3", moduleBuild, {}, "web"],
  ["the container, by the caller's wish", "Breezel/8.5", moduleBuild, { H5Request: true }, "web"],
  ["a frame in the container", "Breezel/8.5", mainBuild, {}, "web"],
  [
    "a frame, by the caller's wish",
    "Breezel/8.5",
    mainBuild,
    { H5Request: false, BreezelRequest: true },
    "container",
  ],
  ["the payment app", "OrvqApp(CVQ/10.1.2) Breezel/8.5", mainBuild, {}, "payment app"],
  ["an old payment app", "OrvqApp(CVQ/10.1.1)", mainBuild, {}, "web"],
  ["the payment app, with data that it can't take", "OrvqApp(CVQ/10.2)", mainBuild, { data: "text" }, "web"],
  ["a frame in the payment app, newer build", "OrvqApp(CVQ/10.2)", newerBuild, {}, "web"],
  ["the local-services app", "OrvqApp(LCVQ/7.1.62)", mainBuild, {}, "web"],
  ["the local-services app, component build", "OrvqApp(LCVQ/7.1.62)", componentBuild, {}, "payment app"],
  ["the video site's app", "Breezel/8.5 Vidora", moduleBuild, {}, "web"],
])("%s", async (_, userAgent, build, wishes, channel) => {
  asBrowser(userAgent);
  const { gatx, send } = clientWith([success], build);
  // The wishes travel inside the params; `gatx.request` copies `H5Request` and `BreezelRequest`
  // from there into the options.
  await gatx.request(params(wishes));
  const calls = { web: send, container, "payment app": paymentApp };
  const used = Object.entries(calls).filter(([, call]) => call.mock.calls.length);
  // Comparing the whole list also proves that no second channel was tried.
  expect(used.map(([name]) => name)).toEqual([channel]);
});

test("a bridge that the caller insists on and that is missing fails at once and as a failure", async () => {
  window.lib = undefined;
  const { gatx } = clientWith([success]);
  const failed = vi.fn();
  const insist = () => gatx.request(params({ H5Request: false, BreezelRequest: true }), () => {}, failed);
  // The error comes out of the call itself, so awaiting a promise would not catch it; the failure
  // callback hears of it only afterwards, hence the wait below.
  expect(insist).toThrow("BREEZEL_NOT_FOUND::缺少Breezel环境");
  await vi.waitFor(() => expect(failed).toHaveBeenCalled());
  expect(failed.mock.lastCall![0]).toMatchObject({
    ret: ["BREEZEL_NOT_FOUND::缺少Breezel环境"],
    retJson: -1,
  });
});

test("what the container hears", async () => {
  asBrowser("Breezel/8.5");
  const { gatx } = clientWith([success]);
  // In a frame the main build would pick H5 by itself, so the test has to insist on the bridge.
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
  // The request is rewritten on the way: `v` "1.0" gives way to "9" from
  // `dangerouslySetBreezelParams`, `timer` "3000" becomes a number, and the page's URL joins the
  // caller's own header as `referer`.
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

test("a container that can't serve changes the whole page over to requests of its own", async () => {
  asBrowser("Breezel/8.5");
  container.mockImplementation((_plugin, _method, _request, _answered, failed) => {
    failed({ ret: ["HY_NO_HANDLER"] });
  });
  // The module build uses the container even in a frame, which this test needs for its first
  // request.
  const { gatx, send } = clientWith([success], moduleBuild);
  await expect(gatx.request(params())).resolves.toMatchObject(success);
  await expect(gatx.request(params())).resolves.toMatchObject(success);
  // The first request tries the container and is then repeated over H5; the second goes straight
  // to H5, which makes one call against two.
  expect([container.mock.calls.length, send.mock.calls.length]).toEqual([1, 2]);
});

test.each([
  ["12", "web"],
  ["FAIL_SYS_ACCESS_DENIED", "web"],
  ["CLOSED", "nothing"],
])("the payment app's error %s leads to %s", async (error, channel) => {
  asBrowser("OrvqApp(CVQ/10.2)");
  paymentApp.mockImplementation((_name, _request, answered) => {
    answered({ error, errorMessage: "x" });
  });
  const { gatx, send } = clientWith([success]);
  const answer = gatx.request(params({ data: { a: 1 } }));
  if (channel === "web") {
    await expect(answer).resolves.toMatchObject(success);
    // The bridge was offered an object, but the repeat over H5 carries the same data as JSON text.
    expect(send.mock.contexts[0]!.params.data).toBe('{"a":1}');
  } else {
    await expect(answer).rejects.toMatchObject({
      api: "a.b",
      v: "1.0",
      ret: ["CLOSED::x"],
      data: {},
      retType: -1,
    });
    expect(send).not.toHaveBeenCalled();
  }
});
