/*
 * Drives the handler as the framework does, with a mock in place of the bridge, and checks the
 * messages that come out. Page stack, tap position, session properties and debug flag live in
 * modules, so they carry over from one test to the next; the order of the tests and the view ids
 * they pass are part of the setup. One test puts the SDK's own adapter in front, to check that
 * both ends agree on names and shapes.
 */
import { afterEach, expect, test, vi } from "vitest";
import { StatoraRotemba } from "../native/rotemba";
import { StatoraRotembaFrelmo } from "./handler";

// The adapter's state is one for the script context, so the first test has the mini-program's first page.

const commonData = { appId: 2021, currentPagePath: "pages/index/index", frelmoVersion: "2.8" };

/**
 * Each install also replaces the options that earlier handlers use, so a test's start parameters
 * hold until the next install.
 */
function install(startupParams: object = {}) {
  const send = vi.fn();
  const handler = StatoraRotembaFrelmo({ bridgeSend: send, startupParams });
  /** Returns what was sent for the call, by subType. */
  const call = (action: string, extData?: object, pagesViewIds = [99], callback?: () => void) => {
    // Without this, the result would include messages of earlier calls.
    send.mockClear();
    handler(action, commonData, { extData, pagesViewIds }, callback);
    // Of several messages with the same subType, the last one stays.
    return Object.fromEntries(send.mock.calls.map(([{ subType, extData }]) => [subType, extData]));
  };
  return { call, send };
}

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test("over three pages and back, each page view names the way that led to it", () => {
  const { call } = install({ spm: "s.t.a.rt", scm: "m", hostAppName: "pay" });
  const first = "MiniApp_2021.pages_index_index.0.0";
  const entered = call("enter", {}, [1]);
  expect(Object.entries(entered)).toEqual([
    ["updatePageName", { pageName: "2021_pages/index/index" }],
    [
      "updatePageProperties",
      {
        ...{
          hostAppName: "pay",
          spmId: first,
          "spm-cnt": first,
          "spm-url": "s.t.a.rt",
          _p_entry_flag: 1,
          scm: "m",
        },
        ...{ pageName: "2021_pages/index/index", currentPagePath: "pages/index/index", mini_app_id: 2021 },
        ...{ jsver: "statora_universal", lver: "frelmo_v1.1.5", _lver: "frelmo_v1.1.5", rotemba: "2" },
        ...{ _p_seid: expect.stringMatching(/^\w{16}$/), frelmoVersion: "2.8" },
      },
    ],
    ["updateNextPageProperties", { "spm-url": first, "spm-pre": "s.t.a.rt" }],
  ]);
  // The page swaps its default position for its own. The click then keeps the first two parts,
  // a.b, and adds spmC and spmD, which gives a.b.c1.d1. It has no logkey, so no record goes out.
  call("updatePageProperties", { "spm-cnt": "a.b.c.d" }, [1]);
  expect(call("click", { spmC: "c1", param: { spmD: "d1" } }, [1])).toEqual({
    updateNextPageProperties: { "spm-url": "a.b.c1.d1" },
  });

  const view = (spm: string, viewIds: number[]) =>
    call("enter", { "spm-cnt": spm }, viewIds).updatePageProperties;
  // A second view id means a page opened on top of the first. It takes the tap's position as
  // spm-url, and the first page's spm-url as spm-pre.
  const second = view("a.two.0.0", [1, 2]);
  expect(second).toMatchObject({ "spm-url": "a.b.c1.d1", "spm-pre": "s.t.a.rt" });
  expect(second).not.toHaveProperty("_p_entry_flag");
  // Nothing was tapped on the second page, so its own position becomes the third page's spm-url.
  expect(view("a.three.0.0", [1, 2, 3])).toMatchObject({ "spm-url": "a.two.0.0", "spm-pre": "a.b.c1.d1" });
  // Back on the first page with no position given, the one it set earlier holds against the
  // default.
  expect(view("", [1])).toMatchObject({ "spm-cnt": "a.b.c.d" });
});

