/*
 * Tests the client as a page sees it: outcomes, callbacks, waiting, added steps, settings and
 * installation. `clientWith` installs a fresh client and answers its H5 requests from a list, so
 * the order of the responses has to match the order of the requests. The tests share the page's
 * cookies, timers and `window.lib`, which is why cleanup after each one matters.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { eraseCookie } from "../../shared/cookies";
import { moduleBuild, newerBuild } from "./builds";
import { addMiddlewares } from "./client";
import { clientWith, success } from "./client-for-tests";
import type { Step } from "./types";

const params = () => ({ api: "gatx.common.getTimestamp" });
const refusal = { ret: ["FAIL_BIZ::没有"], data: {} };

beforeEach(() => {
  vi.spyOn(console, "error").mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  // A token left behind would shorten the wait that a later test measures.
  eraseCookie("_m_h5_tk");
});

test("without callbacks the promise has the outcome, with them it only fulfils", async () => {
  // One response is used up per request, in this order; the last two refusals serve the call with
  // a failure callback and the call without one.
  const { gatx } = clientWith([success, refusal, success, refusal, refusal]);
  await expect(gatx.request(params())).resolves.toMatchObject({ ...success, retType: 0 });
  await expect(gatx.request(params())).rejects.toMatchObject({ ...refusal, retType: -1 });

  const callback = vi.fn();
  const failed = vi.fn();
  await expect(gatx.request(params(), callback, failed)).resolves.toBeUndefined();
  await expect(gatx.request(params(), callback, failed)).resolves.toBeUndefined();
  await expect(gatx.request(params(), callback)).resolves.toBeUndefined();
  // The 0 is the success; the -1 is the last refusal, which reaches `callback` because no failure
  // callback was given. The refusal before it went to `failed`.
  expect(callback.mock.calls.map(([response]) => response.retType)).toEqual([0, -1]);
  expect(failed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ retType: -1 }));
});

test.each<[string, () => unknown, object]>([
  ["a string", () => "TIMEOUT::接口超时", { ret: ["TIMEOUT::接口超时"], retJson: -1 }],
  [
    "an error",
    () => {
      throw new Error("broken");
    },
    { ret: ["broken"], stack: [expect.stringContaining("broken")], retJson: -1 },
  ],
])(
  "a request that fails with %s before the response gives a failure of the common shape",
  async (_, response, failure) => {
    const { gatx } = clientWith([response]);
    // The listener throws as well, to show that its error does not replace the request's own
    // failure.
    gatx.errorListener = vi.fn(() => {
      throw new Error("the listener's own");
    });
    await expect(gatx.request({ ...params(), data: { a: 1 } })).rejects.toEqual(failure);
    // The listener gets the request as it was sent: `v` falls back to "*" and the data is already
    // JSON text.
    expect(gatx.errorListener).toHaveBeenCalledExactlyOnceWith({
      api: "gatx.common.getTimestamp",
      v: "*",
      data: '{"a":1}',
      retJson: failure,
    });
  },
);

test("a callback that throws on success is called again with its own error", async () => {
  const { gatx } = clientWith([success]);
  const callback = vi.fn().mockImplementationOnce(() => {
    throw new Error("mine");
  });
  await gatx.request(params(), callback);
  // With a single callback, that function also handles failures, so its own error comes back to
  // it.
  expect(callback).toHaveBeenLastCalledWith(expect.objectContaining({ ret: ["mine"], retJson: -1 }));
});

test.each([null, 5, [1], {}, { ret: null }, { ret: 5 }])(
  "%j in place of a response is retried three times, then fails as a response without a result",
  async (response) => {
    const { gatx, send } = clientWith([response]);
    await expect(gatx.request(params())).rejects.toEqual({ ret: [], retType: -1 });
    // One first attempt and three retries make four.
    expect(send).toHaveBeenCalledTimes(4);
  },
);

test.each<[string, string, Step, number]>([
  ["hangs", "", () => new Promise(() => {}), 3000],
  ["hangs, with a token from an earlier page", "t_1", () => new Promise(() => {}), 500],
  ["has its token and waits for the visitor", "", (next) => next().then(() => new Promise(() => {})), 0],
])("while the page's first request %s, the others go", async (_, token, step, expectedWaitMs) => {
  // The fake clock has to run before the client exists, because the waits and `Date.now` below are
  // measured on it.
  vi.useFakeTimers();
  document.cookie = `_m_h5_tk=${token}`;
  const { gatx } = clientWith([success]);
  const startTime = Date.now();
  let waitMs: number | undefined;
  // Not awaited, since this request never settles.
  gatx(params()).use(step).request();
  // This step runs only once the request is let through, so it records how long the first one held
  // it back: 3000 ms, 500 ms with an earlier token, or 0 when the first has already been through
  // `next`.
  const later = gatx(params()).use((next) => {
    waitMs = Date.now() - startTime;
    return next();
  });
  const response = later.request();
  // Goes well past the longest wait and also fires the timer inside the faked `send`.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(waitMs).toBe(expectedWaitMs);
  await expect(response).resolves.toMatchObject(success);
});

test("requests that start after the page's first one wait for its end, good or bad", async () => {
  let end!: (response: unknown) => void;
  const first = new Promise((resolve) => {
    end = resolve;
  });
  const { gatx, send } = clientWith([success]);
  // A `function` rather than an arrow, because the step finds its request in `this`. Only the
  // request marked `first` is held, and it then fails with "bad".
  gatx.middlewares.push(function (next) {
    return this.params.first ? first.then(() => Promise.reject("bad")) : next();
  });
  const failing = gatx.request({ ...params(), first: true });
  const waiting = gatx.request(params());
  expect(gatx(params()).__firstProcessor).toBeInstanceOf(Promise);
  // A request that did not wait would have reached `send` within this time.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(send).not.toHaveBeenCalled();
  end(undefined);
  await expect(failing).rejects.toMatchObject({ ret: ["bad"] });
  await expect(waiting).resolves.toMatchObject(success);
});

test("steps of pages: shared ones are copied when a request is made, own ones run for that request alone", async () => {
  const { gatx } = clientWith([success]);
  const own = vi.fn((next) => next());
  const shared = vi.fn((next) => next());
  const request = gatx(params()).use(own);
  // Pushed after the request was made, so that request must not run it; the one made below must.
  gatx.middlewares.push(shared);
  await request.request();
  expect([own.mock.calls.length, shared.mock.calls.length]).toEqual([1, 0]);
  await gatx.request(params());
  expect([own.mock.calls.length, shared.mock.calls.length]).toEqual([1, 1]);
  expect(() => gatx(params()).use(undefined as never)).toThrow("middleware is undefined");
});

test("a page's own step can retry the request", async () => {
  const { gatx } = clientWith([refusal, success]);
  // The step lets the request finish, looks at the result and, on a refusal, runs the sending
  // steps again. The second response then decides the outcome.
  const request = gatx(params()).use(async function (next) {
    await next();
    if (this.options.retJson!.retType === 0) return;
    return this.__sequence([
      this.__processToken,
      this.__processRequestUrl,
      this.__processUnitPrefix,
      this.middlewares,
      this.__processRequest,
    ]);
  });
  await expect(request.request()).resolves.toMatchObject(success);
});

test("settings are the client's own object, live and page-wide", async () => {
  const { gatx } = clientWith([success]);
  const { config } = gatx;
  config.prefix = "own";
  // The request class keeps the object it was given at creation, so changing a property works
  // while replacing the object has no effect.
  gatx.config = { prefix: "ignored" };
  const request = gatx(params());
  await request.request();
  expect(request.options.prefix).toBe("own");
});

test("a page without promises gets an error, and a client that says why", () => {
  const { gatx } = clientWith([success]);
  const { Promise: own } = window;
  try {
    // Without promises there is nothing to reject, so the call has to throw directly.
    Object.assign(window, { Promise: undefined });
    expect(() => gatx.request(params())).toThrow("当前浏览器不支持Promise");
  } finally {
    // Restored in `finally`, or a failed expectation would leave the remaining tests without
    // promises.
    window.Promise = own;
  }
  expect(window.lib!.gatx).toEqual({ ERROR: expect.stringContaining("Promise") });
  // The `ERROR` mark makes `addMiddlewares` refuse the client, with the message of the build
  // passed in.
  expect(() => addMiddlewares(window.lib!.gatx, moduleBuild)).toThrow("Gatx 初始化失败！请参考Gatx文档");
});

test("a new client takes the place of the old one, with the steps of its own build", () => {
  clientWith([success]).gatx.middlewares.push((next) => next());
  const { gatx } = clientWith([success], newerBuild);
  expect(window.lib!.gatx).toBe(gatx);
  // The step pushed onto the old client is gone, because each client starts with an empty list and
  // then gets its build's steps.
  expect(gatx.middlewares).toEqual(newerBuild.middlewares);
});
