/*
 * Loads single builds of an error reporter into a bare page and compares the records they send,
 * down to the order of the fields. A test sees records in one of two ways: at the collector
 * through `waitForRecords`, or inside the page, where `stubBeacons` catches them and `takeBeacons`
 * or `takeQueries` hands over those caught since the last call. The first group covers what
 * differs between builds; the later ones cover business batches, the app's native logs, the
 * white-screen check, the older builds' page view and a logger built on top. Sampling is made
 * predictable by a fixed `Math.random`, and timing mostly by a paused clock.
 */
import { describe, expect, test } from "vitest";
import { parseQuery } from "../../../src/shared/urls/query.ts";
import { beaconQuery, stubBeacons, takeBeacons, takeQueries } from "../../support/faultline.ts";
import {
  type BarePage,
  eventually,
  openMarketplace,
  type PageOptions,
  userAgents,
} from "../../support/index.ts";

const { marketplace, openBarePage, waitForRecords } = openMarketplace();

/**
 * The escaped character in the query shows how a build treats the address: the expected
 * `origin_url` is the address as it stands, decoded, or encoded once more.
 */
const pageUrl = "http://www.vendaro.com/bare?a=%E5%95%86";
const olderBuilds = ["5.3.1", "5.1.25"];
const allBuilds = ["5.6.22", "5.6.28", "5.6.18", ...olderBuilds];

/** A bare page with one build. `Math.random` is fixed at 0.5; without a `config`, all is sent but the page view. */
function open(
  build: string,
  { config, before = "", ...options }: BarePage & PageOptions & { config?: object } = {},
) {
  // A sampling of 1 keeps each record, while at 1e9 a random number of 0.5 never draws the page
  // view. A test's `config` is spread last and can reverse either.
  const faultline2 = { sampling: 1, p_sampling: 1e9, ...config };
  // `before` comes after the fixed random number, so a test can replace it with its own. 5.6.22 is
  // the build whose script has no version in its name.
  return openBarePage({
    url: pageUrl,
    before: `g_config = ${JSON.stringify({ faultline2 })}; Math.random = () => 0.5; ${before}`,
    scripts: [build === "5.6.22" ? "faultline2" : `faultline2-${build}`],
    ...options,
  });
}

/**
 * Only the event is dispatched. The page itself stays, so a test can still read what it sent on
 * leaving.
 */
const leave = `dispatchEvent(new Event("beforeunload"))`;
/**
 * Reduces a query to its field names in order: "a=1&b=2" becomes "a b". A missing query gives an
 * empty string.
 */
const namesIn = (query = "") => query.replace(/=[^&]*/g, "").replace(/&/g, " ");

