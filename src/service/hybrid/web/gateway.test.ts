/*
 * Tests `gatx` and `isLogin` on a new layer each time, with a fake client in `window.lib` or none
 * at all. They cover the error codes, the conversion of strings, the loading of the client and the
 * visitor's state.
 */
import { expect, test, vi } from "vitest";
import type { HybridResult } from "../../../platform/contracts/hybrid";
import { openLayer, resultOf } from "../layer-for-tests";

/**
 * Just the members that `gatx` touches: `request`, `config` and the code for success.
 */
const useClient = (request: Function) =>
  vi.stubGlobal("lib", { gatx: { request, config: {}, RESPONSE_TYPE: { SUCCESS: 0 } } });

// A `retType` other than 0 is passed on as the code. The last two rows have none, so they get 6,
// even where the client hands over no response.
test.each([
  [{ ret: ["SUCCESS::调用成功"], retType: 0 }, 0],
  [{ retType: 1 }, 1],
  [{ retType: -1 }, -1],
  [{ ret: ["TIMEOUT::接口超时"], retJson: -1 }, 6],
  [undefined, 6],
])("the gateway's response %j has errorCode %i", async (response: HybridResult | undefined, errorCode) => {
  const request = vi.fn((_params, succeed, fail) => (response?.retType === 0 ? succeed : fail)(response));
  useClient(request);
  const { gatx } = openLayer();
  const result = await resultOf((callback) => gatx({ api: "a.b", param: { x: 1 }, timer: 50 }, callback));
  expect(result).toEqual({ ...response, errorCode });
  // `toEqual` skips undefined members, so the `param` that `gatx` blanks out needs no mention.
  expect(request.mock.lastCall![0]).toEqual({
    ...{ api: "a.b", data: { x: 1 }, timer: 50, timeout: 50, dataType: "jsonp" },
  });
});

test("strings become numbers and booleans only where nothing is lost", async () => {
  // "9007199254740993" is beyond the safe integers, "0086" would read back as "86", "1.50" is no
  // integer and "" would become "0". Strings directly in a list stay, but members of an object in
  // that list are converted.
  const data = {
    count: "12",
    back: "-3",
    order: "9007199254740993",
    phone: "0086",
    price: "1.50",
    on: "true",
    off: "false",
    empty: "",
    list: ["1", { id: "2" }],
    text: 'a:"5"',
  };
  const request = (_: object, succeed: Function) => succeed({ retType: 0, data });
  useClient(request);
  const { gatx } = openLayer();
  const result = await resultOf((callback) => gatx({ api: "a.b", isFormatString: true }, callback));
  expect(result.data).toEqual({
    ...data,
    ...{ count: 12, back: -3, on: true, off: false, list: ["1", { id: 2 }] },
  });
});

test("without a gateway client every call fails, and the next one loads it again", async () => {
  const orvq = openLayer();
  const scripts: (() => void)[] = [];
  // Keeps the completion callbacks, so that the test decides when each load ends.
  orvq._loadScripts = (_urls, done) => scripts.push(done);
  const call = () => resultOf((callback) => orvq.gatx({ api: "a.b" }, callback));
  // What a callback throws reaches the page in a later task, which doesn't come here.
  vi.useFakeTimers();
  // This call is first in the queue: its error must not keep the two behind it from their answers.
  orvq.gatx({ api: "a.b" }, () => {
    throw new Error("the page's own");
  });
  const failed = [call(), call()];
  // Three calls wait, yet they share one load.
  expect(scripts.length).toBe(1);
  // Ending the load with `window.lib` still unset is what a failed script looks like to the layer.
  scripts[0]!();
  await expect(Promise.all(failed)).resolves.toEqual([{ errorCode: 6 }, { errorCode: 6 }]);

  const loaded = vi.fn();
  orvq.event.add("gatx:loaded", loaded);
  // The failed load has cleared its flag, so this call starts a second one.
  const good = call();
  const request = (_: object, succeed: Function) => succeed({ retType: 0 });
  useClient(request);
  scripts[1]!();
  await expect(good).resolves.toEqual({ retType: 0, errorCode: 0 });
  expect(loaded).toHaveBeenCalledTimes(1);
});

// The message comes from `ret`, then from `data.ret`, and last from the fixed word.
test.each([
  [
    { errorCode: 0, data: { nick: "暖冬" } },
    { isLogin: true, nick: "暖冬" },
  ],
  [
    { errorCode: 2, ret: ["A::b"] },
    { isLogin: false, nick: "", errorMessage: "A::b" },
  ],
  [
    { errorCode: -1, data: { ret: "C" } },
    { isLogin: false, nick: "", errorMessage: "C" },
  ],
  [{ errorCode: 6 }, { isLogin: false, nick: "", errorMessage: "unknow" }],
])("after %j the visitor's state is %j", async (response, state) => {
  const orvq = openLayer();
  // `isLogin` looks `gatx` up on the layer, so replacing it here is enough. It also writes to the
  // result, hence the copy.
  orvq.gatx = (_params, callback) => callback?.({ ...response });
  await expect(resultOf(orvq.isLogin)).resolves.toEqual({ ...response, ...state });
});
