// Five monitors wrap XHR and fetch, each on top of those that started before it.
import { expect, test } from "vitest";
import { json, type RecordFields, redirect } from "../../../devserver/server/api.ts";
import { recordLogHost } from "../../../src/shared/settings/analytics.ts";
import { apmCollectorHost } from "../../../src/shared/settings/apm.ts";
import { statisticsLogHost } from "../../../src/shared/settings/error-reporting.ts";
import { monitoringHosts } from "../../../src/shared/settings/monitoring.ts";
import { eventually, openMarketplace, requested } from "../../support/index.ts";

const { marketplace, openBarePage } = openMarketplace();

interface Monitor {
  name: string;
  scripts: string[];
  /** Page script that starts it, with all recording of bodies and headers switched on. */
  start: string;
  collector: string | undefined;
  /** The URL of the call that an entry describes, if the entry is this monitor's. */
  urlOf(entry: RecordFields): unknown;
  /** The calls that it leaves unrecorded by design. */
  skips: string[];
}

const monitors: Monitor[] = [
  {
    name: "vigilo",
    scripts: ["vigilo-interface", "vigilo"],
    start: "",
    collector: monitoringHosts.cn,
    urlOf: ({ sdk_ver, w_res }) => sdk_ver !== "0.7.7" && w_res,
    skips: [],
  },
  {
    name: "the older reporter",
    scripts: ["obsly-reporter"],
    start:
      "obslyReporter({ bid: 'shop', plugins: [[obslyinterfacePlugin, { withBody: true, withResp: true }]] }).install()",
    collector: monitoringHosts.cn,
    urlOf: ({ sdk_ver, w_res }) => sdk_ver === "0.7.7" && w_res,
    skips: ["fetch-aborted", "fetch-dropped"],
  },
  {
    name: "the experience SDK",
    scripts: ["rerad-logger", "tallyx"],
    start: "",
    collector: recordLogHost,
    urlOf: ({ rtype, url }) => rtype && url,
    skips: [],
  },
  {
    name: "the APM SDK",
    scripts: ["kelvapm"],
    start: "_apm('create', { pid: '64a1f0c2b7e94d3a8c5f6e10' })",
    collector: apmCollectorHost,
    urlOf: ({ t, url }) => t === "api" && url,
    skips: ["fetch-aborted", "fetch-dropped"],
  },
  {
    name: "the error tracker",
    scripts: ["tracker", "tracker-interface-plugin"],
    start: "Tracker({ pid: 'shop', plugins: [[interfaceTrackerPlugin, { fullSample: true }]] }).install()",
    collector: statisticsLogHost,
    urlOf: ({ ajaxurl }) => ajaxurl,
    skips: ["fetch-aborted", "fetch-dropped", "xhr-aborted", "xhr-dropped"],
  },
];

const secret = "hunter2";

// The dev server can't stream, so the browser's fetch gets one URL that does.
const before = `
  __vigilo_conf = { bid: "shop", ready: true, plugins: [{
    id: "interface", withReqBody: true, withReqHeader: true, withRespBody: true, withRespHeader: true }] };
  const nativeFetch = fetch;
  fetch = async (...call) => call[0] !== "/api/fetch-stream" ? nativeFetch(...call) : new Response(
    new ReadableStream({ start: (stream) => stream.enqueue(new Uint8Array([7])), cancel() { window.isClosed = true } }),
    { headers: { "content-type": "text/event-stream" } });`;