describe("what sets the builds apart", () => {
  const config = "sampling maxLogCount noPostAtIOS v p_sampling";
  // The two optional names bring their own trailing space, so leaving one out doesn't leave a
  // double space in a string that is compared exactly.
  const newer = (referrer: string, utdid: string) =>
    `screen ua orientation grey headlessType _version_ ${referrer}rtt downlink _v_type_ uniqId timeOrigin ${config} msg network deviceModel ${utdid}logSeq origin_url overview`;
  const older = `screen ua orientation grey contentVersion _version_ rtt _v_type_ downlink uniqId timeOrigin ${config} msg`;

  test.each([
    ["5.6.22", newer("referrer ", "utdid "), pageUrl],
    ["5.6.28", newer("referrer ", "utdid "), pageUrl],
    ["5.6.18", newer("", ""), pageUrl],
    ["5.3.1", `${older} network deviceModel logSeq origin_url`, decodeURI(pageUrl)],
    ["5.1.25", `network logSeq origin_url tesselVersion ${older}`, encodeURIComponent(pageUrl)],
  ])("a record of %s from inside the app", async (build, names, origin_url) => {
    // The page offers more than some builds report: a referrer, a container version and a content
    // version. The field lists then show which build picks up what; `tesselVersion`, for instance,
    // appears in 5.1.25 alone.
    const page = await open(build, {
      app: "app",
      device: "iphone",
      head: `<meta name="def-grey" content="grey=true,content=1.2">`,
      before: `TESSEL = { version: "1.4.7" }; Object.defineProperty(document, "referrer", { value: "http://a.b/?c" });`,
      body: "<p>Text</p>",
    });
    await page.evaluate(`Faultline2.push({ msg: "a&b 😀" })`);
    const [record] = await waitForRecords({ path: "/faultline.3" });
    // An exact comparison, so a field that moves, disappears or is added fails the test.
    expect(namesIn(beaconQuery(record!.body))).toBe(names);
    expect(record!.entries).toMatchObject([
      { msg: "a&b 😀", v: build, _version_: build, grey: "true", network: "WIFI", origin_url },
    ]);
    expect(page.errors).toEqual([]);
  });

  test("each has its own operations, also in the instances that its constructor makes", async () => {
    const core =
      "push log config setConfig watch reportError reportPerf reportGatx reportCustom set trigger markPerformance measurePerformance performanceMark enableFSP";
    const since53 = `${core} setJsErrorFilters updatePerformanceMark`;
    const since56 = `${since53} getConfig setMode getMode reportAnalysis reportBussiness pureReportCustom pureReportAnalysis pureReportQuenlo reportQuenlo putQuenlo closeQuenlo`;
    for (const [build, expected] of Object.entries({ "5.6.18": since56, "5.3.1": since53, "5.1.25": core })) {
      const page = await open(build);
      // The longest list is filtered by what a fresh instance has. A build with fewer operations
      // gives a shorter string, and one with an operation too many is noticed as well.
      const present = await page.evaluate(
        `"${since56}".split(" ").filter((name) => new Faultline2.constructor()[name]).join(" ")`,
      );
      expect(present).toBe(expected);
      expect(await page.evaluate("'seqLog' in Faultline2")).toBe(build === "5.6.18");
    }
  });

  // The rejected object has `own` itself and inherits `code`. Of these builds, 5.6.28 also prints
  // the inherited field and uses a sampling of 1 for rejections, whereas the older ones keep to
  // own fields and the page's 1.5. In 5.1.25 the record has no type.
  test.each([
    ["5.6.28", { message: 'unhandledrejection:{"own":1,"code":7}', type: "error", sampling: "1" }],
    ["5.3.1", { message: 'unhandledrejection:{"own":1}', type: "error", sampling: "1.5" }],
    ["5.1.25", { message: 'unhandledrejection:{"own":1}', type: undefined, sampling: "1.5" }],
  ])("%s reports an uncaught error, a rejection and the records before it", async (build, rejection) => {
    // An array under the reporter's name serves as a queue until the script runs. Its record has
    // to leave first, ahead of the error and the rejection that the body causes.
    const page = await open(build, {
      config: { sampling: 1.5 },
      before: `${stubBeacons} Faultline2 = [{ msg: "earlier" }];`,
      body: `<script>throw new Error("broken")</script>
        <script>Promise.reject(Object.assign(Object.create({ code: 7 }), { own: 1 }))</script>`,
    });
    await page.waitForFunction("sent.length === 3");
    const [earlier, error, rejected] = await takeBeacons(page);
    expect([earlier!.msg, error!.msg]).toEqual(["earlier", "Uncaught Error: broken"]);
    // `toMatchObject` wants an expected key to exist, even with the value undefined. Spreading
    // over `type: undefined` supplies it where the record has no type.
    expect({ type: undefined, ...rejected }).toMatchObject(rejection);
  });

  test.each(olderBuilds)(
    "%s sends inside the call, knows no modes and samples fewer types",
    async (build) => {
      // At a sampling of 100 a random number of 0.5 drops ordinary records, so what arrives is
      // exempt or has its own sampling. The clock never advances, so the records must have left
      // during the calls in spite of the PRELOAD mode.
      const page = await open(build, {
        clock: "paused",
        config: { sampling: 100, mode: "PRELOAD" },
        before: stubBeacons,
      });
      await page.evaluate(`{
      for (const type of ["invalidClick", "long-task", "api-perf", "perf"]) Faultline2.push({ msg: "x", type });
      Faultline2.push({ msg: "__PV", type: "perf" });
      Faultline2.reportCustom({ code: "c", message: "lacks success", sampling: 1 });
      Faultline2.reportCustom(custom = { code: "c", message: "m", success: false, sampling: 1 });
    }`);
      const types = (await takeBeacons(page)).map(({ type }) => type);
      // Four types pass without being sampled. The "__PV" record is dropped, and so is the first
      // custom report, which has no `success`; the second one passes with its own sampling of 1.
      expect(types).toEqual(["invalidClick", "long-task", "api-perf", "perf", "manual"]);
      // The reporter writes the type into the object the caller passed in, not into a copy.
      expect(await page.evaluate("custom.type")).toBe("manual");
    },
  );

  // In 5.3.1 the browser's "4g" replaces the record's own network, a circular message becomes
  // "[object Object]" and the later mark counts. In 5.1.25 the record's network stays, the circle
  // is named and the first mark counts.
  test.each([
    ["5.3.1", { network: "4g", utdid: "own", msg: "[object Object]" }, 200],
    ["5.1.25", { network: "own", utdid: "own", msg: '{"self":"__Circular_Reference_Object__"}' }, 100],
  ])("in %s a record's own fields, and a mark that is set twice", async (build, fields, mark) => {
    // A `p_sampling` of 1 brings in the page view, which is the record that carries the marks.
    const page = await open(build, {
      config: { p_sampling: 1, sfsp_enable: false },
      before: `${stubBeacons} Object.defineProperty(navigator, "connection", { value: { effectiveType: "4g" } });`,
    });
    await page.evaluate(`{
      const msg = {};
      msg.self = msg;
      Faultline2.push({ msg, network: "own", utdid: "own" });
      for (const time of [100, 200]) Faultline2.markPerformance("x", time);
      ${leave};
    }`);
    const [record, view] = await takeBeacons(page);
    expect(record).toMatchObject(fields);
    expect(JSON.parse(view!.__usertiming__!).mark).toEqual({ x: mark });
  });

  test("5.3.1 names itself in debug messages, and is silent on a page with a malformed URL", async () => {
    // The lone "%" can't be decoded, and 5.3.1 reports its address decoded, as the first test
    // shows. The result has to be silence and not an error in the page. `fwlz_debug` in the
    // address switches on the messages that are read below.
    const page = await open("5.3.1", { url: `${pageUrl}%&fwlz_debug`, before: stubBeacons });
    await page.evaluate(
      `Faultline2.push({ msg: "x" }); Faultline2.reportCustom({ code: "c", message: "m" })`,
    );
    expect(await takeBeacons(page)).toEqual([]);
    expect(page.logs).toContain("faultline上报方法reportCustom：success字段为必填字段");
    expect(page.errors).toEqual([]);
  });

  test.each([
    ["5.6.28", "20221221", "lastImg execCost version"],
    ["5.6.18", "20220812", "haveIgnoreAttr lastImg"],
  ])("the detector of %s is that of %s", async (build, version, lastMembers) => {
    const page = await open(build, {
      before: `addEventListener("faultline.fsp", ({ detail }) => { result = detail; })`,
    });
    // Stopping the detector makes it publish its result, so the test needn't wait for the page to
    // settle. The listener was added before the script ran and can't miss the event.
    await page.evaluate("_FWLZ_FSP.forceStop()");
    expect(await page.evaluate("_FWLZ_FSP.version")).toBe(version);
    // The pattern is tied to the end of the list, since it is the last members of the result that
    // tell the two detectors apart.
    expect(await page.evaluate("Object.keys(result).join(' ')")).toMatch(new RegExp(`${lastMembers}$`));
  });

  const upload = "entries name type sampling performance msg";
  test.each([
    ["5.6.22", `${config} network logSeq origin_url sfsp ${upload}`],
    ["5.6.18", `${config} network logSeq origin_url ${upload}`],
    ["5.3.1", `${config} network logSeq origin_url ${upload}`],
    ["5.1.25", `${upload} logSeq`],
  ])("the resource timings of %s", async (build, names) => {
    const page = await open(build, {
      config: { p_sampling: 1 },
      before: `${stubBeacons} Math.random = () => 0.1;`,
      // With a height, as a busy parser may show the element before its text.
      body: '<h1 style="height: 99px">A heading</h1>',
    });
    await page.evaluate(leave);
    // The page view comes first and the resource timings second, both released by leaving.
    const [, timings] = await takeQueries(page);
    // The comparison starts after `timeOrigin`, past the fields at the front of the record. From
    // there 5.1.25 has no configuration fields at all, and among these builds only 5.6.22 adds
    // `sfsp`.
    expect(namesIn(timings).split("timeOrigin ")[1]).toBe(names);
  });

  test.each([
    [
      "5.6.22",
      1,
      /&origin_url=http%253A[^&]+&msg=__BROWZO&t0=1&t1=2&t2=3&stack=t2%3D3&name=performance&type=browzo-perf&sampling=10$/,
    ],
    [
      "5.3.1",
      2,
      /&sampling=1&.*&msg=__PV&.*%26stti%3D7%26t2%3D3&.*&t0=1&t1=2&t2=3&name=performance&type=browzo-perf&sampling=10$/,
    ],
    ["5.1.25", 2, /&timeOrigin=\d+&dns=.*&t2=3&name=performance&type=browzo-perf&sampling=10&logSeq=\d+$/],
  ])("of two paint events of the group's browser %s passes on %d", async (build, count, form) => {
    // The records state a sampling of 10, and 0.05 lies below one in ten, where the usual 0.5
    // would not. The browser's window is a plain event target with the three timings that have to
    // turn up in the record.
    const page = await open(build, {
      device: "android",
      before: `${stubBeacons} Math.random = () => 0.05;
        browzo = { window: Object.assign(new EventTarget(), { performance: { t0: 1, t1: 2, t2: 3 } }) };`,
    });
    // The value set for "tti" appears as "stti" in the page view that 5.3.1 sends, next to the
    // browser's t2. Two equal events show whether a build stops after the first.
    await page.evaluate(
      `Faultline2.set("tti", 7); for (const _ of "ab") browzo.window.dispatchEvent(new Event("BacktracePaintReady"))`,
    );
    expect(await takeQueries(page)).toEqual(Array(count).fill(expect.stringMatching(form)));
  });

  test("of all builds in one combo the first stays in charge, and a storm of errors costs twenty records", async () => {
    // `reverse` changes an array in place, hence the copy. The combo then starts with 5.1.25,
    // which is the build expected to stay in charge.
    const ids = [...allBuilds]
      .reverse()
      .map((build) => (build === "5.6.22" ? "faultline2" : `faultline2-${build}`));
    const page = await open("5.1.25", {
      scripts: [],
      before: stubBeacons,
      body: ({ scripts }) => `<script src="${scripts(...ids, "login", "statora-loader")}"></script>`,
    });
    await page.evaluate(
      `for (let i = 0; i < 5000; i++) dispatchEvent(new ErrorEvent("error", { message: "no object" }))`,
    );
    // Twenty records for 5,000 errors show the limit, and their common version shows that none of
    // the later builds reports beside the first.
    expect((await takeBeacons(page)).map(({ v }) => v)).toEqual(Array(20).fill("5.1.25"));
    // The scripts behind the builds in the same combo must still run, so a build that finds
    // another in charge may not stop the file by throwing.
    expect(await page.evaluate("[typeof lib.login, g_statora_grey_launched > 0]")).toEqual(["object", true]);
    expect(page.errors).toEqual([]);
  });
});

