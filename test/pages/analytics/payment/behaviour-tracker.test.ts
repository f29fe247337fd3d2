/*
 * Checks what two builds of an analytics tracker send, by loading them into a bare page whose
 * clock is paused and reading the records that leave it. `bare` turns a script name and overrides
 * into page options, `open` also drops the automatic page view, and the helpers after it run a
 * command on the page and decode the records that result. Some tests wait for the records at the
 * collector instead. Reading the page's own list empties it, so a read covers just what was sent
 * since the one before, and the order of reads matters.
 */
import { describe, expect, test } from "vitest";
import { Sessions } from "../../../../devserver/services/account/sessions.ts";
import { paymentIdOf } from "../../../../devserver/services/payment/service.ts";
import { eventually, openMarketplace, type TestPage, userAgents } from "../../../support/index.ts";
import { noteRecordUrls, requestsAfter } from "./requests.ts";

const { marketplace, openBarePage, gotoBarePage, waitForRecords } = openMarketplace();

const pageUrl = "https://www.coinvera.com/bare";
const [main, newer] = ["vodupathlo", "vodupathlo-newer"];
/**
 * Zero-based positions in the comma-separated `data` value. In
 * `DW-COOKIE,#,u1,pageMonitor,a1.b2,...` position 2 is the user `u1` and position 4 the spm
 * `a1.b2`. Splitting at commas works because a comma inside a value is sent as `%2C`.
 */
const field = { session: 1, user: 2, action: 3, spm: 4, params: 8, pageId: 11 };

type Options = NonNullable<Parameters<typeof openBarePage>[0]>;

/**
 * `before` and `body` are taken out first, so they extend the defaults, while whatever remains in
 * `options` is spread last and replaces them. `call` looks up `VoduPathlo` at the time of each
 * command, so it can be defined before the tracker exists. The `a1` of the head and the `b2` of
 * the body give the `a1.b2` at the start of the expected spm values.
 */
const bare = (
  script: string,
  { before = "", body = "", ...options }: Options & { body?: string } = {},
): Options => ({
  url: pageUrl,
  head: '<meta name="data-aspm" content="a1"><style>body { margin: 0 }</style>',
  scripts: [script],
  clock: "paused",
  before: `${noteRecordUrls} call = (...command) => VoduPathlo.call(...command); ${before}`,
  body: `<body data-aspm="b2">${body}`,
  ...options,
});

/** With the automatic page view put aside. */
async function open(...args: Parameters<typeof bare>) {
  const page = await openBarePage(bare(...args));
  // Called for its side effect: it empties the list, so the next read starts from zero.
  await requestsAfter(page);
  return page;
}

const linesAfter = async (page: TestPage, script = "") =>
  (await requestsAfter(page, script)).map((url) => new URL(url).searchParams.get("data")?.split(",") ?? []);

/** "<action> <spm> <the parameters that are not common to all records>" of each line. */
const briefsAfter = async (page: TestPage, script = "") =>
  (await linesAfter(page, script)).map((fields) => {
    // Cuts each common parameter together with the separator before it, up to the next separator
    // or the end. `k=1^mPageState=^clientID=u` becomes `k=1`. The value match is lazy, since a
    // greedy one would swallow the parameters that follow.
    const params = fields[field.params]?.replace(
      /[;^]?(mBizScenario|mPageState|fullURL|ref|clientID)[=|].*?(?=[;^&]|__|$)/g,
      "",
    );
    // Trimming hides an empty field at either end but not one in the middle: an empty action with
    // spm `s` and `consume=0` gives `s consume=0`.
    return `${fields[field.action]} ${fields[field.spm]} ${params}`.trim();
  });

/**
 * Moves the paused clock on by `ms`, which fires the timers due in that span, and then returns the
 * briefs not yet read.
 */
async function briefsWithin(page: TestPage, ms: number) {
  await page.clock.runFor(ms);
  return briefsAfter(page);
}

