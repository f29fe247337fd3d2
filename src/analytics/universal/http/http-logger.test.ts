/*
 * Drives the HTTP logger against a stubbed global `my` whose request function only collects what
 * it is given. A test therefore plays the host: it calls `success` on a collected request when the
 * response should arrive, and reads the logs back from the URLs. Without `getStorage` the first
 * collected request is the one for the device id, and logs queue behind it; with `stored` the id
 * is there at once and the first request is a log. Timers are fake, so the time limits pass only
 * when a test advances them.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { HostRequest } from "../../../platform/hosts/mini-program";
import { StatoraRotembaCoinvera } from "./http-logger";

let requests: HostRequest[];
const urls = () => requests.map(({ url }) => decodeURIComponent(url));
/**
 * Responds synchronously, so no request for the id is made and `requests[0]` is already a log.
 */
const stored = { getStorage: ({ success }: any) => success({ data: { cna: "kept" } }) };

/**
 * `host` is spread last, so a test can replace `request` or take it away with `undefined`.
 */
function createIn(host: object, options?: object) {
  vi.stubGlobal("my", { request: (request: HostRequest) => requests.push(request), ...host });
  const sdk = StatoraRotembaCoinvera.create(options);
  sdk.setPageSPM("a", "b");
  return sdk;
}

