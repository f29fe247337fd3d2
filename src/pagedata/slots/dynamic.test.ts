/*
 * Drives `Dynamic` through a stubbed `lib.gatx.request`, from finding the tags to putting content
 * in their places. Tags are requested in the order they are found, and that order decides both the
 * delays and whose answer wins. The count of scheduled requests lives on the window, which the
 * tests share; a finished fill sets it back to 0, so the next test starts without delay.
 */
import { afterEach, expect, test, vi } from "vitest";
import { Dynamic } from "./dynamic";

// The second test waits for real delays of 50 and 100 ms, which would never pass if the first
// one's fake clock stayed.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const tag = (appId: string) => ({ __data_source: "srtv", __data_param: { appId }, __data_url: "api" });

test("slots fill the places of their tags; their requests leave 50 ms apart", async () => {
  vi.useFakeTimers();
  const start = Date.now();
  const sent: [string, number][] = [];
  const request = async ({ data }: { data: { appId: string } }, success: (response: object) => void) => {
    sent.push([data.appId, Date.now() - start]);
    success({
      ret: ["SUCCESS::"],
      data: { resultValue: { [data.appId]: { ...data, success: true, data: [data.appId] } } },
    });
  };
  vi.stubGlobal("lib", { gatx: { request, config: {} } });
  // `list` holds a lone tag, so content replaces the whole array; `both` holds two, so each is
  // replaced inside it. The key "a.b" must survive as one key.
  const tree = { list: [tag("1")], both: [tag("2"), tag("1")], "a.b": { c: tag("3") }, text: "x" };
  const filled = vi.fn();
  Dynamic(JSON.stringify({ floor: tree }), "floor", filled, { plugins: "false" });
  await vi.advanceTimersByTimeAsync(1000);
  expect(filled).toHaveBeenCalledWith(
    { list: ["1"], both: [["2"], ["1"]], "a.b": { c: ["3"] }, text: "x" },
    [],
  );
  expect(sent).toEqual([
    ["1", 0],
    ["2", 50],
    ["1", 100],
    ["3", 150],
  ]);
});

test.each([
  ["the last one's content", true, 3],
  ["what the others got, when it has none", false, 1],
])("tags that ask for the same get %s; other parameters have their own", async (_, isLastGood, shared) => {
  let requests = 0;
  const request = async ({ data }: { data: { count: number } }, success: (response: object) => void) => {
    requests++;
    // When the third request, from `again`, fails, its question keeps [2, 1] from `few`, and both
    // places show that; when it succeeds, [2, 3] replaces it in both.
    const isGood = requests < 3 || isLastGood;
    const slot = isGood ? { success: true, data: [data.count, requests] } : { success: false };
    success({ ret: ["SUCCESS::"], data: { resultValue: { 7: slot } } });
  };
  vi.stubGlobal("lib", { gatx: { request, config: {} } });
  const counted = (count: number) => ({ __data_source: "srtv", __data_param: { appId: "7", count } });
  const filled = await new Promise((resolve) =>
    Dynamic({ few: counted(2), many: [counted(20)], again: counted(2) }, resolve, {
      plugins: "false",
      closeBackup: true,
    }),
  );
  expect(filled).toEqual({ few: [2, shared], many: [20, 2], again: [2, shared] });
});

test("data without tags comes back as it is, and missing data is refused at once", async () => {
  const data = { a: [1, { b: null }] };
  expect(await new Promise((resolve) => Dynamic(data, resolve))).toBe(data);
  // The default plugins finish synchronously, so the error is thrown by the call itself and
  // reaches no promise.
  expect(() => Dynamic(undefined, () => {})).toThrow("conf参数必须为json或json字符串");
  expect(() => Dynamic({}, "floor", () => {})).toThrow("'floor' is missing in data");
});