/** Makes every kind of call, and returns all that the page can tell of each. */
async function makeCalls(secret: string) {
  const signIn = {
    method: "POST",
    headers: { authorization: `Bearer ${secret}`, "x-csrf-token": secret },
    body: JSON.stringify({ nick: "mei", password: secret }),
  };

  const viaXhr = (path: string, { method, headers, body }: Partial<typeof signIn> = {}, aborts = false) =>
    new Promise((resolve) => {
      const xhr = new XMLHttpRequest();
      const events: unknown[] = [];
      xhr.open(method ?? "GET", `/api/xhr-${path}`);
      for (const [name, value] of Object.entries(headers ?? {})) xhr.setRequestHeader(name, value);
      xhr.onreadystatechange = function () {
        if (this.readyState === this.DONE) events.push("done");
      };
      for (const type of ["load", "error", "abort"]) xhr.addEventListener(type, () => events.push(type));
      xhr.onloadend = () => resolve([events, xhr.status, xhr.response, xhr.responseURL]);
      xhr.send(body);
      if (aborts) xhr.abort();
    });

  const viaFetch = (path: string, options?: RequestInit) =>
    fetch(`/api/fetch-${path}`, options).then(
      async (response) => [response.status, response.redirected, response.url, await response.text()],
      (error: Error) => [error.name, error.message],
    );

  async function readStream() {
    const reader = (await fetch("/api/fetch-stream")).body?.getReader();
    const chunk = await reader?.read();
    reader?.cancel();
    await new Promise((resolve) => setTimeout(resolve));
    return [chunk?.value?.[0], "isClosed" in window];
  }

  return {
    "xhr-fine": await viaXhr(`fine?access_token=${secret}`),
    "xhr-refused": await viaXhr("refused", signIn),
    "xhr-aborted": await viaXhr("aborted", {}, true),
    "xhr-dropped": await viaXhr("dropped", signIn),
    "fetch-fine": await viaFetch(`fine?access_token=${secret}`),
    "fetch-refused": await viaFetch("refused", { ...signIn, headers: new Headers(signIn.headers) }),
    "fetch-moved": await viaFetch("moved"),
    "fetch-aborted": await viaFetch("aborted", { signal: AbortSignal.abort() }),
    "fetch-dropped": await viaFetch("dropped", signIn),
    "fetch-stream": await readStream(),
  };
}

/** Its responses repeat what the request carried, so a monitor that changed a request would show. */
function serveApi() {
  marketplace.faults.set("-dropped", { silent: "drop" });
  marketplace.addRoute({
    host: "www.vendaro.com",
    path: "/api/:call",
    handle({ params, query, method, headers, body }) {
      if (params.call === "fetch-moved" && !query.here) return redirect("?here=1");
      const status = params.call?.endsWith("refused") ? 401 : 200;
      return json({ method, body, token: headers.authorization ?? secret }, { status });
    },
  });
}

const openWith = (stack: Monitor[], damage = "") =>
  openBarePage({
    head: '<meta name="vuz-config" content="env=prod"><meta name="data-spm" content="a1">',
    before: before + damage,
    // An image request to a collector that hangs holds `load` back.
    waitUntil: "domcontentloaded",
    body: ({ scripts }) =>
      stack
        .map(
          (monitor) =>
            `<script src="${scripts(...monitor.scripts)}"></script><script>${monitor.start}</script>`,
        )
        .join(""),
  });

const recordedUrls = ({ urlOf }: Monitor) =>
  marketplace.records.all.flatMap(({ entries }) =>
    // Monitors merge equal records and count them.
    entries.flatMap((entry) =>
      urlOf(entry) ? Array(Number(entry.w_cnt ?? 1)).fill(String(urlOf(entry))) : [],
    ),
  );

test.each([
  ["in one order", monitors],
  ["in the other", [...monitors].reverse()],
])("%s, each sees each call once, and the page gets what it gets without them", async (_, stack) => {
  serveApi();
  const unwatched = await (await openWith([])).evaluate(makeCalls, secret);
  const page = await openWith(stack);
  expect(await page.evaluate(makeCalls, secret)).toEqual(unwatched);
  expect(unwatched["fetch-stream"]).toEqual([7, true]);

  for (const monitor of stack) {
    const expected = Object.keys(unwatched).filter((call) => !monitor.skips.includes(call));
    await eventually(async () => {
      // Some monitors hold failed calls back until the page is left.
      await page.evaluate("for (const type of ['beforeunload', 'pagehide']) dispatchEvent(new Event(type))");
      const calls = recordedUrls(monitor).flatMap((url) => /\/api\/((xhr|fetch)-\w+)$/.exec(url)?.[1] ?? []);
      return { [monitor.name]: calls.sort() };
    }).toEqual({ [monitor.name]: expected.sort() });
  }
  for (const monitor of stack)
    expect(recordedUrls(monitor).join(), monitor.name).not.toContain(monitor.collector);

  const uploaded = JSON.stringify(marketplace.records.all);
  expect(uploaded).toContain("nick");
  expect(uploaded).not.toMatch(new RegExp(`${secret}|Bearer`));
  expect(page.errors).toEqual([]);
});