test("it takes what the SDK sends through the host", () => {
  const { call } = install();
  const sent: any[] = [];
  vi.stubGlobal("my", { callGavello: (name: string, data: object) => sent.push(call(name, data, [4])) });
  const sdk = StatoraRotemba.create();
  sdk.setPageSPM("a", "b");
  sdk.enter({ pageName: "home" });
  sdk.record("/k", "CLK", "n=1");
  sdk.updateNextPageProperties({ "spm-url": "a.b.c.d" });
  sdk.updatePageGvlqparam({ n: 1 });
  expect(sent).toMatchObject([
    { updatePageName: { pageName: "home" }, updatePageProperties: { "spm-cnt": "a.b.0.0", funcId: "2001" } },
    { customAdvance: { eventId: "2101", pageName: "home", arg1: "/k", args: { gokey: "n%3D1" } } },
    { updateNextPageProperties: { "spm-url": "a.b.c.d" } },
    { updatePageGvlqparam: { n: 1 } },
  ]);
  // The SDK's updateNextPageProperties was also noted as a tap, so the page opened next has it as
  // spm-url.
  expect(call("enter", {}, [4, 5]).updatePageProperties["spm-url"]).toBe("a.b.c.d");
});

// 2500 lies below the custom range and becomes "19999"; 2950 lies within it and keeps its type;
// "own" is no number and passes as it is. Without a logkey or arg1 there is no record. An action
// with an id of its own ignores the given one, and empty plugin ids are skipped.
test.each([
  ["customAdvance", { arg1: "/k", eventId: 2500 }, "19999"],
  ["customAdvance", { arg1: "/k", eventId: 2950 }, 2950],
  ["customAdvance", { arg1: "/k", eventId: "own" }, "own"],
  ["customAdvance", { eventId: 2950 }, undefined],
  ["click", { logkey: "/k", eventId: 2950 }, "2101"],
  ["pluginComponentView", { pluginIds: ["", "p"] }, "2201"],
])("the event id of %s %j", (action, fields, eventId) => {
  expect(install().call(action, fields).customAdvance?.eventId).toBe(eventId);
});

test("pages with positions of their own, and JSON that is none", () => {
  expect(install({ launchParams: '{"customSpm":"YES"}' }).call("pageview")).toEqual({});
  const { call } = install({ launchParams: "{" });
  expect(call("pageview")).toHaveProperty("updatePageProperties");
  const log = vi.spyOn(console, "log");
  call("statoraDebug", { isDebug: true });
  expect(call("updatePageGvlqparam", { gvlqParamJson: "{" })).toEqual({});
  // Without a flag this turns the log off again, which the later tests would otherwise inherit.
  call("statoraDebug");
  expect(log.mock.calls.join("|")).toMatch(
    /^statoraDebugLog gvlqParamJson start --- \|\{"errorMsg".*\|--- end --- $/,
  );
});

test("credentials stay in the mini-program; a gokey is the SDK's, and clean", () => {
  const { call } = install({ miniappVtWsToken: "debugger" });
  const own = { link: "https://www.vendaro.com/?id=5&token=SECRET", gokey: "code%3DFAIL_BIZ", sid: "kept" };
  // The same fields go in at the top level, in param and in params, since the three actions read
  // different ones of these.
  const sent = ["click", "updatePageProperties", "updateNextPageProperties"].map((action) =>
    call(action, { logkey: "/k", ...own, param: own, params: own }),
  );
  expect(JSON.stringify(sent)).not.toContain("SECRET");
  const kept = { link: "https://www.vendaro.com/?id=5&token=", gokey: own.gokey, sid: "kept" };
  expect(sent).toMatchObject([
    { customAdvance: { args: { ...kept, miniappVtWsToken: "debugger" } } },
    { updatePageProperties: kept },
    { updateNextPageProperties: kept },
  ]);
});

test("session properties that were once too long stay refused", () => {
  const { call } = install();
  // The second call's long value is refused but stays in the merged session, so the short third
  // one is over the limit too.
  const sent = [{ a: 1 }, { b: "x".repeat(1024) }, { c: 1 }].map((fields) =>
    call("updateSessionProperties", fields),
  );
  expect(sent).toEqual([{ updateSessionProperties: { a: 1 } }, {}, {}]);
});

test.each([
  ["getPageAllProperties", [{ status: "timeout" }]],
  [
    "getPageSpmUrl",
    [
      { status: "timeout", spmUrl: "s" },
      { status: "success", spmUrl: "s" },
    ],
  ],
])("%s with a late response", (action, responses) => {
  vi.useFakeTimers();
  const { call, send } = install({ spm: "s" });
  const callback = vi.fn();
  call(action, {}, [99], callback);
  vi.advanceTimersByTime(300);
  // The mock's last call holds the response callback as its second argument; calling it now plays
  // a host that responds after the timeout.
  send.mock.lastCall![1]({ status: "success", spmUrl: "late" });
  expect(callback.mock.calls.flat()).toEqual(responses);
});
