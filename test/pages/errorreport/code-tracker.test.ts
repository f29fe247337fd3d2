/*
 * Runs the code tracker in a browser page and compares what reaches the collector with the exact
 * records expected. A test opens a bare page, calls the tracker's globals or dispatches events,
 * then makes it send by advancing the paused clock, by a blur, by hiding the page or by calling
 * `sendQueue`. The collector's records are polled and sorted before comparison, so the expected
 * lists are in alphabetical order and not in order of arrival. They also pile up over a test:
 * after a reload, the lists still contain what was received before it. Unsent errors live in
 * `localStorage.bat`, which the tests read to follow them from one visit to the next.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { CodeTrackRates } from "../../../devserver/services/error-logs/service.ts";
import { codeTrackSamplingPath } from "../../../src/shared/settings/error-reporting.ts";
import { type BarePage, eventually, openMarketplace, requested, setHidden } from "../../support/index.ts";

const { marketplace, openBarePage, gotoBarePage, waitForRecords } = openMarketplace();

/**
 * The two attributes give the position code that the messages carry: "a1z10-x/y" contributes the
 * part before the dash and the body adds "shop", which makes `spm=a1z10.shop`.
 */
const tracked: BarePage = {
  head: `<meta name="spm-id" content="a1z10-x/y">`,
  scripts: ["code-tracker"],
  body: `<body data-spm="shop">`,
};
/**
 * The test's options are spread last, so they replace the defaults even when they are undefined:
 * `clock: undefined` gives a running clock, and `head: ""` a page without the meta element.
 */
const open = (options: Parameters<typeof openBarePage>[0] = {}) =>
  openBarePage({ clock: "paused", ...tracked, ...options });
/**
 * A blur makes the tracker send at once, so a test needn't advance the paused clock to the next
 * periodic flush.
 */
const flush = (page: Page) => page.evaluate(`dispatchEvent(new Event("blur"))`);
const stored = async (page: Page) => JSON.parse(await page.evaluate("localStorage.bat"));

/** A channel's records at the collector, each as it was sent. */
const received = (channel = "1.1") =>
  marketplace.records
    .find({ path: `/codetrack.${channel}` })
    .flatMap(({ entries }) => entries.map(({ fields, count }) => [fields, count].flat().join("|")))
    .sort();

test("steps are timed and merged, and leave once the page has been ready for a while", async () => {
  // Both globals exist before the tracker runs. It has to take over the queue it finds, and a
  // later push of the same record merges with the early one into "early|2"; `batProxy` comes back
  // as `proxy=p`.
  const page = await open({ before: `tes_queue = [["k", "early"]]; batProxy = "p";` });
  await page.clock.runFor(100);
  await page.evaluate(`batTrack("load", { module: "cart", msg: "a|b;c 😀" })`);
  await page.clock.runFor(50);
  await page.evaluate(`{
    for (let i = 0; i < 1000; i++) batTrack("draw", "load");
    tes_queue.push(["k", "early"]);
    domTrack("banner", { id: 1 }, null);
    batIns.dom.mergeExtra({ ab: "B" });
  }`);
  // This brings the clock to 6,450 ms without a request. The next 5,100 ms take it to 11,550 ms,
  // by which time the first messages have left.
  await page.clock.runFor(6300);
  expect(requested(page, "/codetrack")).toEqual([]);
  await page.clock.runFor(5100);
  const [message] = await waitForRecords({ path: "/codetrack.1.4" });
  // The pattern is anchored at both ends, so it also fixes the order of the parameters. The hash
  // may be negative, and `ab=B` comes from the `mergeExtra` call on this channel.
  expect(message!.query).toMatch(/^msg=[^&]+&hash=-?\d+&spm=a1z10.shop&client=pc&token=\w{20}&proxy=p&ab=B$/);
  // A step's time runs from the step it names, or from "bat" by default: "load" came at 100 ms,
  // and "draw" 50 ms after "load". A thousand equal steps become one record with a count of 1000.
  // The message's own "|" and ";" turn into lookalikes, because those characters separate fields
  // and records.
  await eventually(() => [received(), received("1.3"), received("1.4")]).toEqual([
    ["bat|||||0|0|1", "draw|load||||50|0|1000", "load|bat|cart||a丨b；c 😀|100|0|1"],
    ["early|2"],
    ['banner|{"id":1}|||1'],
  ]);
});

