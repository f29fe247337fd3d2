/*
 * Checks how the options a page declares become the URL, the API name and the extra parameters of
 * its data requests, with globals stubbed where the environment decides.
 */
import { afterEach, expect, test, vi } from "vitest";
import { marketplaceData } from "../page-data/builds";
import { requestUrl, screenRequestOptions, withPageOverrides } from "./data-options";

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test("a forced URL takes over the page's query, but not its page id", () => {
  expect(requestUrl({})).toBe(location.href);
  // Both URLs have `y`: the page's 2 replaces the forced 0, while `zvh_pid=5` is dropped.
  vi.stubGlobal("_forceJumbrelReqUrl", "https://h.com/forced?x=1&y=0");
  expect(requestUrl({ url: "https://h.com/?zvh_pid=5&y=2" })).toBe("https://h.com/forced?x=1&y=2");
  vi.spyOn(console, "error").mockImplementation(() => {});
  expect(requestUrl({ url: "/relative" })).toBe("/relative");
});

test("single pages have options of their own; the last entry for a page wins", () => {
  const options = {
    gatxApiName: "default",
    handlerConfigByPage: [
      { pid: "123,456", gatxApiName: "first", bottomUrlPrefix: "//first" },
      { pid: "456", gatxApiName: "second", bottomQueryKeys: "a" },
    ],
  };
  // Page id 456 occurs in both `pid` lists, so both entries apply in order. The second replaces
  // the API name but sets no prefix, so `//first` stays.
  const own = { gatxApiName: "second", bottomUrlPrefix: "//first", pageUrlBottomQueryKeys: "a" };
  expect(withPageOverrides(options, "https://h.com/?zvh_pid=x-456")).toMatchObject(own);
  expect(withPageOverrides(options, "https://h.com/")).toEqual(options);
});

test("the page builder has parameters of its own", () => {
  const options = { handlerExtraParam: '{"a":1}', handlerExtraParamPreviewEnv: { a: 2 } };
  expect(screenRequestOptions(options, marketplaceData).extraParams).toEqual({ a: 1 });
  // The preview value replaces `handlerExtraParam` as a whole; the two are not merged.
  vi.stubGlobal("__systemPreviewEnv", "preview");
  expect(screenRequestOptions(options, marketplaceData).extraParams).toEqual({ a: 2 });
});