describe("the business batch", () => {
  const path = "/faultline.business.datax";
  // Options replace `config` as a whole and aren't merged into it, so a test that passes its own
  // has to repeat `anaSampling` and `pid`.
  const openBatching = (options: Parameters<typeof open>[1] = {}) =>
    open("5.6.22", { clock: "paused", config: { anaSampling: 1, pid: "shop" }, ...options });

  test("leaves five seconds after its last record, with the page's fields once", async () => {
    const page = await openBatching({ config: { sid: "s1", anaSampling: 1, pid: "shop" } });
    await page.evaluate(`Faultline2.reportAnalysis({ code: "a;b&c", c1: "" })`);
    await page.clock.runFor(4000);
    // The second record, at 4,000 ms, starts the five seconds again: nothing is due at 5,000 ms,
    // and the batch leaves at 9,000 ms. The address changes between the records, which is why each
    // of them carries its own `origin_url`.
    await page.evaluate(`history.pushState(null, "", "/next"); Faultline2.seqLog("a string")`);
    await page.clock.runFor(4999);
    // Set one millisecond before the batch leaves, the value is still included, so the page's
    // fields are gathered when it is sent and not when a record is added.
    await page.evaluate(`Faultline2.setConfig({ collection_url: "shop/home" })`);
    await page.clock.runFor(1);
    const [batch] = await waitForRecords({ path });
    const query = beaconQuery(batch!.body);
    expect(namesIn(query)).toBe(
      "uniqId timeOrigin _version_ origin_url pid collection_url env cmap batchSize body",
    );
    const { body, env } = parseQuery(query);
    // Records are joined by ";", so one inside a value has to be escaped. The code "a;b&c"
    // contains both separators and must come back whole in the entries below.
    expect(body!.split(";").map(namesIn)).toEqual([
      "code c1 type logSeq origin_url batchNum",
      "msg logSeq batchNum",
    ]);
    expect(namesIn(env)).toMatch(/^screen ua .* v p_sampling sid anaSampling network$/);
    expect(parseQuery(env!).sid).toBe("s1");
    expect(batch!.entries).toMatchObject([
      { code: "a;b&c", type: "task", origin_url: pageUrl, pid: "shop", batchNum: "1" },
      { msg: "a string", origin_url: "http://www.vendaro.com/next", batchNum: "2" },
    ]);
  });

  // `length` sets the size of each record's code, so a test can reach either the limit on the
  // number of records or the one on their size.
  const fill = (count: number, length = 1) =>
    `for (let i = 0; i < ${count}; i++) Faultline2.reportAnalysis({ code: "x".repeat(${length}) });`;
  // Each row gives the batch sizes sent at once and those sent within the next five seconds. Of 32
  // records, 31 leave together and one waits. Two codes of 25,000 characters share a batch and the
  // third follows, whereas one of 60,000 fits no batch and is dropped without blocking the record
  // behind it.
  test.each([
    ["at its 31st record", fill(32), [31], [1]],
    ["in parts that fit", fill(3, 25_000) + leave, [2], [1]],
    ["without a record that fits nowhere", `${fill(1, 60_000)} ${fill(1)} ${leave}`, [1], []],
    ["at once while the page is being left", `${leave}; ${fill(1)}`, [1], []],
    [
      "when the app goes to the background",
      `${fill(2)} document.dispatchEvent(new Event("BZQ.Event.APP.Background"))`,
      [2],
      [],
    ],
  ])("leaves %s", async (_, steps, atOnce, later) => {
    const page = await openBatching({ app: "app", before: stubBeacons });
    const sizes = async () => (await takeBeacons(page)).map(({ batchSize }) => Number(batchSize));
    await page.evaluate(steps);
    // Taking the beacons also clears them, so the second check sees just what the following five
    // seconds add.
    expect(await sizes()).toEqual(atOnce);
    await page.clock.runFor(5000);
    expect(await sizes()).toEqual(later);
  });

  test("is complete again after a link has opened an app, or the browser has brought the page back", async () => {
    const page = await openBatching({ before: stubBeacons });
    const sizes = async () => (await takeBeacons(page)).map(({ batchSize }) => Number(batchSize));
    await page.evaluate(leave);
    // A second after the event the page is still there, so it wasn't left after all. Batching has
    // to resume: 62 records then make two batches of 31, where a page being left would send each
    // record by itself.
    await page.clock.runFor(1000);
    await page.evaluate(fill(62));
    expect(await sizes()).toEqual([31, 31]);
    await page.evaluate(`${fill(2)} ${leave}`);
    expect(await sizes()).toEqual([2]);
  });
});

