/*
 * Drives the whole SDK through `createSdk`, with a fake clock and a stubbed `tallyx` that collects
 * each record's arguments in `records`. Entries mostly wait for an idle moment, so a test makes
 * its calls first and then lets the timers run, usually through `sentTypes`, which also empties
 * the list.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createSdk } from "./sdk";

let records: string[][];
const connection = new EventTarget();

beforeEach(() => {
  // The clock stands at 7, which is the `ts=7` in the expected entries.
  vi.useFakeTimers({ now: 7 });
  // Without this function, idle work has to go by the fake timers, which `runAllTimers` can
  // finish.
  vi.stubGlobal("requestIdleCallback", undefined);
  vi.spyOn(navigator as any, "connection", "get").mockReturnValue(connection);
  records = [];
  vi.stubGlobal("tallyx", { record: (...args: string[]) => records.push(args) });
  vi.stubGlobal("VUZ_QUEUE", undefined);
  vi.stubGlobal("VUZ_QUENE", undefined);
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  document.querySelector("meta[name=vuz-config]")?.remove();
});

/** The types of the entries in each record that has left by now. */
function sentTypes() {
  vi.runAllTimers();
  // Emptying the list makes each call report only what has left since the previous one. The
  // pattern looks for `%3D` because the "=" inside an entry is encoded once more.
  return records
    .splice(0)
    .map(([, , body]) => [...body!.matchAll(/type%3D(\w+)/g)].map(([, type]) => type).join());
}

test("a record holds its entries, encoded twice, and then the settings", () => {
  document.head.insertAdjacentHTML(
    "beforeend",
    '<meta name="vuz-config" content="pid=a%20b&plugin_pv.autoPV=&x=%&y=1">',
  );
  vi.stubGlobal("VUZ_CONFIG", { zero: 0, off: false });
  vi.stubGlobal("VUZ_DISABLE_POST", true);
  vi.stubGlobal("mrv", {
    global: { recordingContexts: new Map([[1, { appKey: "k", recordingId: "r", isRecording: true }]]) },
  });
  const sdk = createSdk();
  // The argument "a" wins over the `type` in the data, the lone surrogate becomes U+FFFD, and null
  // and the date are dropped.
  sdk.log("a", { type: 0, text: "x|\uD83D", list: [1], no: null, date: new Date() });
  sdk.log();
  sdk.log("b", Object.freeze({}));
  vi.runAllTimers();
  expect(records).toEqual([["/vuz.1.1", "EXP", expect.any(String), "GET"]]);
  const first = encodeURIComponent("type=a&text=x%7C%EF%BF%BD&list=%5B1%5D&ts=7");
  // The bar between entries stays bare, while the one in the text is encoded twice. `off` is
  // missing because it is false, `y` because the broken `x=%` comes before it, and `plugin_pv`
  // because of its name. `mirrovo_id` comes last, since the first `log` sets it.
  expect(records[0]![2]).toMatch(
    new RegExp(
      `^msg=${first}\\|ts%3D7%26type%3Db&sdk_version=1.0.26&pv_id=\\w{20}&.*&pid=a%20b&zero=0&mirrovo_id=k%2Cr$`,
    ),
  );
  expect(sdk.getConfig("plugin_pv")).toEqual({ autoPV: "" });
});

test("entries are packed up to the limit, and leave before a setting changes", () => {
  const sdk = createSdk();
  // Two entries of one letter, and the bar between them.
  sdk.setConfig("maxUrlLength", 35);
  // `ts%3D7%26type%3Da` has 17 characters, so two entries and a bar make exactly 35. The long
  // entry exceeds the limit by itself and still leaves whole, in its own record.
  for (const type of ["a", "b", "c", "long".repeat(9), "d"]) sdk.log(type);
  expect(sentTypes()).toEqual(["a,b", "c", "long".repeat(9), "d"]);
  sdk.log("a");
  // The same value again is no change, so "a" stays pending and shares a record with "b".
  sdk.setConfig({ maxUrlLength: 35 });
  sdk.log("alone", {}, { combo: false });
  sdk.log("b");
  // This is a change, so "a,b" leaves at once, before any timer has run and without `uid`.
  sdk.setConfig("uid", 1);
  sdk.log("c");
  expect(records[0]![2]).not.toContain("uid");
  expect(sentTypes().sort()).toEqual(["a,b", "alone", "c"]);
});

test("queued calls run in order, despite a bad one, and wait for the required settings", () => {
  const log = (type: string) => ({ action: "log", arguments: [type] });
  window.VUZ_QUEUE = [
    (sdk: any) => sdk.setConfig("requiredFields", ["uid", "pid"]),
    { action: "nothing" },
    log("a"),
  ];
  const sdk = createSdk();
  // By now `push` runs its items immediately. The 0 counts as a set `uid`, so only `pid` still
  // holds the entries back.
  window.VUZ_QUENE?.push(log("b"), log("c"), { action: "setConfig", arguments: ["uid", 0] });
  expect(sentTypes()).toEqual([]);
  sdk.setConfig({ pid: "p" });
  expect(sentTypes()).toEqual(["a,b,c"]);
});

test.each([
  ["the connection", () => connection.dispatchEvent(new Event("change"))],
  ["the event that Safari has too", () => window.dispatchEvent(new Event("online"))],
])("offline, the latest 501 records wait for %s", (_, change) => {
  const onLine = vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  const sdk = createSdk();
  for (let body = 0; body < 600; body++) sdk.send(String(body));
  change();
  expect(sentTypes()).toEqual([]);
  onLine.mockReturnValue(true);
  change();
  vi.runAllTimers();
  // Of the bodies 0 to 599, the latest 501 are 99 to 599.
  expect([records.length, records[0]![2]]).toEqual([501, "99"]);
});

test("hooks change, cancel and delay calls", async () => {
  const sdk = createSdk();
  const fn = vi.fn();
  for (const result of [Promise.resolve(["late"]), undefined, ["other"], []])
    sdk.before<[string]>(fn, () => result)("own");
  await vi.runAllTimersAsync();
  // The promise's call comes last because it waits for a microtask. Undefined keeps the arguments,
  // and an empty array calls the function with none.
  expect(fn.mock.calls).toEqual([["own"], ["other"], [], ["late"]]);
});