test("uncaught errors and rejections are sent one by one when the page is hidden", async () => {
  const page = await open();
  // Three stacks are covered: one with positions in brackets, whose last frame has none, a missing
  // one, and one in the form "name@url". The two rejections give the same text, once as a string
  // and once as an object.
  await page.evaluate(`{
    const error = { stack: "Error: x\\n  at a (http://h/a.js:1:2)\\n  at b (http://h/b.js:3:4)\\n  at c" };
    dispatchEvent(new ErrorEvent("error", { message: "x", filename: "//h/??a,b,c", lineno: 1, colno: 2, error }));
    dispatchEvent(new ErrorEvent("error", { message: "no object" }));
    dispatchEvent(new ErrorEvent("error", { message: "y", error: { stack: "a@http://h/a.js:1:2\\nb@http://h/b.js:3:4" } }));
    for (const reason of ["no", { message: "no" }]) {
      dispatchEvent(new PromiseRejectionEvent("unhandledrejection", { promise: Promise.resolve(), reason }));
    }
  }`);
  await setHidden(page);
  // The slice drops the tracker's own "bat" record, which sorts before "jserror". The two equal
  // rejections stay apart with a count of 1 each, unlike steps, which merge. In the bracketed form
  // a frame keeps just its position and one without a position goes, while the "name@url" frames
  // stay whole.
  await eventually(() => received().slice(1)).toEqual(
    [
      "no object^^0^0^",
      "no^^0^0^",
      "no^^0^0^",
      "x^//h/??a,...,c^1^2^at a (1:2)^at b (3:4)",
      "y^^0^0^a@http://h/a.js:1:2^b@http://h/b.js:3:4",
    ].map((msg) => `jserror|bat|||${msg}|0|1|1`),
  );
});

/** Errors of which only one fits into a message. */
const longErrors = (...names: string[]) =>
  names.map((name) => `batTrack("${name}", { type: "error", msg: "x".repeat(1000) });`).join("");
/**
 * The last two fields tell errors from steps: an error ends in "|1|1", a step that happened once
 * in "|0|1". The name is the first field.
 */
const errorNames = () =>
  received().flatMap((record) => (record.endsWith("|1|1") ? record.split("|")[0] : []));

test("what didn't fit leaves on the next visit, and another tab's errors stay", async () => {
  const page = await open();
  const otherTab = await page.context().newPage();
  // `gotoBarePage` expects a page with these three lists, which a tab made directly from the
  // context lacks.
  await gotoBarePage(Object.assign(otherTab, { errors: [], logs: [], requestedUrls: [] }), {
    ...tracked,
    url: "http://www.vendaro.com/other",
  });
  await otherTab.evaluate(`${longErrors("c", "d")} batIns.bat.sendQueue()`);
  await eventually(() => stored(page)).toHaveProperty(["www.vendaro.com/other"]);
  // One message holds one long error, so "a" leaves and "b" is stored. Emptying the queue in
  // memory afterwards means that "b" can reach the collector only from storage.
  await page.evaluate(`${longErrors("a", "b")} batIns.bat.sendQueue(); bat_full_queue.length = 0`);
  await eventually(errorNames).toEqual(["a", "c"]);
  expect((await stored(page))["www.vendaro.com/other"].bat_full_queue).toHaveLength(1);

  const hourMs = 60 * 60_000;
  // The two reloads enclose the lifetime of an entry. At 23 hours "b" is still there and is sent,
  // and that visit saves the page's entry anew. The second reload comes 25 hours after that save,
  // so this entry has expired along with the other tab's older one.
  await page.clock.setSystemTime(23 * hourMs);
  await page.reload();
  await flush(page);
  await eventually(errorNames).toEqual(["a", "b", "c"]);
  expect((await stored(page))["www.vendaro.com/bare"].bat_full_queue).toEqual([]);

  await page.clock.setSystemTime((23 + 25) * hourMs);
  await page.reload();
  expect(await stored(page)).toEqual({});
});

test("thousands of errors and steps leave room in the page's storage and memory", async () => {
  const page = await open();
  // The keys "own 0", "own 1" and so on differ and can't merge, so a bound on the queue's length
  // has to hold them back. The last argument of `domTrack` asks for sending in full, which exempts
  // that queue. The equal "draw" steps lose nothing, as merging keeps their count at 5000.
  const lengths = await page.evaluate(`{
    for (let i = 0; i < 5000; i++) {
      dispatchEvent(new ErrorEvent("error", { message: "x".repeat(200) }));
      batTrack("draw");
      tesTrack("own " + i, [i]);
      domTrack("own", i, 0, 0, true);
    }
    [bat_full_queue, bat_queue, tes_queue, dom_full_queue].map(({ length }) => length <= 1000);
  }`);
  // What the page wants sent in full stays.
  expect(lengths).toEqual([true, true, true, false]);
  await flush(page);
  expect(await page.evaluate("localStorage.bat.length")).toBeLessThan(100_000);
  await eventually(() => received().filter((record) => record.startsWith("draw"))).toEqual([
    "draw|bat||||0|0|5000",
  ]);
});