describe("the app's native logs", () => {
  // A record becomes a pair of the native method, which is the last part of its path, and the
  // parsed arguments.
  const logged = () =>
    marketplace.records
      .find({ path: /BZQ(Skelvo|NativeLog)/ })
      .map(({ path, body }) => [path.split("/").pop(), JSON.parse(body)]);

  test("take phases, stages and entries", async () => {
    const page = await open("5.6.22", { app: "app", config: { nick: "an", uniqId: "u1" } });
    // Each call waits for the one before, because it needs the id that the callback delivers. The
    // stage comes back as `stageID` but is passed on as `stageId`.
    await page.evaluate(`(async () => {
      const { phaseID } = await new Promise((done) => Faultline2.reportCustom({ mode: ["quenlo"], code: "open" }, done));
      const { stageID } = await new Promise((done) =>
        Faultline2.pureReportQuenlo({ code: "load", quenloLayer: "stage", phaseID, cost: 12 }, done));
      await new Promise((done) => Faultline2.reportQuenlo({ code: "shown", stageId: stageID, message: { a: 1 } }, done));
      Faultline2.closeQuenlo({ phaseID, property: { ok: 1 } });
    })()`);
    const closing = { phaseID: "phase-1", property: { ok: 1 } };
    const ext = { pureMessage: { a: 1 }, extMessage: { uuid: "u1", nick: "an" } };
    // Phases and stages share one counter, hence "phase-1" and then "stage-2". A field such as
    // `cost` moves into the stage's properties. Closing takes two calls with the same arguments,
    // the properties first and then the end of the phase.
    await eventually(logged).toEqual([
      ["BZQSkelvo.startPhase", { phaseName: "open", property: {} }],
      ["BZQSkelvo.startStage", { stageName: "load", phaseID: "phase-1", property: { cost: 12 } }],
      [
        "BZQNativeLog.write",
        { event: "shown", level: "Info", id: "stage-2", parentId: "", errorCode: "", errorMsg: "", ext },
      ],
      ["BZQSkelvo.addProperties", closing],
      ["BZQSkelvo.finishPhase", closing],
    ]);
  });

  test("report a failure once, and not to the page's error handling", async () => {
    const page = await open("5.6.22", { app: "app" });
    // The app's log endpoint answers with status 500, so the first report fails on the way; the
    // second fails because its phase doesn't exist.
    marketplace.faults.set("/-/container/log", { response: { status: 500 } });
    await page.evaluate(
      `results = []; Faultline2.reportQuenlo({ code: "c" }, null, ({ ret }) => results.push(ret))`,
    );
    await page.waitForFunction("results.length");
    await page.evaluate(
      `Faultline2.pureReportQuenlo({ code: "c", quenloLayer: "stage", phaseID: "unknown" }, (...all) => results.push(all))`,
    );
    // An exact list shows that each callback ran once. The writing error passes on the app's
    // reason, and the unknown phase calls back without arguments.
    await eventually(() => page.evaluate("results")).toEqual([["HY_EXCEPTION"], []]);
    expect(page.errors).toEqual([]);
  });

  test("show what the page's callback throws", async () => {
    const page = await open("5.6.22");
    // Outside the app the callback gets nothing to read `phaseID` from, so it throws. The
    // exception has to be visible in the console without becoming an uncaught error, which the
    // reporter would pick up as the page's.
    await page.evaluate(`Faultline2.reportCustom({ mode: ["quenlo"], code: "c" }, (phase) => phase.phaseID)`);
    expect(page.logs.join()).toMatch(/TypeError: .*phaseID/);
    expect(page.errors).toEqual([]);
  });

  const tooOld = "Vendaro app版本较低无法上传quenlo,仅支持10.16.10以上版本";
  // The app's 10.12.0 is below the 10.16.10 that the message asks for, as 12 is less than 16.
  // Opening a phase still works in the old Android app but gives null on the iPhone. A browser
  // without the app adds a message about the missing environment.
  test.each([
    [`${userAgents.android} OrvqApp(VNDQ/10.12.0) Breezel/9.1.0`, { phaseID: "phase-1" }, [tooOld]],
    [`${userAgents.iphone} OrvqApp(VNDQ/10.12.0) Breezel/9.1.0`, null, [tooOld]],
    [userAgents.android, null, ["quenlo上报无Breezel环境", tooOld]],
  ])("are missing in %s", async (userAgent, response, messages) => {
    const app = userAgent.includes("Breezel") ? "app" : undefined;
    // The messages are printed only with the debug switch in the address.
    const page = await open("5.6.22", { app, userAgent, url: `${pageUrl}&fwlz_debug` });
    await page.evaluate(`Faultline2.reportQuenlo({ code: "c" })`);
    expect(
      await page.evaluate(`new Promise((done) => Faultline2.pureReportQuenlo({ code: "c" }, done))`),
    ).toEqual(response);
    expect(page.logs.filter((line) => line.includes("quenlo"))).toEqual(messages);
  });
});