beforeEach(() => {
  requests = [];
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test("logs wait for the device id, and leave newest first with the position of that moment", () => {
  const setStorageSync = vi.fn();
  const sdk = createIn({ setStorageSync });
  const gokey = { n: 1 };
  // The record copies its gokey when called, so the change to 2 below must not show in this log.
  sdk.record("/first", "CLK", gokey);
  gokey.n = 2;
  // A key that starts with "/vx" is used as the path; "/first" above gets "/vx" put before it.
  sdk.record("/vx/second", "CLK", gokey);
  sdk.setPageSPM("a", "next");
  // The second statement holds the id: `tallyx.cna="id"` is cut at "=" and loses its quotes, which
  // leaves id. Both waiting logs leave during this call.
  requests[0]!.success!({ data: 'x;tallyx.cna="id";y' });
  expect(urls()).toEqual([
    "https://log.orvqlog.com/eg.js",
    expect.stringMatching(
      /\.com\/vx\/second\?logtype=2&cna=id&gokey=n=2&.*spm-cnt=a\.next\.0\.0\.\w+&gmkey=CLK$/,
    ),
    expect.stringContaining(".com/vx/first?logtype=2&cna=id&gokey=n=1&"),
  ]);
  expect(setStorageSync).toHaveBeenCalledWith({ key: "__ETAG__CNA__ID__", data: { cna: "id" } });
});

test("page views that wait for the device id keep the properties of their own page", () => {
  const sdk = createIn({ getSystemInfo: undefined });
  sdk.updatePageProperties({ item: 1 });
  sdk.enter({ pageName: "one" });
  sdk.updatePageProperties({ item: 2 });
  sdk.enter({ pageName: "two" });
  requests[0]!.success!({ data: 'x;tallyx.cna="id";y' });
  // The request for the id has neither field, hence the `undefined`; the page views follow in
  // reverse order.
  expect(urls().map((url) => /title=\w+|item=\d/g[Symbol.match](url)?.join())).toEqual([
    undefined,
    "title=two,item=2",
    "title=one,item=1",
  ]);
});

test("the parameters of a URL that a gokey holds unencoded are cleaned as such", () => {
  const sdk = createIn(stored);
  // The unencoded URL ends at its first "&" when the text is split, so its `code` and `token` look
  // like pairs of the gokey itself.
  sdk.record("/k", "CLK", "code=FAIL_BIZ&from=https://www.vendaro.com/?id=5&code=SECRET1&token=SECRET");
  expect(urls()[0]).toMatch(/&gokey=code=.*from=https:\/\/www.vendaro.com\/\?id=5&/);
  expect(urls()[0]).not.toContain("SECRET");
});

test("with a host that never responds, logs leave without an id, and one new attempt is made at a time", () => {
  const warn = vi.spyOn(console, "warn");
  const sdk = createIn({ getStorage() {}, getSystemInfo() {} });
  sdk.enter();
  // Three limits of 3000 ms run one after another: storage, the collector's script, the system
  // information. Only then does the page view leave.
  vi.advanceTimersByTime(9000);
  expect(warn).toHaveBeenCalledWith('statora日志请求"https://log.orvqlog.com/eg.js超时", 超时时长3000ms');
  expect(urls()[1]).toContain("/vx.gif?logtype=1&title=&cna=&statora&");
  // The time limit has already settled this request, so the late id is ignored and the next logs
  // still have none.
  requests[0]!.success!({ data: 'x;cna="late"' });

  sdk.record("/a");
  sdk.record("/b");
  vi.advanceTimersByTime(3000);
  // Requests 0 to 3 are the first try for the id, the page view, /a and /b; 4 is the single new
  // try that /a began.
  requests[4]!.success!({ data: 'x;cna="id"' });
  sdk.record("/c");
  const sent = urls().map((url) => /\/\w+\?logtype=2&cna=\w*|eg\.js/.exec(url)?.[0]);
  expect(sent.slice(2)).toEqual(["/a?logtype=2&cna=", "/b?logtype=2&cna=", "eg.js", "/c?logtype=2&cna=id"]);
});

test("a page view that waits for the system information keeps its own page", () => {
  const getSystemInfo = vi.fn();
  const sdk = createIn({ ...stored, getSystemInfo });
  // The stored id replaces the caller's `cna`, and the title is encoded twice: "a b" becomes
  // a%20b, then a%2520b.
  sdk.enter({ pageName: "a b", pageId: "p" }, { cna: "own", itemId: 1, sellerId: 2 });
  sdk.setPageSPM("a", "next");
  getSystemInfo.mock.lastCall![0].success({ version: "1", platform: "iPhone", appName: "VNDQ" });
  expect(requests[0]!.url).toMatch(
    /title=a%2520b&cna=kept&.*_p_os=ios&.*_p_pf=vndq&spm-cnt=a\.b%2Fp\.0\.0\./,
  );
  expect(requests[0]!.url).toContain(
    "_p_typ=pdp&_p_item=1&_p_ispdp=1&_p_typ=pdp&_p_slr=2&_p_isdpp=1&cna=kept&",
  );
  // The first response had a `version`, so it was kept and the host isn't asked again.
  sdk.enter();
  expect([getSystemInfo.mock.calls.length, requests.length]).toEqual([1, 2]);
});

test("a launch from the debugging tool marks the logs; settings choose host and request options", () => {
  // Trimmed and split at "_", the id gives three pieces, and the middle one, 007, becomes the work
  // number.
  const getLaunchOptionsSync = () => ({ query: { miniappDebugId: " x_007_y " } });
  const sdk = createIn(
    { ...stored, getLaunchOptionsSync },
    { _meta_info: { "statora-rhost-g": "//own.example" } },
  );
  sdk.setMetaInfo("statora-request-extinfo", { quiet: true });
  sdk.record("/k", "EXP", "", "POST");
  const marks = "statora_work_no=007&statora_track_debug_id=x_007_y&statora_flag=statora_test";
  expect(requests[0]).toMatchObject({
    url: "https://own.example/vx/k",
    method: "POST",
    dataType: "base64",
    _extInfo: { quiet: true },
    data: {
      logtype: "2",
      cna: "kept",
      gmkey: "EXP",
      gokey: expect.stringContaining(encodeURIComponent(marks)),
    },
  });
});

test("a host without a request function fails each log at once", () => {
  const warn = vi.spyOn(console, "warn");
  createIn({ ...stored, request: undefined }).record("/k");
  // The first warning comes from choosing the function, the second from finding that the fallback
  // is missing too.
  expect(warn.mock.calls).toEqual([['方法"request"不存在!'], ['方法"httpRequest"不存在!']]);
});