/**
 * Masks random version 4 UUIDs. The `_1000` behind them is the paused clock's starting time, so an
 * id made at another moment stays unmasked and fails an exact comparison.
 */
const withoutIds = (text: string) =>
  text.replace(/[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}_1000/g, "#");

/**
 * `@` holds the place of the page's URL, which the test fills in, and `#` is what `withoutIds`
 * leaves of an id.
 */
const common = `mBizScenario=s 1^mPageState=^role_id=u1^fullURL=@^ref=-^clientID=#^chInfo=ch`;

// The builds differ in order: one puts its own parameters before the common ones, the other puts
// all but `cityid` after them. The value `a,\n b` must arrive as `a%2C b`, with the comma escaped
// and the line break gone.
test.each([
  [main, `lanInfo=en^k=a%2C b^cityid=7^${common}`],
  [newer, `cityid=7^${common}^lanInfo=en^k=a%2C b`],
])("%s: the page view is exact", async (script, params) => {
  const url = `${pageUrl}?cityId=7&laninfo=en&bizScenario=s%201&srcSpm=x.y.c.d&referPageId=p0`;
  // Several sources disagree here on purpose. `srcSpm` from the URL beats the one in
  // `window.name`, whose `referSPM` still counts because nothing else supplies it, and
  // `platformType` from the loader configuration (`web`) beats the one in `_to` (`less`).
  const page = await openBarePage(
    bare(script, {
      url,
      userAgent: `${userAgents.android} OrvqApp(OTHER/1.2)`,
      head: '<meta name="data-aspm" content="a1"><meta name="data-bizType" content="pay">',
      before: `window.name = "nameStorage:?PATHLO_REF_srcSpm=loses&PATHLO_REF_referSPM=x,y";
        CoinveraJSBridge = { startupParams: { chinfo: "ch" } };
        _to = { role_id: "u1", platformType: "less", sysInfo: { net: "4g" } };
        _pathlo_loader_cfg = Object.freeze({ mdata: { k: "a,\\n b" }, platformType: "web", quindarExpId: "e1" });`,
    }),
  );
  const [record] = await waitForRecords({ host: "collect.coinvera.com", path: "/spmRecord.json" });
  // Taking `data` out lets the remaining query be compared as a whole, so an additional query
  // parameter fails the test.
  const { data = "", ...rest } = Object.fromEntries(new URLSearchParams(record?.query));
  expect(rest).toEqual({ time: "1000", _input_charset: "utf-8" });
  const userAgent = `${userAgents.android.replace(",", "%2C")} OrvqApp(OTHER/1.2)`;
  expect(withoutIds(data)).toBe(
    `DW-COOKIE,#,u1,pageMonitor,a1.b2,x%2Cy,${pageUrl},x.y.c.d|p0,${params.replace("@", url)},ch,web,a1.b2_#,` +
      `${userAgent},H5,OTHER/1.2|chrome/126.0.0.0|android/14,x.y.c.d,p0,pay,,390,844,1,net=4g,e1`,
  );
  // The configuration was frozen, so a `pageId` can show up there only if the tracker put a new
  // object in its place. The unmasked ids are compared.
  expect(await page.evaluate("_pathlo_loader_cfg.pageId")).toBe(data.split(",")[field.pageId]);
});

test("3.1.10 sends an event line for a numeric id", async () => {
  // Shanghai is eight hours ahead of UTC, so the clock's 1000 ms plus the 40 below must read
  // `1970-01-01 08:00:01:40`, with the milliseconds unpadded.
  const page = await open(newer, { timezoneId: "Asia/Shanghai", userAgent: "UA" });
  await page.clock.runFor(40);
  await page.evaluate('call("setSysInfo", { net: "4g" }); call("set", { _spmId: "s" })');
  const [line = []] = await linesAfter(page, 'call("send", 12345, { k: "v" })');
  expect(withoutIds(line.join())).toBe(
    "D-AE,1970-01-01 08:00:01:40,#,,2,,#,,1000,12345,H5behavior,2,a1.b2_#,,,,,,,,,,,,,390x844x1,,,,UA,,,,net=4g,,,k=v^_spmId=s",
  );
  await eventually(() => marketplace.records.all.map(({ entries }) => entries[0]?.params)).toContain(
    "k=v^_spmId=s",
  );
});