describe("the white-screen check", () => {
  const image = `<img width=90 height=90 src="data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>">`;
  // The part that the reports of an unpainted page have in common; a row adds the fields that its
  // case is about.
  const blank = {
    code: "faultline_white_screen",
    message: "textRendered: false",
    type: "manual",
    sampling: "1",
  };
  const root = { rootElementId: "root" };

  // A row names the build, its `whiteScreen` settings, the body and the records expected. With a
  // root element named, text outside it doesn't count. The emoji row needs exact lengths: "<!-- "
  // and 19,994 dashes make 19,999 characters, so a cut at 20,000 splits the emoji's two halves,
  // and the lone half arrives as U+FFFD. In the password row just the values go, and the markup
  // around them stays.
  test.each([
    ["a blank page", "5.6.28", {}, "<p hidden>Hidden</p>", [{ ...blank, d2: "img: false", c1: "false" }]],
    ["images alone", "5.6.28", {}, image, [{ ...blank, d2: "img: true" }]],
    ["a drawn page", "5.6.28", {}, "<p>Text</p>", []],
    [
      "a browser that knows no paints",
      "5.6.28",
      {},
      "<script>performance.getEntriesByName = undefined</script>",
      [{ ...blank, d1: "fcp: undefined" }],
    ],
    ["an empty root", "5.6.28", root, "Header<div id=root></div>", [blank]],
    ["a hidden root", "5.6.28", root, "<div id=root hidden>Text</div>", [blank]],
    [
      "a missing root",
      "5.6.28",
      root,
      "Text",
      [{ message: "没有查找到id为：root 的节点！", d1: "fcp: not-exec" }],
    ],
    [
      "markup that is cut through an emoji",
      "5.6.28",
      { uploadInnerHtml: 1 },
      `<!-- ${"-".repeat(19_994)}😀-->`,
      [{ html: `<!-- ${"-".repeat(19_994)}\uFFFD` }],
    ],
    [
      "markup with a password",
      "5.6.28",
      { uploadInnerHtml: 1 },
      `<input type="password" value="p0"><meta name="csrf-token" content="p0"><a hidden href="/?ticket=p0"></a>` +
        `<script>shop = { token: "p0", id: 7 }</script>`,
      [
        {
          html:
            `<input type="password" value=""><meta name="csrf-token" content=""><a hidden="" href="/?ticket="></a>` +
            `<script>shop = { token: "", id: 7 }</script>`,
        },
      ],
    ],
    ["a page that switched it off", "5.6.28", { enable: 0 }, "", []],
    ["another build", "5.6.22", {}, "", []],
  ])("%s", async (_, build, whiteScreen, body, records) => {
    const page = await open(build, { clock: "paused", config: { whiteScreen }, before: stubBeacons, body });
    // Nothing may be reported in the first 8,000 ms. The next 2,010 ms go just past ten seconds,
    // and leaving then releases what is still waiting. The array match also compares lengths, so
    // an empty list means no record at all.
    await page.clock.runFor(8000);
    expect(await takeBeacons(page)).toEqual([]);
    await page.clock.runFor(2010);
    await page.evaluate(leave);
    expect(await takeBeacons(page)).toMatchObject(records);
  });

  // `c1` is "true" for a check brought forward by leaving and "false" for the one that ran on
  // time. A page left before its load event gets no report, even after the eleven seconds that
  // follow.
  test.each([
    ["that has loaded is checked", `<script>onload = () => ${leave}</script>`, [{ ...blank, c1: "true" }]],
    ["that is still loading never is", `<script>${leave}</script>`, []],
  ])("a page left early %s", async (_, body, records) => {
    const page = await open("5.6.28", { clock: "paused", before: stubBeacons, body });
    await page.clock.runFor(11_000);
    expect(await takeBeacons(page)).toMatchObject(records);
  });
});

