/*
 * Loads single monitoring plugins into bare pages, provokes what each one watches, and compares
 * the decoded records that reach the marketplace's record store. `open` puts one plugin's options
 * into the page's configuration, the page's calls produce uploads, and `received` waits until a
 * given number of records has arrived. That number covers everything stored so far, so a later
 * step has to ask for a higher total or clear the store first. Where a test needs to show that
 * something was not recorded, it reports a known extra record afterwards and counts that too. The
 * last test opens a full channel page instead of a bare one.
 */
import { expect, test } from "vitest";
import { json } from "../../../devserver/server/api.ts";
import { decodeUpload, uploadPath } from "../../../devserver/services/monitoring/upload.ts";
import {
  type BarePage,
  eventually,
  openMarketplace,
  type PageOptions,
  requested,
} from "../../support/index.ts";

const { marketplace, openPage, openBarePage } = openMarketplace();

/** A bare page whose monitor has one plugin; `entry` is the JavaScript of its options. */
function open(id: string, entry = "{}", { before = "", scripts = [], ...page }: BarePage & PageOptions = {}) {
  // The caller's `before` runs first, so it can define `conf`, whose members are spread last and
  // override the defaults. `entry` is assigned without a declaration and so becomes a global,
  // which lets a test change the plugin's options while it is running. The caller's scripts come
  // ahead of the plugin, and the plugin ahead of the monitor. With `immediatePV: false` no page
  // view of the monitor's own adds to the counts.
  return openBarePage({
    before: `${before}
      entry = { id: "${id}", ...${entry} };
      __vigilo_conf = { bid: "shop", delay: false, immediatePV: false, plugins: [entry], ready: true, ...window.conf };`,
    scripts: [...scripts, `vigilo-${id}`, "vigilo"],
    ...page,
  });
}

/**
 * One upload can carry several records, hence the flattening: the length counts records, not
 * requests.
 */
const logs = () => marketplace.records.find({ path: uploadPath }).flatMap(decodeUpload);

async function received(count: number) {
  await eventually(logs).toHaveLength(count);
  return logs();
}

/**
 * A global helper for the page. `loadend` follows success and failure alike, so the promise also
 * settles for a call that fails, and the caller then gets whatever `responseText` holds.
 */
const xhr = `xhr = (method, url, body, headers = {}) => new Promise((resolve) => {
  const request = new XMLHttpRequest();
  request.open(method, url);
  for (const name in headers) request.setRequestHeader(name, headers[name]);
  request.onloadend = () => resolve(request.responseText);
  request.send(body);
});`;

/** Responds with the trace id that it got. */
function serveApi() {
  // The last part of the path picks the status, so `/api/404` answers 404. Echoing the request
  // header shows the test which trace id really left the page; a call without one gets no `reqid`.
  // The open CORS header lets the page read the answer from another host as well.
  marketplace.addRoute({
    host: "*",
    path: "/api/:status",
    handle: ({ params, headers }) =>
      json(
        { reqid: headers["x-obsly-reqid"], accessToken: "secret!" },
        {
          status: Number(params.status),
          headers: { "x-obsly-serverid": "s1", "access-control-allow-origin": "*" },
        },
      ),
  });
}