test("each channel's unsent errors wait for the next visit", async () => {
  const page = await open();
  const track = (name: string) => `tesTrack("${name}", ["${name}", "x".repeat(1000)], true);`;
  await page.evaluate(
    `${longErrors("a", "b")} ${track("c")} ${track("d")} batIns.bat.sendQueue(); batIns.tes.sendQueue()`,
  );
  // With both queues emptied in memory, the second error of each channel has to come out of
  // storage after the reload.
  await page.evaluate("bat_full_queue.length = tes_full_queue.length = 0");
  await page.reload();
  await flush(page);
  await eventually(errorNames).toEqual(["a", "b"]);
  await eventually(() => received("1.3").map((record) => record[0])).toEqual(["c", "d"]);
});

test("what the tracker sends has no secrets", async () => {
  const page = await open({ url: "http://www.vendaro.com/bare?token=hush7" });
  // The secret comes in by several ways: a message, a file name, a header object, a query string
  // and a nested field. The fifty errors are more than one message takes, so some remain in
  // storage, where they are checked as well.
  await page.evaluate(`{
    dispatchEvent(new ErrorEvent("error", { message: "GET /?ticket=hush7 failed", filename: location.href, lineno: 7, colno: 5 }));
    tesTrack("k", [{ Authorization: "Bearer hush7" }, location.search]);
    for (let i = 0; i < 50; i++) batTrack("e" + i, { type: "error", msg: { url: location.href, token: "hush7" } });
  }`);
  await flush(page);
  expect(await page.evaluate("localStorage.bat")).toContain("e49");
  expect(await page.evaluate("localStorage.bat")).not.toContain("hush7");
  const errors = () => received().filter((record) => record.startsWith("jserror"));
  // Names stay and values go, so a reader still sees that there was a ticket or a token.
  await eventually(() => [...errors(), ...received("1.3")]).toEqual([
    "jserror|bat|||GET /?ticket= failed^http://www.vendaro.com/bare?token=^7^5^|0|1|1",
    '{"Authorization":""}|?token=|1',
  ]);
});

// Each setup breaks something the tracker reads or writes: access to storage throws, saving
// throws, or the saved or preset queues have the wrong shape. The last one even has an entry that
// throws while it is turned into JSON.
test.each([
  [
    "storage that is refused",
    `Object.defineProperty(window, "localStorage", { get() { throw new Error("no") } })`,
  ],
  ["storage that is full", `Storage.prototype.setItem = () => { throw new Error("full") }`],
  [
    "storage that holds nonsense",
    `localStorage.bat = '{"www.vendaro.com/bare":{"bat_full_queue":[7,null]},"x":1}'`,
  ],
  ["queues that hold nonsense", "bat_queue = 7; bat_full_queue = [null, [0, { toJSON() { throw 1 } }]]"],
])("with %s errors are sent all the same", async (_, before) => {
  const page = await open({ before });
  await page.evaluate(longErrors("a", "b"));
  // Each flush sends one message with room for one long error, so two are needed for "a" and "b".
  await flush(page);
  await flush(page);
  await eventually(errorNames).toEqual(["a", "b"]);
  expect(page.errors).toEqual([]);
});

test("periodic flushing waits for a sampling file that is late, and then goes by its rates", async () => {
  marketplace.state(CodeTrackRates).normal = { rare: 100, half: 1.5 };
  const release = marketplace.faults.hold(codeTrackSamplingPath);
  // The sampling file is held back, which could delay the page's load event, so opening waits for
  // the parsed document only. With random numbers fixed at 0.5, the outcome depends on the rates
  // alone: 1.5 lets "half" through and 100 stops "rare".
  const page = await open({
    before: `batSamplingFile = "//g.orvqcdn.com${codeTrackSamplingPath}"; Math.random = () => 0.5; __breezel__ = _BreezelReady = true;`,
    waitUntil: "domcontentloaded",
  });
  await page.evaluate(`for (const key of ["rare", "half", "half"]) tesTrack(key, [key])`);
  // Twenty seconds are well beyond the time at which the first test's messages had left, yet the
  // three records are still queued.
  await page.clock.runFor(20_000);
  expect(await page.evaluate("tes_queue.length")).toBe(3);
  release();
  // The callback `onBatSampling` disappears once the file has run, which shows that the rates have
  // arrived before the clock goes on.
  await eventually(() => page.evaluate("typeof onBatSampling")).toBe("undefined");
  await page.clock.runFor(10_000);
  // Two occurrences, one in 1.5 of which is sent, and which stand for the other key too.
  await eventually(() => received("1.3")).toEqual(["half|6"]);
});

test("a message waits while the browser is offline; without a position code none is sent", async () => {
  const page = await open({ head: "" });
  // "lost" is tracked before there is a position code. Setting one later doesn't bring it back, as
  // the final list has just "waited".
  await page.evaluate(`domTrackIme("lost"); setBatSpm("a.b")`);
  await page.context().setOffline(true);
  await page.waitForFunction("!navigator.onLine");
  await page.evaluate(`domTrackIme("waited")`);
  await page.context().setOffline(false);
  await eventually(() => received("1.4")).toEqual(["waited||||1"]);
});