describe.each(olderBuilds)("the page view of %s", (build) => {
  // The markup is placed between single quotes inside the script, so it mustn't contain any
  // itself.
  const add = (html: string) => `document.body.insertAdjacentHTML("beforeend", '${html}')`;
  const block = '<div style="height: 300px">Goods</div>';
  // Unlike `openBatching`, this merges the test's `config` into the default, so `p_sampling` stays
  // at 1 unless a row changes it.
  const openViewed = ({ config, ...options }: BarePage & PageOptions & { config?: object } = {}) =>
    open(build, {
      clock: "paused",
      config: { p_sampling: 1, ...config },
      // The paused clock has no navigation timing.
      head: "<script>performance.timing = { navigationStart: 1e12 }</script>",
      before: `${stubBeacons} results = []; addEventListener("faultline.fsp", ({ detail }) => results.push(detail));`,
      ...options,
    });

  test("follows the last addition of significance, once the page is quiet", async () => {
    const page = await openViewed({ body: block });
    await page.clock.runFor(1000);
    const addedAt = await page.evaluate<number>(`${add(block)}; performance.now()`);
    await page.clock.runFor(1000);
    // Neither of these additions may count: the first is marked to be ignored and the second has a
    // fixed position. Otherwise the estimate would move from about 1,000 ms to about 2,000 ms.
    await page.evaluate(
      add(`<div ignoreFspCollection>${block}</div><p style="position: fixed; top: 0; height: 99px">Bar</p>`),
    );
    // This takes the clock to 4,900 ms with nothing sent, and 200 ms more bring the view.
    await page.clock.runFor(2900);
    expect(await takeBeacons(page)).toEqual([]);
    await page.clock.runFor(200);
    const [view] = await takeBeacons(page);
    const [result] = await page.evaluate<{ cost: number; domSize: number }[]>("results");
    expect(Object.keys(result!)).toEqual(["cost", "timestamp", "domSize"]);
    // The estimate has to lie within about 50 ms of the moment the second block was added,
    // although the view leaves some four seconds later.
    expect(Math.round((result!.cost - addedAt) / 100)).toBe(0);
    expect(Object.keys(view!).join(" ")).toContain("msg type stack __usertiming__ profileIndex reserve1");
    expect(parseQuery(view!.stack!)).toMatchObject({ sfsp: String(result!.cost), sfspEndType: "0" });
    expect(Object.entries(JSON.parse(view!.reserve1!)).map(([name]) => name)).not.toContain("cmap");
    expect(JSON.parse(view!.reserve1!).nodeLen).toBe(result!.domSize);
  });

  test("counts an image inside an added element only in the build that descends", async () => {
    // The list is there from the start; the image arrives inside a paragraph that is added later,
    // so a build has to look into the added element to find it.
    const page = await openViewed({ body: "<div id=list style='height: 400px'></div>" });
    const release = marketplace.faults.hold("/late.png");
    await page.evaluate(`list.innerHTML = '<p><img id=late src="/late.png" width=200 height=200></p>'`);
    await page.clock.runFor(2000);
    // The promise is kept in a global and not returned, because `evaluate` would wait for it while
    // the image is still held back. The clock reading is returned instead, as the earliest moment
    // at which the image can have ended.
    const loadedAt = await page.evaluate<number>(
      "ended = new Promise((done) => { late.onerror = () => done() }); performance.now()",
    );
    release();
    await page.evaluate("ended");
    await page.clock.runFor(4100);
    const [{ cost }] = await page.evaluate<[{ cost: number }]>("results");
    // 5.1.25 moves its estimate to the end of the image. 5.3.1 keeps the earlier one, from the
    // time the markup was added.
    expect(cost >= loadedAt).toBe(build === "5.1.25");
  });

  // In the steps, a number advances the clock by that many milliseconds and a string runs in the
  // page. `sfspEndType` is "1" when leaving cut the estimate short and "0" when it came to its own
  // end. A page that painted nothing sends no view, even after 31 seconds and on leaving.
  test.each([
    ["forced when the visitor leaves", {}, block, [leave], [{ sfspEndType: "1" }]],
    ["never sent by a page that painted nothing", {}, "", [31_000, leave], []],
    [
      "sent without an estimate that nobody enabled",
      { sfsp_enable: false },
      block,
      [3000],
      [{ sfsp: undefined }],
    ],
    [
      "waiting for an estimate that was enabled",
      { sfsp_enable: false },
      block,
      ["Faultline2.enableFSP()", 4100],
      [{ sfspEndType: "0" }],
    ],
    ["not sent by a page that wasn't drawn for it", { p_sampling: 0 }, block, [5000, leave], []],
  ])("is %s", async (_, config, body, steps, timings) => {
    const page = await openViewed({ config, body });
    for (const step of steps)
      await (typeof step === "number" ? page.clock.runFor(step) : page.evaluate(step));
    const views = await takeBeacons(page);
    expect(views.map(({ stack = "" }) => ({ sfsp: undefined, ...parseQuery(stack) }))).toMatchObject(timings);
    // By now enabling is refused in each of these cases, whether or not a view was sent.
    expect(await page.evaluate("Faultline2.enableFSP()")).toBe(false);
  });

  test("has the progressive container's start, and the cash-back app is notified", async () => {
    const userAgent = `${userAgents.android} OrvqApp(QZOV/5.0.0) Breezel/8.5.0 Tavrix/1.0`;
    const page = await openViewed({ app: "tavrix", userAgent, body: block });
    await page.clock.runFor(4100);
    const [view] = await takeBeacons(page);
    expect(parseQuery(view!.stack!).tavrix0).toBe("-40");
    // The app is told the same moment that the detector published in its event, so the two can't
    // drift apart unnoticed.
    const [call] = await waitForRecords({ path: /print_monitor_pageload$/ });
    expect(JSON.parse(call!.body)).toEqual({
      url: pageUrl,
      firstScreenPaint: await page.evaluate("results[0].timestamp"),
    });
  });
});