test("slow and failed calls are reported, and the page gets what it would get anyway", async () => {
  serveApi();
  const page = await open("interface", "{}", { before: xhr, clock: "paused" });
  // These two durations enclose a limit: the call of 120,999 ms is among the four records expected
  // below, the one of 121,000 ms is not.
  for (const [status, ms] of [
    [201, 120_999],
    [202, 121_000],
  ] as const) {
    const release = marketplace.faults.hold(`/api/${status}`);
    // The call is not awaited here, because it can't settle before `release`. The clock may only
    // move once the request has been seen, or the time skipped would not lie between the call's
    // start and its end.
    const call = page.evaluate(`xhr("get", "/api/${status}?a=1?b")`);
    await eventually(() => page.requestedUrls.join()).toContain(`/api/${status}`);
    await page.clock.fastForward(ms);
    release();
    expect(await call).toContain("secret!");
  }
  await page.evaluate(`xhr("POST", "/api/404", "a=1")`);
  expect(await page.evaluate(`fetch("/api/200").then((response) => response.text())`)).toContain("secret!");
  // The dropped connection makes `fetch` reject. The page must still get the browser's own
  // `TypeError`, while the record has the code -1 for want of a status.
  marketplace.faults.set("/api/500", { silent: "drop" });
  expect(await page.evaluate(`fetch("/api/500", { method: "put" }).catch((error) => error.name)`)).toBe(
    "TypeError",
  );
  await page.evaluate(`fetch("/loggw/x")`);

  // Six calls were made, but the overlong one and the one to `/loggw/` leave no record. Sorting by
  // status makes the comparison independent of the order of arrival. In the query `a=1?b`, the
  // second question mark ends what is kept as `w_param`.
  const calls = (await received(4)).sort((a, b) => Number(a.w_rc) - Number(b.w_rc));
  expect(calls).toMatchObject([
    { w_type: 17, w_rc: -1, w_method: "PUT", w_res: "/api/500", msg: "Failed to fetch" },
    { w_type: 17, w_rc: 200, msg: "OK", w_trace_serverid: "s1", type: "api", pluginVer: "2.1.6" },
    {
      w_type: 16,
      w_rc: 201,
      w_method: "get",
      w_res: "http://www.vendaro.com/api/201",
      w_param: "a=1",
      w_rt: 120_999,
    },
    { w_type: 16, w_rc: 404, msg: "Not Found", w_rshd: null },
  ]);
  // The plugin was opened with empty options, so neither bodies nor request headers may turn up in
  // its records.
  expect(calls.filter((call) => call.w_body || call.w_resp || call.w_hd)).toEqual([]);
  expect(page.errors).toEqual([]);
});

test("bodies and headers are recorded without secrets; only the page's own origin is traced", async () => {
  serveApi();
  const all =
    "{ enableTrace: true, withReqBody: true, withReqHeader: true, withRespBody: true, withRespHeader: true }";
  const page = await open("interface", all, { before: xhr });
  const reqid = async (call: string) => JSON.parse(await page.evaluate(call)).reqid;
  const headers = `{ Authorization: "secret!", "X-Own": "1" }`;
  // The secret sits in a query, a form body, a JSON body and a header, and `serveApi` adds one to
  // each answer. The third host merely begins with the page's own host name, so comparing prefixes
  // would wrongly give it a trace id.
  const ids = [
    await reqid(`xhr("POST", "/api/401?token=secret!", "user=an&password=secret!", ${headers})`),
    await reqid(
      `fetch("/api/402", { method: "POST", body: '{"pwd":"secret!"}', headers: ${headers} }).then((r) => r.text())`,
    ),
    await reqid(`xhr("GET", "http://www.vendaro.com.lumeria.com/api/403")`),
  ];
  const id = expect.stringMatching(/^[\da-f]{32}$/);
  expect(ids).toEqual([id, id, undefined]);
  // Names stay and only values go: `token=secret!` becomes `token=`, and the form body keeps
  // `user=an` but loses its password. The body is recorded as a JSON string, hence the inner
  // quotes.
  const calls = (await received(3)).sort((a, b) => Number(a.w_rc) - Number(b.w_rc));
  expect(calls).toMatchObject([
    {
      w_param: "token=",
      w_body: '"user=an&password="',
      w_trace_reqid: ids[0],
      w_hd: expect.stringContaining("X-Own"),
    },
    {
      w_resp: `{"reqid":"${ids[1]}","accessToken":""}`,
      w_rshd: expect.stringContaining('"x-obsly-serverid":"s1"'),
    },
    { w_hd: "{}" },
  ]);
  expect(JSON.stringify(calls)).not.toContain("secret!");

  // This changes the options object that the running plugin holds. The call still gets an id but
  // must leave no record, which the page view shows: it arrives as the fourth record, directly
  // after the three earlier ones. `&& 0` gives `evaluate` a plain number to return instead of the
  // monitor.
  await page.evaluate("entry.onlyForTrace = true");
  expect(await reqid(`xhr("GET", "/api/200")`)).toEqual(id);
  await page.evaluate("__vigilo.reportFlow() && 0");
  expect((await received(4))[3]?.type).toBe("flow");
});