test("a page's URL, title, referrer and errors lose their credentials in each monitor's records", async () => {
  const secrets = `token=${secret}1&ticket=${secret}2&st=${secret}3&code=${secret}4`;
  const next = encodeURIComponent(`https://www.vendaro.com/?id=6&${secrets}`);
  const page = await openBarePage({
    url: `https://www.vendaro.com/verify/${secret}3f2504e0-4f89?spm=a.b&id=5&next=${next}&${secrets}#access_token=${secret}5`,
    head: '<meta name="vuz-config" content="env=prod"><meta name="data-spm" content="a1">',
    before: `document.title = "Tea " + location.href;
      __vigilo_conf = { bid: "shop", ready: true, plugins: ["jserror", "performance", "resource"] };
      Object.defineProperty(document, "referrer", { get: () => location.href })`,
    scripts: ["vigilo-complete", "obsly-reporter", "rerad-logger", "tallyx", "kelvapm"],
    modules: ["@nimbrel/logger-nlgq/index"],
  });
  await page.evaluate(`
    obslyReporter({ bid: "shop" }).installAll();
    _apm("create", { pid: "64a1f0c2b7e94d3a8c5f6e10" });
    modules["@nimbrel/logger-nlgq/index"].default({ project: "web", logstore: "site", endpoint: "cn-east.log.nimbrelcloud.com" })
      ("seen", { href: location.href }, { instant: true });
    setTimeout(() => { throw new Error("failed at " + location.href) });
    Promise.reject({ from: location.href, ticket: "${secret}6", headers: { Authorization: "${secret}7" } });
    document.body.append(Object.assign(new Image(), { src: "/missing.png?${secrets}" })); 0`);
  const uploaded = () =>
    [1, 2, 3, 4].reduce(
      (text) => text.replace(/%[2-7][\dA-F]/gi, decodeURIComponent),
      JSON.stringify(marketplace.records.all),
    );
  for (const part of ["/api/v1/jssdk/upload", "/vuz.1.1", "/apm_web_", "/logstores/site/track"]) {
    await eventually(async () => {
      await page.evaluate("for (const type of ['beforeunload', 'pagehide']) dispatchEvent(new Event(type))");
      return marketplace.records.all.filter(({ path }) => path.startsWith(part)).length;
    }).toBeGreaterThan(0);
  }
  await eventually(uploaded).toContain("failed at");
  expect(uploaded()).toContain("id=6");
  expect(uploaded().match(new RegExp(`.{0,80}${secret}.`, "g"))).toBeNull();
});

test("an upload that fails is no failure of the page: two monitors would keep each other busy for good", async () => {
  marketplace.faults.set(`${monitoringHosts.cn}/`, { silent: "drop" });
  const page = await openBarePage({
    before: `navigator.sendBeacon = () => false;
      __vigilo_conf = { bid: "shop", ready: true, delay: false, plugins: ["jserror"] };`,
    scripts: ["vigilo-complete", "kelvapm"],
    body: `<script>_apm("create", { pid: "64a1f0c2b7e94d3a8c5f6e10", enableRemoteConfig: false })</script>`,
  });
  await eventually(() => requested(page, "/jssdk/upload")).toHaveLength(1);
  await page.evaluate('fetch("https://nowhere.invalid:1").catch(() => {})');
  const failures = () =>
    JSON.stringify(marketplace.records.find({ host: apmCollectorHost })).split("Failed to fetch");
  await eventually(async () => {
    await page.evaluate("dispatchEvent(new Event('pagehide'))");
    return failures().length;
  }).toBeGreaterThan(1);
  expect(failures()).toHaveLength(2);
  // The collector may have it all the same.
  expect(requested(page, "/jssdk/upload")).toHaveLength(1);
});