describe.each([main, newer])("%s", (script) => {
  // Picks the expectation for the build under test. For two clicks with two `extraSpmIds` each,
  // `main` sends 2 lines with the ids as a parameter, while `newer` sends 6, three for each click.
  const either = <Value>(ofMain: Value, ofNewer: Value) => (script === main ? ofMain : ofNewer);

  test("operations", async () => {
    const page = await open(script);
    // The cases share one page and run in order, so settings and hooks outlive their case. The
    // hook that returns false goes on stopping clicks, which is why the other click cases come
    // before it, and the case that clears `server` has to be last.
    const cases: [string, string[]][] = [
      [
        'call("click", "c3.d4"); call("click", "c3:banner")',
        ["clicked a1.b2.c3.d4", "clicked a1.b2.c3 seedDesc=banner"],
      ],
      ['call("click", "a.b.c.d.e"); call("click")', ["clicked clicked", "clicked clicked"]],
      ['call("expo", "c3.d4", "up", { k: 1 })', ["exposure a1.b2.c3.d4 k=1"]],
      ['call("calc", "load", 5, { k: 1 })', ["timestamp calc k=1"]],
      ['call("info", { spmid: "c12", actionId: "x", params: ["p"] }); call("info", {})', ["x a1.b2.c12"]],
      ['call("error", { seedid: "s", mdata: { a: 1 }, params: { b: 2 } })', ["exception s a=1^b=2"]],
      ['call("set", { sysInfo: null }); call("info", { seedId: "s" })', ["s"]],
      ['call("time", "t"); call("info", { seedId: "s", timeKey: "t" })', [either("s consume=0", "s")]],
      ['call("send"); call("send", "own", { k: 1 }, "x")', ["clicked a1.b2", "own x k=1"]],
      [
        'const extra = { extraSpmIds: ["x", "y"] }; call("click", "c1", extra); call("click", "c1", extra)',
        either(Array(2).fill("clicked a1.b2.c1 extraSpmIds=x%2Cy"), Array(6).fill("clicked a1.b2.c1")),
      ],
      [
        'call("clickContent", "c1.d1", "scm", "ch", { k: 1 }); call("getChinfoChain")',
        either([], ["clicked a1.b2.c1.d1 k=1"]),
      ],
      [
        'call("click", "c1", "text", 5); call("expo", "c1.d1", null, null)',
        ["clicked a1.b2.c1", "exposure a1.b2.c1.d1"],
      ],
      [
        'for (const name of ["set", "info", "error", "remoteLog", "setSysInfo", "loadPlugins"]) call(name, null)',
        [],
      ],
      [
        'call("click", "c1", { k: Symbol() }); call("click", "c1", { k: "\\ud83d" })',
        ["clicked a1.b2.c1 k=\ufffd"],
      ],
      [
        'call("set", { paramPrefix: "p_" }); call("click", "c5.d1", { k: 1, p_j: 2 })',
        ["clicked a1.b2.c5.d1 p_k=1^p_j=2"],
      ],
      [
        'call("before", "click", (click) => { click.spmId = "c9"; return 0 }); call("click", "c1")',
        ["clicked a1.b2.c9"],
      ],
      ['call("before", "click", () => false); call("click", "c1")', []],
      [
        'call("before", "logPv", () => { throw 1 }); call("pageState", "paid")',
        ["pageMonitor a1.b2 cityid="],
      ],
      ['call("report", { spmId: "x.y", params: { cityid: "loses" } })', ["pageMonitor x.y cityid="]],
      ['call("set", { spmAPos: "" }); call("logPv", { cityid: 3 })', ["pageMonitor pageMonitor cityid=3"]],
      ['call("set", { server: "" }); call("logPv")', []],
    ];
    // The code serves as the failure message too, so a failing case names itself.
    for (const [code, expected] of cases) expect(await briefsAfter(page, code), code).toEqual(expected);
    expect(page.logs).toEqual(
      expect.arrayContaining([
        "VoduPathlo deprecated：calc 已废弃",
        "请填入埋点seedId或spmId",
        "VoduPathlo before fns: click stop propagation",
        "请配置Pathlo服务接收地址",
      ]),
    );
    // `main` does not know this method and logs so, whereas `newer` has it.
    expect(page.logs.includes("未找到方法：getChinfoChain")).toBe(script === main);
    await expect(page.evaluate('call("after", "set", () => {})')).rejects.toThrow("目标方法不支持该事件");
    // The hook that throws and the `Symbol` parameter must not surface as page errors. After the
    // throw the record still leaves; the click with the `Symbol` sends nothing.
    expect(page.errors).toEqual([]);
  });

  test("clicks are captured", async () => {
    // The `object` element lets the HTML parser keep links nested inside the outer link, which it
    // would otherwise close. `lastRecord` exposes record fields that the briefs do not show.
    const page = await open(script, {
      body: `<a id="outside"></a><a data-aspm-click="c8.d8"><div data-aspm="c7">
        <p id="plain"></p><object><a></a><i></i><a></a><a data-aspm-param="k=v=w^^j"><b id="third"></b></a></object>
        <p id="own" data-aspm-click="c5.d6" data-aspm-param="x^y" data-aspm-ab="1" data-aspm-entityid="e9"
          data-aspm-content data-anewChinfo="ch" data-ascm="s" onclick="event.stopPropagation()"></p>
        <textarea id="field"></textarea></div></a>`,
      before: "_to = { _beforePackFinalData(record) { window.lastRecord = record } }",
    });
    const fire = (id: string, type = "click") =>
      briefsAfter(
        page,
        `document.getElementById("${id}").dispatchEvent(new Event("${type}", { bubbles: true }))`,
      );
    expect([...(await fire("outside")), ...(await fire("plain"))]).toEqual([]);
    // The link around `third` is the third `a` inside the `object`, the `i` not counting, hence
    // `c7.3`. Of `k=v=w^^j`, the part after the second `=` and the empty item are dropped, and `j`
    // gets an empty value.
    expect(await fire("third")).toEqual(["clicked a1.b2.c7.3 k=v^j="]);
    expect(await fire("field")).toEqual(either([], ["clicked a1.b2.c7.1"]));
    // The element stops the event's propagation, yet the click is recorded, so the tracker has to
    // listen in the capture phase. Items without any `=` are keyed by position: `x^y` becomes
    // `0=x^1=y`.
    expect(await fire("own")).toEqual(["clicked a1.b2.c5.d6 0=x^1=y"]);
    // Has to follow the click on `own` directly, as `lastRecord` keeps just the latest record.
    expect(await page.evaluate("[lastRecord.abTest, lastRecord.entityId, lastRecord.param5]")).toEqual([
      true,
      "e9",
      either(undefined, "newChinfo=ch^scm=s"),
    ]);
    await page.evaluate('call("set", { eventName: "touchstart" })');
    // After the change of event a click sends nothing and a touch sends exactly one record, since
    // array lengths must match too.
    expect([await fire("own"), await fire("own", "touchstart")]).toMatchObject([[], [expect.anything()]]);
  });

  test("commands of the cache, a stub and the older logger run in order; the other build does nothing", async () => {
    // The cache holds a null and an incomplete command, and the stub's first callback throws;
    // neither may hold up what comes after. Of the three scripts the first one takes effect, as
    // the version checked below shows.
    const page = await openBarePage(
      bare(script, {
        scripts: [script, either(newer, main), script],
        before: `PathloCmdCache = [["send", "cached"], null, ["before", "nothing"], ["onReady", () => call("send", "last")]];
          stub = VoduPathlo = { _isInit: true, _readyToRun: [() => { throw 1 }, () => stub.call("send", "stub")] };
          BizLog = { call(...args) { window.toOlder = args }, _readyToRun: [() => BizLog.call("send", "older")] };`,
        body: `<script>VoduPathlo.after("start", () => call("send", "hook")); VoduPathlo.onReady(() => call("send", "ready"))</script>`,
      }),
    );
    const lines = await linesAfter(page);
    expect(lines.map((fields) => fields[field.action]).join()).toBe(
      "cached,last,stub,pageMonitor,older,hook,ready",
    );
    // The cached command runs before there is a session id, so its field is empty; by the third
    // line the id exists.
    expect([lines[0]?.[field.session], lines[2]?.[field.session]]).toEqual([
      "",
      expect.stringMatching(/_1000$/),
    ]);
    // The older logger's own `call` last received the command that disables it. The `older` event
    // appears among the tracker's lines, so by then `BizLog.call` led to the tracker.
    expect(await page.evaluate("[toOlder, VoduPathlo._v, __pathlo.starter === VoduPathlo]")).toEqual([
      ["config", { disabled: true }],
      either("3.1.2", "3.1.10"),
      true,
    ]);
    expect(page.errors).toEqual([]);
  });
});

