/*
 * Checks the two native adapters by what reaches a stubbed app module or host. The stubs stand for
 * hosts of differing ability: a module with only the older functions, a host without
 * `callGavello`, and one that throws. Expected values are spelled out as the host receives them,
 * so a change in argument order or in the order of fields shows up here too.
 */
import { afterEach, expect, test, vi } from "vitest";
import { StatoraNatyx } from "./natyx";
import { StatoraRotemba } from "./rotemba";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test("an older engine's module, registered late, gets the older calls", () => {
  const gavello = { commit: vi.fn(), commitgvlq: vi.fn(), pageAppear: vi.fn(), pageDisAppear: vi.fn() };
  const sdk = StatoraNatyx.create();
  // No module exists yet: the record is lost without an exception, and the SDK must still find the
  // module once it is registered on the next line.
  expect([sdk.record("/lost"), sdk.setExposureView(1, 2, 3)]).toEqual([true, false]);
  vi.stubGlobal("natyx", { requireModule: (name: string) => name === "Gavello" && gavello });

  sdk.setPageSPM("a", "b");
  sdk.updatePageProperties({ k: 0, stored: 1 });
  sdk.enter({ pageUrl: "u?spm=1.2.3.4&scm=s", referrer: "r?spm=5.6.7.8", pageId: "p" }, { k: 1 });
  const arrival = { "spm-url": "1.2.3.4", "spm-pre": "5.6.7.8" };
  const view = expect.objectContaining({ k: 1, stored: 1, scm: "s", "spm-cnt": "a.b/p.0.0", ...arrival });
  expect(gavello.commit).toHaveBeenCalledWith("enter", "u", "u?spm=1.2.3.4&scm=s", view);
  // The `k: 1` of the first view belonged to that call alone, so the stored 0 is back.
  sdk.enter({ pageUrl: "u?spm=1.2.3.4&scm=s", referrer: "r?spm=5.6.7.8" });
  expect(gavello.commit.mock.lastCall?.[3]).toMatchObject({ k: 0, stored: 1 });

  sdk.updateNextPageProperties({ "spm-url": "x" });
  sdk.setMetaInfo("statora-exdata", { a: 1 });
  // The injected function runs before the extra data is added: "b=" becomes "b=2", then "b=2&a=1",
  // and is encoded last.
  sdk.setMetaInfo("statora-inject-record-gokey", ({ gokey }: { gokey: string }) => `${gokey}2`);
  sdk.record("/k", "EXP", "b=");
  const record = expect.objectContaining({ gokey: "b%3D2%26a%3D1", ...arrival });
  // The older functions take positional arguments. The page name "u" is still the one that the
  // page view set.
  expect(gavello.commitgvlq.mock.calls).toEqual([
    ["updateNextProp", -1, "", "", "", "", "", { "spm-url": "x" }],
    ["expose", "2201", "u", "", "/k", "", "", record],
  ]);

  // A page starts as hidden, so the first call does nothing; the second shows it, the third
  // repeats that, the fourth hides it. One call of each kind gets through.
  for (const name of ["pageDisappear", "pageAppear", "pageAppear", "pageDisappear"] as const) sdk[name]();
  expect([gavello.pageAppear.mock.calls, gavello.pageDisAppear.mock.calls]).toEqual([[[]], [[]]]);
});

test("a host without callGavello gets three kinds of call; a record without a position is sent with a warning", () => {
  const reportAnalytics = vi.fn();
  const warn = vi.spyOn(console, "warn");
  vi.stubGlobal("my", { reportAnalytics });
  const sdk = StatoraRotemba.create({ spmUrl: "old" });
  // Half a position counts as none, which brings the warning checked at the end.
  sdk.setPageSPM("a", "");
  // The new position takes the place of "old", which moves on to "spm-pre".
  sdk.updateNextPageProperties({ "spm-url": "new" });
  sdk.record("/k");
  sdk.enter();
  sdk.skipPage();
  sdk.pageAppear();
  expect(reportAnalytics.mock.calls.map(([name]) => name)).toEqual(["enter", "customAdvance", "enter"]);
  const { param } = reportAnalytics.mock.calls[1]![1];
  expect(Object.entries(param).slice(-3)).toEqual([
    ["spm-url", "new"],
    ["spm-pre", "old"],
    ["rotemba", "1"],
  ]);
  expect(warn.mock.calls[0]![0]).toMatch(/^please setPageSPM before record about \{"jsver"/);
});

test("a host that throws, and data that can't be serialised, don't reach the caller", () => {
  // Parsing "{" throws, so every call to the host fails.
  vi.stubGlobal("my", { callGavello: () => JSON.parse("{") });
  const error = vi.spyOn(console, "error");
  const sdk = StatoraRotemba.create();
  sdk.record("/k", "CLK", 5 as never);
  sdk.enter("a" as never, null as never);
  // `JSON.stringify` throws on a bigint, so this fails before the host is reached. With the record
  // and the page view that makes three printed errors.
  sdk.updatePageGvlqparam({ big: 1n });
  expect(error).toHaveBeenCalledTimes(3);
});

test("no operation hands on credentials", () => {
  // One mock takes the calls of both adapters, so the counts below are totals for the two.
  const toApp = vi.fn();
  const gavello = { enterEvent: toApp, commitgvlq: toApp, updatePageGvlqparam: toApp };
  vi.stubGlobal("my", { callGavello: toApp, reportAnalytics: toApp, call: toApp });
  vi.stubGlobal("navigator", { userAgent: "Brevano" });
  const own = { link: "https://www.vendaro.com/?id=5&token=SECRET", sid: "kept" };
  for (const sdk of [StatoraNatyx.create({ Gavello: gavello }), StatoraRotemba.create()]) {
    sdk.updateNextPageProperties(own);
    sdk.updatePageGvlqparam(own);
    sdk.updatePageProperties(own);
    sdk.updateSessionProperties(own);
    sdk.enter();
    sdk.record("/k", "CLK", own);
  }
  const handedOn = JSON.stringify(toApp.mock.calls);
  expect(handedOn).not.toContain("SECRET");
  // The counts guard against cleaning too much: the link must keep its `id` and lose only the
  // token. The "=" may arrive encoded, as in a gokey.
  expect(handedOn.match(/id(=|%3D)5/g)).toHaveLength(11);
  expect(handedOn.match(/kept/g)).toHaveLength(11);
});