test("whatever a page throws, no reporter fails or holds it up", async () => {
  const page = await openBarePage({
    head: '<meta name="vuz-config" content="env=prod"><meta name="data-spm" content="a1">',
    before: '__vigilo_conf = { bid: "shop", ready: true, plugins: ["jserror"] };',
    scripts: [
      "faultline2",
      "vigilo-complete",
      "obsly-reporter",
      "rerad-logger",
      "tallyx",
      "kelvapm",
      "tracker",
    ],
    modules: ["@orvq/site-analytics/index"],
    body: `<iframe src="https://www.tradelyn.com/none"></iframe>
      <script>obslyReporter({ bid: "shop" }).installAll(); Tracker({ pid: "shop" }).install()</script>`,
  });
  await page.evaluate(() => {
    const fails = () => {
      throw new Error("not to be read");
    };
    const revoked = Proxy.revocable({}, {});
    revoked.revoke();
    const thrown = [
      new Array(4e9),
      new Uint8Array(1e8),
      Object.assign(new Error("refused"), { data: new Uint8Array(1e8) }),
      Object.assign(new Error("x".repeat(1e7)), { stack: `Error\n at ${"(https".repeat(1e6)}` }),
      { message: Object.create(null), stack: Object.create(null) },
      Object.defineProperties(new Error(), { message: { get: fails }, stack: { get: fails } }),
      revoked.proxy,
      frames[0],
      Symbol("x"),
      1n,
    ];
    for (const reason of thrown) {
      const promise = new Promise(() => {});
      dispatchEvent(new PromiseRejectionEvent("unhandledrejection", { promise, reason }));
      dispatchEvent(new ErrorEvent("error", { message: "Uncaught", filename: "a.js", error: reason }));
    }
  });
  // Written out, it has a billion members.
  await page.evaluate(`{
    let tree = {};
    for (let level = 0; level < 30; level++) tree = { left: tree, right: tree };
    for (let i = 0; i < 30; i++) {
      __vigilo.report({ category: 1001, tree }).reportApi({ url: "x", body: tree });
      try { VUZ.log("tree", { tree }) } catch {}
    }
  }`);
  expect(page.errors).toEqual([]);
});

test("whatever a page passes to a reporter, its own code goes on", async () => {
  const page = await openBarePage({
    before: '__vigilo_conf = { bid: "shop", ready: true };',
    scripts: ["faultline2", "quality-logger", "vigilo-complete", "obsly-reporter", "tracker"],
  });
  const thrown = await page.evaluate(`(() => {
    const fails = () => { throw new Error("not to be read") };
    const fields = { code: "c", message: "m", url: "u", api: "a", success: true };
    const values = [
      Object.freeze({ ...fields }),
      Object.defineProperty({ ...fields }, "code", { enumerable: true, get: fails }),
      Object.defineProperties(new Error(), { message: { get: fails }, stack: { get: fails } }),
      Object.assign(new Error("x"), { toString: fails }),
      Symbol("x"),
      null,
    ];
    const tracker = Tracker({ pid: "shop" }), obsly = obslyReporter({ bid: "shop" }).install();
    const calls = {
      error: (value) => Faultline2.reportError(value),
      custom: (value) => Faultline2.pureReportCustom(value),
      quality: (value) => XQtyTracker.error(value),
      log: (value) => tracker.log(value),
      logError: (value) => tracker.logError(value),
      vigiloError: (value) => __vigilo.reportJSError(value),
      vigiloFlow: (value) => __vigilo.reportFlow(value),
      obslyError: (value) => obsly.reportError(value),
      obslyFlow: (value) => obsly.reportFlow(value),
    };
    const thrown = [];
    for (const name in calls) for (const value of values) try { calls[name](value) } catch { thrown.push(name) }
    return thrown;
  })()`);
  expect(thrown).toEqual([]);
});

test("a page that has only tried to open an app is still there: its failures count", async () => {
  const page = await openBarePage({
    before: '__vigilo_conf = { bid: "shop", ready: true, delay: false, plugins: ["jserror"] };',
    scripts: ["vigilo-complete"],
  });
  await page.evaluate(`new Promise((resolve) => {
    addEventListener("beforeunload", () => setTimeout(resolve), { once: true });
    location.href = "vendaro://item";
  })`);
  await page.evaluate('void fetch("https://nowhere.invalid:1")');
  await eventually(() => JSON.stringify(marketplace.records.all)).toContain("Failed to fetch");
});