test("exposures of blocks leave 400 ms apart, after 400 ms of quiet", async () => {
  const page = await open(main);
  await page.evaluate('call("expo", "c1"); call("expo", "c2")');
  await page.clock.runFor(100);
  await page.evaluate('call("expo", "c3")');
  const batches = [];
  // Counted from the last command, `c1` leaves at 800 ms (400 of quiet and one gap of 400), `c2`
  // at 1200 and `c3` at 1600. Had `c3` not restarted the wait, `c1` would already have left within
  // the first 799 ms.
  for (const ms of [799, 1, 399, 1, 400, 5000]) batches.push((await briefsWithin(page, ms)).join());
  expect(batches).toEqual(["", "exposure a1.b2.c1", "", "exposure a1.b2.c2", "exposure a1.b2.c3", ""]);
});

test("exposures that still wait leave with the page", async () => {
  const page = await open(newer);
  await page.evaluate(`call("expo", "c1"); call("expo", "c2");
    call("expo", "c3", "up", { rid: 1, n: 2 }, { actionId: "mergeExpose" }); dispatchEvent(new Event("pagehide"))`);
  // The clock does not move, so these records left during `pagehide` itself. The later read proves
  // that the timers do not send them again.
  expect(await briefsWithin(page, 0)).toEqual([
    "exposure a1.b2.c1",
    "exposure a1.b2.c2",
    "mergeExpose a1.b2.c3 exposed=rid|1:n|2",
  ]);
  expect(await briefsWithin(page, 5000)).toEqual([]);
});