describe("the quality logger", () => {
  const notLoaded = "Faultline2 lib not be loaded, please make sure include following script in page head";

  test("prints each message, and sends it through a reporter of its level", async () => {
    const page = await open("5.6.22", { scripts: ["faultline2", "quality-logger"] });
    // The warning before `init` is still printed, after a notice that the app's name is missing.
    // The version that the page's bridge answers with, 9.1, ends up in the record as
    // "sellvik_9.1".
    await page.evaluate(`{
      XQtyTracker.warn("too early");
      SellvikOpen = { mobile: { information: (respond) => respond({ clientVersion: "9.1" }) } };
      XQtyTracker.init({ appName: "shop", sampling: 1 });
      XQtyTracker.setSampling("100");
      XQtyTracker.error("refused", "api", { apiUrl: "/cart", reqParams: { id: 1 }, resData: "no" });
    }`);
    const [record] = await waitForRecords({ path: "/faultline.3" });
    const { url, msg } = record!.entries[0]!;
    // The level and the app's name form the record's address, which keeps the levels apart at the
    // collector. The error arrives although the sampling was set to 100 and the random number is
    // 0.5.
    expect(url).toBe("//quality.orvqlog.com/shop/error");
    expect(msg).toBe(
      '{"subType":"api","extraData":{"apiUrl":"/cart","reqParams":{"id":1},"resData":"no"},"msg":"[shop] (api) refused","appTypeVeriosn":"sellvik_9.1"}',
    );
    // The console gets a readable sentence about the failed call, while the record above has the
    // plain message with the call's details as data.
    expect(page.logs).toEqual([
      "Logger instance not init, please init the appName or use setAppName",
      "too early",
      '[shop] (api) failed to call api [/cart] , params is: {"id":1}, response is: "no"',
    ]);
  });

  test("only warns where the reporter hasn't loaded", async () => {
    // The array is just a queue without the reporter's operations, so the logger can't build on it
    // and has to get by with the console.
    const page = await open("5.6.22", { scripts: ["quality-logger"], before: "Faultline2 = [];" });
    await page.evaluate(
      `XQtyTracker.init({ appname: "shop" }); XQtyTracker.log({ a: 1 }); XQtyTracker.log("")`,
    );
    // The notice comes once for `init` and once for the object, which is then printed as JSON. The
    // empty string adds no line.
    expect(page.logs).toEqual([notLoaded, notLoaded, '{"a":1}']);
  });
});