test("the page logger carries the messages where there is one, long ones by POST", async () => {
  const page = await open({
    clock: undefined,
    head: `<meta name="data-spm" content="a1z10">`,
    before: "batUsePost = true",
    scripts: ["tallyx", "code-tracker"],
  });
  // The logger has to be ready before the record is tracked, since this test is about messages
  // that go through it.
  await page.waitForFunction("window.tallyx?.spm_ab");
  await page.evaluate(`tesTrackIme("k", ["x".repeat(5000)], true)`);
  const [record] = await waitForRecords({ path: "/codetrack.1.3", method: "POST" });
  expect(record!.entries).toMatchObject([{ gmkey: "EXP", msg: `${"x".repeat(5000)}|1`, spm: "a1z10.shop" }]);
});

test("through the page logger, a record that ends in a secret leaves the next ones alone", async () => {
  const page = await open({ clock: undefined, scripts: ["tallyx", "code-tracker"] });
  await page.waitForFunction("window.tallyx?.spm_ab");
  await page.evaluate(`{
    for (const text of ["GET /a?token=hush7", "next"]) tesTrack(text, [text], true);
    batIns.tes.sendQueue();
  }`);
  // The token is the last thing before the count and the next record. Its value has to end at the
  // separator: a removal that ran on would also swallow "|1;next|1".
  const [record] = await waitForRecords({ path: "/codetrack.1.3" });
  expect(record!.entries).toMatchObject([{ msg: "GET /a?token=|1;next|1" }]);
});

test("the module is a plain object of the page's functions, whichever copy installed them", async () => {
  const id = "@orvq/mui-bat/index";
  for (const scripts of [[], ["code-tracker"]]) {
    const page = await open({ clock: undefined, scripts, modules: [id] });
    // The block's last expression is what `evaluate` returns. Overwriting `tesTrack` would fail on
    // a real module namespace, whose exports are read-only. A `bat_queue` of length 1 shows that a
    // second copy doesn't add a second starting record.
    const facts = await page.evaluate(`{
      const tracker = modules["${id}"];
      const isShared = tracker.tesTrack === tesTrack;
      tracker.tesTrack = 1;
      [isShared, tracker.tesTrack, bat_queue.length];
    }`);
    expect(facts).toEqual([true, 1, 1]);
  }
});

test("the native module hands each call to its host, and reports it through the page logger", async () => {
  const id = "@orvq/mui-faultline-bat/index-native";
  // The proxy answers to whatever method name is called and notes it with its first argument, so
  // the test sees the calls to the host in their order.
  const page = await openBarePage({
    url: "http://www.vendaro.com/Shop/?a=1",
    before:
      "calls = []; RawBat = new Proxy({}, { get: (_, name) => (key) => calls.push(name + ' ' + key) }); Date.now = () => 1e12;",
    scripts: ["tallyx"],
    modules: [id],
  });
  await page.waitForFunction("window.tallyx?.send");
  const refused = await page.evaluate(`{
    const { ctkTrack, tesTrack, spyTrack } = modules["${id}"];
    ctkTrack("x", { type: "error" });
    tesTrack("k", ["k", "error"]);
    spyTrack("");
  }`);
  expect(refused).toBe(false);
  // Since "x" counts from "bat" and nothing has tracked that yet, "bat" is tracked and logged in
  // between. `spyTrack` with an empty key still reaches the host, but causes no `sendLog`, and so
  // three records follow and not four.
  expect(await page.evaluate("calls.join()")).toBe(
    "ctkTrack x,batTrack x,batTrack bat,sendLog bat,sendLog x,tesTrack k,sendLog k,spyTrack ",
  );
  const records = await waitForRecords({ path: "/faultline.3" }, 3);
  expect(records.map(({ entries: [entry] }) => `${entry!.url} ${entry!.message}`).sort()).toEqual([
    'http://www.vendaro.com/Shop/bat/vyzq_user_define_err {"monitorMsg":["bat","","","","",0,0]}',
    'http://www.vendaro.com/Shop/k/vyxa_error {"monitorMsg":["k","error"]}',
    'http://www.vendaro.com/Shop/x/vyzq_user_define_err {"monitorMsg":["x","bat","","","",0,1]}',
  ]);
});

test("the collector refuses a message that was changed on its way", async () => {
  const page = await openBarePage();
  // The message decodes to "a|1", and the hash given with it doesn't belong to that text.
  const response = await page.goto("http://stat.orvqlog.com/codetrack.1.1?msg=a%7C1&hash=1&spm=a.b");
  expect(response!.status()).toBe(400);
});