test("merged exposures leave as one line a block, 300 ms apart", async () => {
  const page = await open(newer, {
    before: 'merge = (spm, extra) => call("expo", spm, "up", extra, { actionId: "mergeExpose" })',
  });
  await page.evaluate(`const item = { rid: "r", n: 1 };
    merge("c3", item); merge("c4", { n: 2 }); merge("c3", { rid: 7, n: 3 }); merge("c3", item)`);
  expect(await briefsWithin(page, 599)).toEqual([]);
  // Items are grouped by `rid`: `__` separates the groups and `&` the repeated items within one,
  // so the item merged twice gives `rid|r:n|1&n|1`. The 7 precedes `r` although it was added
  // later, which is how JavaScript objects order integer-like keys.
  expect(await briefsWithin(page, 1)).toEqual(["mergeExpose a1.b2.c3 exposed=rid|7:n|3__rid|r:n|1&n|1"]);
  expect(await briefsWithin(page, 300)).toEqual(["mergeExpose a1.b2.c4 exposed=rid|:n|2"]);
  // Sending emptied the block's list, so the next line carries just the new item, after the full
  // 600 ms again.
  await page.evaluate('merge("c3", { n: 4 })');
  expect(await briefsWithin(page, 600)).toEqual(["mergeExpose a1.b2.c3 exposed=rid|:n|4"]);
});