test("a gateway call is recorded once, by its step or as an XHR", async () => {
  const page = await open("interface", "{ enableGatx: true, withReqBody: true }", { scripts: ["gatx"] });
  const call = (params: string) => page.evaluate(`lib.gatx.request({ v: "1.0", ${params} }).catch(() => {})`);
  // The first call is made twice, to get a token, and the second one again after each sign-in.
  await call(`api: "gatx.common.getTimestamp"`);
  expect(await received(1)).toMatchObject([{ msg: "" }]);
  // Emptying the store lets the next count start from zero.
  marketplace.records.clear();
  // This sign-in resolves without signing anyone in, so the repeated call fails again and the
  // final outcome is the expired session.
  await page.evaluate("lib.login = { async goLoginAsync() {} }; 0");
  await call(`api: "gatx.user.getUserSimple", needLogin: true, data: { password: "a&secret!" }`);
  await call(`api: "gatx.common.getTimestamp", dataType: "json"`);
  // Sorting by descending type puts the step's record, 100, before the XHR's, 16. Neither call may
  // appear under both types, or there would be more than two records.
  expect((await received(2)).sort((a, b) => Number(b.w_type) - Number(a.w_type))).toMatchObject([
    {
      w_type: 100,
      w_res: "gatx.user.getUserSimple",
      w_method: "get",
      w_rc: 200,
      w_body: JSON.stringify('{"password":""}'),
      w_param: expect.stringContaining("&api=gatx.user.getUserSimple&"),
      msg: expect.stringMatching(/^FAIL_SYS_SESSION_EXPIRED/),
    },
    { w_type: 16 },
  ]);
  // A refusal that the page doesn't handle stays unhandled.
  await page.evaluate(`lib.gatx.request({ api: "gatx.user.getUserSimple", v: "1.0" }) && 0`);
  await eventually(() => page.errors).toHaveLength(1);
});

/**
 * Replaces the browser's timing with one made-up navigation entry, in which `marks` override the
 * defaults. Every other entry type yields a resource with a token in its address, to show that it
 * is removed. The random number is fixed at 0.04, just below the rate of 0.05 expected in one of
 * the cases, so that chance doesn't decide.
 */
const navigation = (marks: object) => `{
  const entry = { entryType: "navigation", type: "reload", fetchStart: 0, redirectStart: 0, ...${JSON.stringify(marks)} };
  performance.getEntriesByType = (type) => (type === "navigation" ? [entry] : [{ name: "/a?token=secret!" }]);
  Math.random = () => 0.04;
}`;

// The cases sit on limits: 2999.004 is rounded to 2999 and gives one record, 3000 adds a second
// one at a rate of 0.05, and 8001 raises that rate to 1. A redirect that ends at 60,001 leaves no
// timing at all.
test.each([
  { marks: { loadEventStart: 2999.004 }, expected: [{ w_load: 2999, w_navtype: "reload" }] },
  { marks: { loadEventStart: 3000 }, expected: [{ w_load: 3000 }, { category: 100001, sampleRate: 0.05 }] },
  {
    marks: { loadEventStart: 8001 },
    expected: [{ category: 3 }, { sampleRate: 1, w_bl1: '[{"name":"/a?token="}]', w_send_mode: "fetch" }],
  },
  { marks: { loadEventStart: 9000, redirectEnd: 60_001 }, expected: [] },
])("the timing of a load with $marks", async ({ marks, expected }) => {
  const page = await open("perf", "{ collectResTiming: true }", { before: navigation(marks) });
  await page.waitForFunction("__vigilo._hasReportPerfData");
  // This record is the end mark. Its category is higher than the others', so it sorts last and
  // `slice(0, -1)` removes it; with an empty `expected` it must be the only record.
  await page.evaluate("__vigilo.report({ category: 200000 }) && 0");
  const records = (await received(expected.length + 1)).sort(
    (a, b) => Number(a.category) - Number(b.category),
  );
  expect(records.slice(0, -1)).toMatchObject(expected);
  expect(records[0]).not.toHaveProperty("w_redirect");
});

test("in manual mode with vitals, one record leaves after the page's values and the first input", async () => {
  const page = await open("perf", "{ manual: true, enableLCP: true }", {
    before: "conf = { debug: true }",
    body: '<h1 id="top">Hello</h1>',
  });
  // Both calls come before the paint values exist. The later one replaces the earlier, so `c1`
  // ends as "own", while the "late" call below, made once the first paint is known, changes
  // nothing. The click is the first input, and only after it does the record leave.
  await page.evaluate(`__vigilo.reportPerf({ c1: "early" }).reportPerf({ c1: "own" }) && 0`);
  await eventually(() => page.logs.join()).toContain("no lcp fcp yet");
  await page.waitForFunction("performance.getEntriesByName('first-contentful-paint').length");
  await page.evaluate(`__vigilo.reportPerf({ c1: "late" }) && 0`);
  expect(logs()).toEqual([]);
  await page.click("h1");
  const positive = expect.toSatisfy((ms) => ms > 0);
  expect(await received(1)).toMatchObject([
    {
      type: "jsfsperf",
      c1: "own",
      w_total: positive,
      wl_fcp: positive,
      wl_lcp: positive,
      w_lcp_ele: "html > body > h1#top",
    },
  ]);
});

