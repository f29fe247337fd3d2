/*
 * Checks the SDK's core: settings, channel, derived classes and text helpers. `Common` serves
 * where no environment matters, and `StatoraWeb` where the commands for a page do. Those commands
 * are read back from `window.tallyx_queue`, which the tests share, so it is deleted after each
 * one.
 */
import { afterEach, expect, test, vi } from "vitest";
import { StatoraWeb } from "../web";
import { Common } from "./common";
import { getGmObj } from "./event-kinds";
import { getParamFromURL, getPVLogUrl, paramsToObj, simplifyURL } from "./text-forms";

afterEach(() => {
  vi.restoreAllMocks();
  delete window.tallyx_queue;
});

// Each row holds a key, a value and the expected refusal, where undefined means that the setting
// is accepted. The double spaces in two messages belong to the text.
test.each([
  ["statora-rhost-v", "//log.example.com/v.gif", undefined],
  ["statora-rhost-g", "log.example.com/a", undefined],
  ["statora-rhost-g", "log.example.com/v.gif", "sorry, metaValue of log.example.com/v.gif is not legality!"],
  ["statora-rhost-v", "my-log.example.com", "sorry, metaValue of my-log.example.com is not legality!"],
  ["statora-rhost-v", "example.com:80", "sorry, metaValue of example.com:80 is not legality!"],
  ["statora-exdata", "a=1", "sorry, type of a=1  must be object!"],
  ["statora-inject-record-gokey", 1, "sorry, type of 1  must be function!"],
  ["statora-channel", 1, undefined],
  ["other", 1, "sorry, statora do not support the metaKey of other"],
])("the setting %s = %s", (key, value, refusal) => {
  const error = vi.spyOn(console, "error");
  const sdk = Common.create();
  sdk.setMetaInfo(key, value);
  // A refused value must not be stored either. With nothing printed, `lastCall` is undefined,
  // which fits the accepted rows.
  expect([sdk.getMetaInfo(key), error.mock.lastCall?.[0]]).toEqual([refusal ? undefined : value, refusal]);
});

test("appending merges, updating replaces, and objects share no settings", () => {
  const sdk = Common.create();
  // Frozen, so a merge has to build a new object: writing into this one would leave `b` at 1.
  sdk.appendMetaInfo("statora-cpvdata", Object.freeze({ a: 1, b: 1 }));
  sdk.appendMetaInfo("statora-cpvdata", { b: 2 });
  expect(sdk.getMetaInfo("statora-cpvdata")).toEqual({ a: 1, b: 2 });
  sdk.updatePageProperties({ c: 3 });
  expect(sdk.getMetaInfo("statora-cpvdata")).toEqual({ c: 3 });
  expect(Common.create().getMetaInfo("statora-cpvdata")).toBeUndefined();
});

test("in a page, a page view is one command, and the page's properties stay as they are", () => {
  const sdk = StatoraWeb.create();
  sdk.updatePageProperties({ a: 1 });
  // `page_id` moves to the first argument of `sendPV`, while `k` stays in the second and must not
  // leak into `{ a: 1 }`.
  sdk.enter({ pageName: "home" }, { page_id: "p1", k: 1 });
  expect(window.tallyx_queue).toEqual([
    { action: "tallyx.setMetaInfo", arguments: ["statora-cpvdata", { a: 1 }, undefined] },
    { action: "tallyx.sendPV", arguments: [{ is_auto: false, page_id: "p1" }, { k: 1 }] },
  ]);
});

test("the channel replays cached publications, and a one-time handler doesn't hide the next", () => {
  const sdk = Common.create();
  const [once, always] = [vi.fn(), vi.fn()];
  // Plain objects inherit "constructor", so a lookup that took any value it found would get a
  // function here instead of a list.
  sdk.cachePubs("constructor", 1, 2);
  sdk.subscribeOnce("constructor", once).subscribe("constructor", always);
  sdk
    .publish("constructor", 3)
    .publish("constructor", 4)
    .unsubscribe("constructor", always)
    .publish("constructor", 5);
  // Only `always` gets the cached `[1, 2]`. Publishing 3 removes `once` in mid-publication, yet
  // `always` still gets its 3; 5 comes after it has unsubscribed.
  expect([once.mock.calls, always.mock.calls]).toEqual([[[3]], [[1, 2], [3], [4]]]);
  expect(() => sdk.subscribe("a", "x" as never)).toThrow(new TypeError("x is not a function"));
});

test("a derived class replaces fields and operations, and can be derived from again", () => {
  const Shop = StatoraWeb.extend({ _ENV: "shop", skipPage: vi.fn() }).extend({ pageName: "home" });
  const sdk = Shop.create({ spmUrl: "a.b.c.d" });
  expect(sdk).toBeInstanceOf(StatoraWeb);
  expect(sdk).toMatchObject({ _ENV: "shop", pageName: "home", spmUrl: "a.b.c.d", spmAB: ["0", "0"] });
  sdk.skipPage();
  // `create` puts a wrapper on the instance, so the mock itself is checked on the prototype.
  expect(Shop.prototype.skipPage).toHaveBeenCalledOnce();
});

test("the web adapter queues its commands, and leaves the caller's objects alone", () => {
  const sdk = StatoraWeb.create();
  // A lone surrogate can't be encoded in UTF-8, so `b` arrives as the replacement character,
  // `%EF%BF%BD`.
  sdk.record("/a.b", "CLK", { a: "x y", b: "\ud83d" });
  sdk.enter({ pageName: "home" }, Object.freeze({ page_id: "p1", k: 1 }));
  // Neither argument is usable, but the page view is still sent, with an empty `page_id`.
  sdk.enter(null as never, "k" as never);
  sdk.updateSessionProperties({ s: 1 });
  // A string can't be merged into this setting, so it adds no command to the four below.
  sdk.appendMetaInfo("statora-exdata", "refused");
  expect(window.tallyx_queue?.map((command) => [command.action, ...command.arguments!])).toEqual([
    ["tallyx.record", "/a.b", "CLK", "a=x%20y&b=%EF%BF%BD", "POST"],
    ["tallyx.sendPV", { is_auto: false, page_id: "p1" }, { k: 1 }],
    ["tallyx.sendPV", { is_auto: false, page_id: "" }, {}],
    ["tallyx.setMetaInfo", "_session_args", { s: 1 }],
  ]);
});

test("event kinds, pairs and URLs", () => {
  const gmkeys = ["CLK", "IMPEXP", 3001, 3000, 19999, "2101", "x"];
  // Unknown kinds fall back to 19999, and so does the string "2101", though that is the id of
  // `CLK`.
  expect(gmkeys.map((gmkey) => getGmObj(gmkey).id).join()).toBe("2101,2202,3001,19999,19999,19999,19999");
  // Only the first `=` splits a pair, and a pair without a key is dropped.
  expect(paramsToObj("a=1=2&b&=3")).toEqual({ a: "1=2", b: "" });
  // The last `spm` of the query wins, `xspm` doesn't count as one, and the fragment stays in the
  // value.
  expect(getParamFromURL("u?spm=1&xspm=2&spm=3#top?spm=4")).toBe("3#top");
  expect(simplifyURL("//a.com/p?_ntx_tpl=//b.com/x.js?v=1")).toBe("//b.com/x.js");
  expect(["//a.com/v.gif", "a.com"].map(getPVLogUrl)).toEqual([
    "https://a.com/v.gif",
    "https://a.com/vx.gif",
  ]);
});