test.each([
  [false, ["up", "", "", "", "down", "", "up", "", "left", "", "right"]],
  [true, ["up", "", "", "", "", "", "", "", "", "", ""]],
])("an element is exposed when 70 %% of it come into view (once only: %s)", async (expoOnce, expected) => {
  const page = await open(newer, {
    body: `<div data-aspm="c1" data-aspm-expo hidden>x</div><div data-aspm="c2" data-aspm-expo></div>
      <div id="box" data-aspm="c3" data-aspm-expo style="position: absolute; width: 100px; height: 100px"></div>
      <style>html { overflow: hidden }</style>`,
  });
  // The hook goes in before `autoExpo` is switched on, because the first exposure comes at once,
  // without the clock moving. The hidden and the empty block would add offsets of their own here
  // if they counted as exposed.
  await page.evaluate(`offsets = []; call("after", "expo", ({ offset }) => offsets.push(offset));
    call("set", { autoExpo: true, expoOnce: ${expoOnce} })`);
  const taken = () => page.evaluate("offsets.splice(0).join()");
  const scrollTo = ([left, top]: number[]) =>
    page.evaluate(
      `box.style.left = "${left}px"; box.style.top = "${top}px"; box.dispatchEvent(new Event("scroll"))`,
    );
  const seen = [await taken()];
  // The box is 100 px square in a view of 390 by 844. At top 764, 80 % of it shows and it stays in
  // view; at 784, 60 % shows and it has left; at 774 exactly 70 % shows and it is exposed again.
  // The offset names the side it returns from: `down`, `up`, `left`, `right`.
  for (const place of [
    [0, 764],
    [0, 0],
    [0, 784],
    [0, 774],
    [0, -40],
    [0, -20],
    [-40, 0],
    [0, 0],
    [400, 0],
    [0, 0],
  ]) {
    await scrollTo(place);
    seen.push(await taken());
    // Within the pause, nothing is checked.
    await scrollTo([0, 2000]);
    // Ends the pause, so the next move is checked. If the move to 2000 had been noticed, the
    // return to the top after 764 would have counted as a new exposure instead of giving an empty
    // entry.
    await page.clock.runFor(300);
  }
  expect(seen).toEqual(expected);
});

test("the client id outlasts the session; refused storage costs only the client id", async () => {
  const ids = async (page: TestPage) => {
    // Clearing the list first drops the page view sent on loading, so the first line belongs to
    // this `logPv`.
    const [line = []] = await linesAfter(page, 'recordUrls.length = 0; call("logPv")');
    return { session: line[field.session], client: /clientID=(.*)/.exec(line[field.params] ?? "")?.[1] };
  };
  const page = await open(main);
  const first = await ids(page);
  // Moving the same page on keeps its storage, and the other build must pick up both ids from
  // there.
  await gotoBarePage(page, bare(newer, { url: `${pageUrl}/2` }));
  expect(await ids(page)).toEqual(first);
  await gotoBarePage(page, bare(main, { url: `${pageUrl}/3`, before: "sessionStorage.clear()" }));
  const later = await ids(page);
  expect([later.session === first.session, later.client === first.client]).toEqual([false, true]);

  // The getters throw on mere access to either storage. A session id is still made, but the record
  // then has no `clientID` at all.
  const refuse = `for (const name of ["localStorage", "sessionStorage"]) Object.defineProperty(window, name, { get() { throw 1 } })`;
  await gotoBarePage(page, bare(main, { url: `${pageUrl}/4`, before: refuse }));
  expect(await ids(page)).toEqual({ session: expect.stringMatching(/_\d+$/), client: undefined });
});

test("a page outside .com reports to the test collector", async () => {
  await open(main, { url: "http://www.coinvera.net/bare" });
  await waitForRecords({ host: "collect.test.coinvera.com" });
});