test("a page that the browser only prepares is no page view until the visitor opens it", async () => {
  const page = await openBarePage({
    head: '<meta name="vuz-config" content="env=prod"><meta name="data-spm" content="a1.b2">',
    before: `Object.defineProperty(document, "prerendering", { value: true, writable: true });
      Math.random = () => 0;
      __vigilo_conf = { bid: "shop", ready: true, delay: false };`,
    scripts: ["faultline2", "vigilo-complete", "obsly-reporter", "rerad-logger", "tallyx", "kelvapm"],
    body: `<h1>Shop</h1><script>
      obslyReporter({ bid: "shop", delay: false }).installAll();
      _apm("create", { pid: "64a1f0c2b7e94d3a8c5f6e10" });
    </script>`,
    clock: "running",
  });
  const pageViews = () =>
    marketplace.records.all
      .flatMap(({ entries }) => entries)
      .filter((entry) => /"(type|t)":"(pv|flow)"/.test(JSON.stringify(entry)));
  await page.clock.runFor(20_000);
  expect(pageViews()).toEqual([]);
  await page.evaluate(
    'document.prerendering = false; document.dispatchEvent(new Event("prerenderingchange"))',
  );
  await page.clock.runFor(20_000);
  await eventually(pageViews).toHaveLength(5);
});

test("on iPhones, which fire no `beforeunload`, records leave with the page all the same", async () => {
  const page = await openBarePage({
    before: `addEventListener("beforeunload", (event) => event.stopImmediatePropagation(), true);
      Math.random = () => 0; __vigilo_conf = { bid: "shop", ready: true, plugins: ["jserror"] };`,
    scripts: [
      "faultline2",
      "vigilo-complete",
      "obsly-reporter",
      "kelvapm",
      "tracker",
      "tracker-performance-plugin",
    ],
    body: `<script>obslyReporter({ bid: "shop" }).installAll(); _apm("create", { pid: "64a1f0c2b7e94d3a8c5f6e10", logLevel: 3 });
      Tracker({ pid: "shop", plugins: [[performanceTrackerPlugin]] }).install()</script>`,
  });
  // It asks its collector first what to send.
  await eventually(() => page.logs.join()).toContain("当前模块采样状态");
  await page.evaluate(
    `dispatchEvent(new ErrorEvent("error", { message: "last words", error: new Error("last words") }))`,
  );
  await page.goto("about:blank");
  const sent = (path: string | RegExp, text: string | RegExp) =>
    marketplace.records
      .find({ path })
      .filter((record) => decodeURIComponent(JSON.stringify(record)).match(text)).length;
  await eventually(() => ({
    faultline: sent("/faultline.3", "last words"),
    vigilo: sent("/api/v1/jssdk/upload", /2\.3\.17.*last words/),
    obsly: sent("/api/v1/jssdk/upload", /0\.7\.7.*last words/),
    apm: sent(/^\/apm_web_/, "last words"),
    tracker: sent("/fsp.1.1", "last words"),
    timing: sent("/fsp.1.3", "loadTime"),
  })).toEqual({ faultline: 1, vigilo: 1, obsly: 1, apm: 1, tracker: 1, timing: 1 });
});

test.each([
  ["refuse", { response: { status: 500, body: "<html>" } }],
  ["drop the connection", { silent: "drop" }],
  ["hang", { silent: "hang" }],
] as const)(
  "without storage and observers, with collectors that %s, the page notices nothing",
  async (_, fault) => {
    serveApi();
    const unwatched = await (await openWith([])).evaluate(makeCalls, secret);
    for (const { collector } of monitors) marketplace.faults.set(`${collector}/`, fault);
    const page = await openWith(
      monitors,
      `for (const name of ["localStorage", "sessionStorage"]) {
      Object.defineProperty(window, name, { get() { throw new Error("refused"); } });
    }
    PerformanceObserver = IntersectionObserver = requestIdleCallback = navigator.sendBeacon = undefined;`,
    );
    expect(await page.evaluate(makeCalls, secret)).toEqual(unwatched);
    await page.evaluate("for (const type of ['beforeunload', 'pagehide']) dispatchEvent(new Event(type))");
    expect(page.errors).toEqual([]);
  },
);