test("what counts as blank", async () => {
  // The page's own plugin would first check after 1e9 ms, so it stays out of the way. It is loaded
  // for its class, from which each case makes an instance.
  const page = await open("blank", "{ startCheckingTime: 1e9 }");
  const nested = (depth: number) => "<div>".repeat(depth);
  // Each body is paired with options and the result they must give. With `minTextLength: 5`,
  // "four" falls short and "five!" is just enough. Of the hidden, flat and empty elements in the
  // sixth case only one is counted.
  const cases: [body: string, options: string, result: object][] = [
    [" Loading… ", `keyNoteText: ["Loading…"]`, { w_fp: 102, w_dsl: "[]", w_depth: 0, w_domcnt: 0 }],
    ["four", "minTextLength: 5", { w_fp: 105 }],
    ["five!", "minTextLength: 5", { w_fp: -1 }],
    ["text", "rootDom: () => null", { w_fp: 103 }],
    ["text<p></p>", "rootNode: document.querySelector('p')", { w_fp: 101 }],
    [
      '<p style="display:none">text</p><p style="height:0px"><img></p><input type=hidden><p></p>',
      "",
      { w_fp: 101, w_domcnt: 1 },
    ],
    ["<div><svg></svg></div>", "", { w_fp: -1 }],
    [`${nested(6)}${"<p></p>".repeat(6)}`, "", { w_fp: -1 }],
    [`${nested(9)}<img>`, "maxDepth: 0", { w_fp: 101, w_depth: 9, w_domcnt: 9 }],
  ];
  for (const [body, options, result] of cases) {
    // A new instance checks without delay and hands its result to `callback`, which resolves the
    // promise. A case's options come last and can override both settings.
    const check = `new Promise((callback) => {
      document.body.innerHTML = ${JSON.stringify(body)};
      new vigiloBlankPlugin({ startCheckingTime: 0, callback, ${options} }).init(__vigilo);
    })`;
    expect(await page.evaluate(check), body).toMatchObject(result);
  }
  // Six of the nine cases expect a `w_fp` other than -1, and exactly those leave a record of
  // category 100000.
  await eventually(() => logs().filter(({ category }) => category === 100000)).toHaveLength(6);
  expect(logs().filter(({ category }) => category === 100001)).toHaveLength(1);
});

test("the check waits for a prerendered page to be shown, and is left to a browser that offers it", async () => {
  const page = await open("blank", "{}", { before: "conf = { prerender: true }", clock: "paused" });
  // Time spent prerendered doesn't count: after these nine seconds the check still takes a full
  // 5000 ms from the commit, 4999 without a record and then one more.
  await page.clock.runFor(9000);
  await page.evaluate("__vigilo.prerenderCommit() && 0");
  await page.clock.runFor(4999);
  expect(logs()).toEqual([]);
  await page.clock.runFor(1);
  await received(3);

  const native = await open("blank", "{ sampleRate: 0.5 }", {
    before:
      "nativeObslyReport = { enableBlankReport: 1 }; calls = []; browzoapi = { invoke: (...call) => calls.push(call) };",
  });
  expect(await native.evaluate("calls[0]")).toEqual([
    "webMonitor.setConfig",
    { startCheckingTime: 5000, frmId: expect.any(String), sampleRate: 0.5, w_rel: "", uid: "" },
  ]);
});

test.each([
  { state: "healthy", types: ["flow", "jsfsperf"] },
  { state: "blank", types: ["bkpg", "flow", "jsfsperf", "jssdkidx"] },
])("a $state channel page", async ({ state, types }) => {
  const page = await openPage("http://pages.vendaro.com/act/winter", { clock: "running" });
  await page.locator(".goods").first().waitFor();
  await page.waitForFunction("window.__vigilo?._hasReportPerfData");
  expect(requested(page, "/vigilo")).toHaveLength(1);
  if (state === "blank") await page.evaluate(`document.body.replaceChildren(document.createElement("main"))`);
  await page.clock.fastForward(5000);
  await page.evaluate("__vigilo.report({ category: 15 }) && 0");
  const seen = () => [...new Set(logs().map(({ type }) => type))].sort();
  await eventually(seen).toEqual(expect.arrayContaining([...types, "inputdelay"]));
  // `arrayContaining` tolerates further types, so the absence of `bkpg` on the healthy page needs
  // a check of its own.
  expect(seen().includes("bkpg")).toBe(state === "blank");
});