test.each([
  ["CommonJS", "module = { exports: {} }", "module.exports"],
  [
    "AMD",
    "define = (factory) => { window.factory = factory }; define.amd = {}",
    "!window.VoduPathlo && factory()",
  ],
])("under %s the tracker is the module's value", async (_, before, value) => {
  const page = await open(main, { before });
  // With AMD the tracker is created only when `factory` is called. If the global had been set as
  // well, the expression would be false and its `_v` undefined.
  expect(await page.evaluate(`[(${value})._v, window.__pathlo]`)).toEqual(["3.1.2", undefined]);
});

describe("the visitor's id", () => {
  test.each([
    ["signed in", "session", paymentIdOf("ada")],
    ["signed out", "none", ""],
  ])("in the marketplace's app the page view waits for it: %s", async (_, session, userId) => {
    marketplace.state(Sessions).set("session", { nick: "ada" });
    // Held before the page opens, so that the answer cannot arrive until `release`. The device id
    // is already present in `mdata` by then, which shows that the record is waiting for the user
    // alone.
    const release = marketplace.faults.hold("/-/container/gateway");
    const page = await openBarePage(
      bare(main, {
        url: "https://m.vendaro.com/bare",
        app: "app",
        scripts: ["gatx", main],
        cookies: { _session_: session },
      }),
    );
    await eventually(() => page.evaluate("VoduPathlo.mdata.utdid")).toBeTruthy();
    expect(await requestsAfter(page)).toEqual([]);
    release();
    const [record] = await waitForRecords({ path: "/spmRecord.json" });
    expect(record?.entries[0]).toMatchObject({ userId, params: expect.stringMatching(/^utdid=Ysimulated/) });
    expect(page.errors).toEqual([]);
  });

  test("a bridge that stays silent costs no record, and its late response still counts", async () => {
    // This bridge never answers; it hands its callback to the test as `respond`. The page view
    // must give up waiting within 5000 ms and leave with an empty user, and a later answer fills
    // in the records after it.
    const before =
      "skyvaleBridge = { call: (_, { successCallback }) => { respond = successCallback } }; respond = null";
    const page = await openBarePage(bare(main, { userAgent: "OrvqApp(SKVQ/1.0)", before }));
    const usersAfter = async (script?: string) =>
      (await linesAfter(page, script)).map((fields) => fields[field.user]);
    expect(await usersAfter()).toEqual([]);
    await page.clock.runFor(5000);
    expect(await usersAfter()).toEqual([""]);
    expect(await usersAfter('respond({ userId: "late" }); call("logPv")')).toEqual(["late"]);
  });

  // `response` is page code evaluated inside the bridge's `call`, so it can use the arguments:
  // `plugin + method` returns what the tracker asked for.
  const seller = (response: string) => `Breezel = { call(plugin, method, params, ok) { ok(${response}) } }`;
  // A user id counts if it is a string, also when the whole response is JSON text. A number, null,
  // a bridge that throws or no bridge at all leaves the field empty.
  test.each([
    [
      main,
      "SKVQ",
      "skyvaleBridge = { call: (name, { successCallback }) => successCallback({ userId: name }) }",
      "user_info",
    ],
    [main, "SKVQ", "skyvaleBridge = { call() { throw 1 } }", ""],
    [main, "SLVQ", seller("{ user_id: plugin + method }"), "SellvikgetUserInfo"],
    [newer, "SLVQ", seller("{ user_id: 1 }"), ""],
    [newer, "SLVK", seller(`'{"user_id":"s1"}'`), "s1"],
    [newer, "SLVK", seller("null"), ""],
    [newer, "LMR", "", ""],
  ])("%s in %s: %s", async (script, app, before, userId) => {
    const page = await openBarePage(bare(script, { userAgent: `OrvqApp(${app}/1.0)`, before }));
    // The clock has not moved, so these page views do not wait for a timeout, and comparing the
    // whole list makes sure that exactly one was sent.
    expect((await linesAfter(page)).map((fields) => fields[field.user])).toEqual([userId]);
  });
});
