/*
 * Loads the page logger into bare pages and compares what the fake collectors receive with what
 * the page did. A test first sets faults or holds, then opens a page through `visit`, often with
 * commands that `queue` writes ahead of the logger tag, and reads the result through `received`,
 * `pageViews` and `pageView`. Logs arrive some time after the call that made them, so expectations
 * on them poll with `eventually`. Tests about time pause the page's clock and move it by hand.
 */
import { expect, test } from "vitest";
import { pageViewLogHost, recordLogHost } from "../../../src/shared/settings/analytics.ts";
import { eventually, openMarketplace, requested } from "../../support/index.ts";

const { marketplace, openPage, openBarePage } = openMarketplace();

const pageUrl = "http://www.vendaro.com/try";
/**
 * Bodies place this tag after the queued commands when these have to be waiting before the logger
 * runs.
 */
const logger = '<script id="vndq-beacon-statora" src="//g.orvqcdn.com/tallyx/8.15.19/tallyx.js"></script>';

/** A page with this body, on a device that has its id unless the cookies say otherwise. */
const visit = (body: string, { head = "", ...options }: Parameters<typeof openBarePage>[0] = {}) =>
  openBarePage({
    url: pageUrl,
    head: `<title>Café & co</title>${head}`,
    body,
    cookies: { cna: "dev/1" },
    waitUntil: "domcontentloaded",
    ...options,
  });

/**
 * Commands pass through JSON, so they can't carry functions; tests with callbacks push them from
 * page script instead. `["tallyx.record", "/x"]` becomes `{ action: "tallyx.record", arguments:
 * ["/x"] }`. An existing queue is kept and added to.
 */
const queue = (...commands: [action: string, ...values: unknown[]][]) =>
  `<script>window.tallyx_queue = window.tallyx_queue || [];
  tallyx_queue.push(...${JSON.stringify(commands.map(([action, ...values]) => ({ action, arguments: values })))});</script>`;

/**
 * What a collector has received, with cache busters as "#". What the logger reports of itself (the sample of
 * settings, a timeout on a slow machine) counts only when asked for by its path.
 */
const received = (host: string, path = "") =>
  marketplace.records.all
    .filter((record) => record.host === host && record.path.startsWith(path))
    .filter((record) => path || !["/m.i.c", "/statora.logger.error"].includes(record.path))
    .map((record) => ({
      ...record,
      text: (record.query || record.body).replace(/(cache(?:=|%3D|%253D))\w+/g, "$1#"),
    }));

/**
 * Selected by host alone, so any path there counts, such as `/y.gif` or a test's own marker. The
 * list is built anew on each call, which lets `eventually` see later arrivals.
 */
const pageViews = () => received(pageViewLogHost);
/**
 * The index is the order of arrival, which can differ from the order of sending. A log that isn't
 * there yet gives empty parameters, so `get` returns null instead of throwing.
 */
const pageView = (index: number) => new URLSearchParams(pageViews()[index]?.query);

test("a page view is exact", async () => {
  // The parameters are escaped twice on purpose: after the browser has parsed `&amp;amp;userid=77`
  // the attribute still holds `&amp;userid=77`, and the logger has to find `userid` in it all the
  // same.
  await visit(
    `<body data-spm="b1"><script id="vndq-beacon-statora" src="//g.orvqcdn.com/tallyx/8.15.19/tallyx.js"
      exparams="category=&amp;amp;userid=77&amp;statora&amp;yunid=y%201"></script>`,
    {
      url: `${pageUrl}?spm=a0.b0.c0.d0.tag&q=%E5%95%86`,
      head: `<meta name="data-spm" content="a1"><meta name="ms_data_page_id" content="p9">
        <meta name="statora-cpvdata" content='{"k":"1","own":"less"}'>
        ${queue(["tallyx.setMetaInfo", "statora-pagename", "home"])}`,
      cookies: { cna: "dev/1", tracknick: "%5Cu5c0f" },
    },
  );
  await eventually(() => pageViews().length).toBe(1);
  const { method, path, text } = pageViews()[0]!;
  expect(`${method} ${path}`).toBe("GET /m.gif");
  // Splitting makes a failure name the field, while the order of the fields still counts. The
  // query in `_p_url` was encoded already, so its `%E5` appears as `%25E5`. The page's `spm`
  // parameter is kept whole in `spm-url` and cut to its first two parts in `spm-pre`.
  expect(text.split("&")).toEqual([
    "logtype=1",
    "title=Caf%C3%A9%20%26%20co",
    "pre=",
    "scr=390x844",
    "_p_url=http%3A%2F%2Fwww.vendaro.com%2Ftry%3Fspm%3Da0.b0.c0.d0.tag%26q%3D%25E5%2595%2586",
    "cna=dev/1",
    "nick=%5Cu5c0f",
    "wm_pageid=p9",
    "spm-url=a0.b0.c0.d0.tag",
    "spm-pre=a0.b0.0.0",
    "spm-cnt=a1.b1.0.0",
    "category=",
    "uidstatora=77",
    "statora",
    "yunid=y%201",
    "cache=#",
    "lver=8.15.19",
    "jsver=statora_wap",
    "pageName=home",
    "k=1",
    "own=less",
  ]);
});

test("the sites' home pages post their page views", async () => {
  await visit(`<body>${logger}`, { url: "http://www.vendaro.com/" });
  await eventually(() => pageViews().map(({ method, path }) => method + path)).toEqual(["POST/m.gif"]);
  // A posted log has no query, so `text` is its body here, with the same fields in the same form.
  expect(pageViews()[0]!.text).toMatch(/^logtype=1&title=Caf%C3%A9%20%26%20co&pre=&/);
});

test("the visitor is known also beside the site analytics, whose script element has no parameters", async () => {
  // The first script element belongs to the site analytics and has no `exparams`; the logger must
  // read them from its own tag. `replace` changes only the first ` src`, which puts the attribute
  // in front of it.
  const page = await visit(
    `<body><script src="//g.orvqcdn.com/site-analytics/1.1.18/site-analytics.js"></script>
    ${logger.replace(" src", ' exparams="category=&amp;userid=77&amp;statora" src')}`,
  );
  await page.evaluate("tallyx.record('/x')");
  await eventually(() => pageViews().length).toBe(1);
  expect(pageView(0).get("uidstatora")).toBe("77");
  await eventually(() => received(recordLogHost, "/x")[0]?.query).toContain("&_gr_uid_=77");
});

test("the mall's campaign counts", async () => {
  await openPage("https://pages.lumeria.com/wow/act/weekly-market", { cookies: { cna: "dev/1" } });
  await eventually(() => pageViews().length).toBe(1);
  expect(pageView(0).get("spm-cnt")).toBe("a223b.7742558.0.0");
});

test("older pages launch a page view", async () => {
  // With `statora-waiting` set to `MAN` the page sends no view by itself, so the single view
  // counted below comes from `launch`.
  const page = await visit(`<body>${logger}`, { head: '<meta name="statora-waiting" content="MAN">' });
  // The settings refer to themselves, so turning them into JSON as they are would throw.
  const settings = "const settings = { title: 'x', is_auto: true }; settings.self = settings";
  expect(await page.evaluate(`${settings}; tallyx.launch({ k: 1 }, settings)`)).toBe(true);
  await eventually(() => pageViews().length).toBe(1);
  // The title from the settings is appended to the document's with an underscore, and the first
  // argument ends the query as `k=1`.
  expect(pageViews()[0]!.query).toMatch(/&title=[^&]+co_x&.*&jsver=statora_wap&k=1$/);
  const reports = () => received(recordLogHost, "/statora.logger.error");
  await eventually(() => reports().length).toBe(1);
  expect(decodeURIComponent(JSON.parse(reports()[0]!.body).gokey)).toContain("interface=tallyx.launch");
});

test("one page in 99 reports which settings it has", async () => {
  // 1.5 / 99 lies in the middle of the second of 99 equal parts, so rounding can't move the page
  // out of the sample.
  await visit(`<body>${logger}`, {
    head: `<script>Math.random = () => 1.5 / 99</script><meta name="statora-env" content="int">
      <meta name="statora-exdata" content="">`,
  });
  await eventually(() => received(recordLogHost, "/m.i.c").length).toBe(1);
  const { gmkey, gokey } = JSON.parse(received(recordLogHost, "/m.i.c")[0]!.body);
  // Only the setting with a value is reported; the empty `statora-exdata` leaves no trace.
  expect([gmkey, decodeURIComponent(gokey).split("&jsver")[0]]).toEqual(["OTHER", "&statora-env=int"]);
});

test("a record is exact, fetched as an image or posted", async () => {
  // The last argument decides the way: `POST` posts the record, while `H123` leaves it an image
  // request.
  await visit(
    `<body data-spm="b1">${queue(
      ["tallyx.setMetaInfo", "statora-exdata", { extra: "a b" }],
      ["tallyx.record", "/shop.item.clk", "CLK", "x=%25&uidstatora=5", "H123"],
      ["tallyx.recordUdata", "/shop.item.exp", "EXP", "x=1", "POST"],
    )}${logger}`,
    { head: '<meta name="data-spm" content="a1">' },
  );
  await eventually(() => received(recordLogHost).length).toBe(2);
  const image = received(recordLogHost, "/shop.item.clk")[0]!;
  const posted = received(recordLogHost, "/shop.item.exp")[0]!;
  // The part that the logger adds to both records. The space in `a b` is encoded once as a value
  // and again with the whole `gokey`, hence `%2520`.
  const added =
    "%26extra%3Da%2520b%26jsver%3Dstatora_wap%26lver%3D8.15.19%26pver%3D%26cache%3D#%26page_cna%3Ddev%2F1";
  const encodedUrl = "http%3A%2F%2Fwww.vendaro.com%2Ftry";
  expect(image.method).toBe("GET");
  // `uidstatora` stays in `gokey` and is also copied into a field of its own.
  expect(image.text.split("&")).toEqual([
    "gmkey=CLK",
    `gokey=x%3D%2525%26uidstatora%3D5${added}`,
    "cna=dev%2F1",
    `_p_url=${encodedUrl}`,
    "uidstatora=5",
  ]);
  expect(posted.method).toBe("POST");
  // Compared as text, so the order of the keys counts too. Inside the JSON `gokey` and `_p_url`
  // are encoded, but `cna` is plain.
  expect(posted.text).toBe(
    `{"gmkey":"EXP","gokey":"x%3D1${added}","cna":"dev/1","_p_url":"${encodedUrl}","spm-cnt":"a1.b1.0.0","spm-pre":""}`,
  );
});

test("commands run in the order of their pushes, before and after the logger comes", async () => {
  // Commands for unknown functions or other objects, and entries that are no commands at all, must
  // be passed over without stopping those that follow. `setPageSPM` runs before the automatic page
  // view, so both views carry the new position.
  const page = await visit(
    `<body>${queue(
      ["tallyx.nothing.there"],
      ["elsewhere.record", "/no"],
      ["tallyx.setPageSPM", "a2", "b2/7"],
      ["tallyx.sendPV", { page_id: "7" }, { pageName: "second" }],
    )}<script>tallyx_queue.push(null, {}, { action: 5 })</script>${logger}`,
  );
  await eventually(() => pageViews().length).toBe(2);
  // `join` turns a missing `mansndlog` into nothing, so the automatic view ends in a bare comma
  // and the one from `sendPV` in `,1`. Sorting takes the order of arrival out of the comparison.
  const views = [pageView(0), pageView(1)].map((view) => [view.get("spm-cnt"), view.get("mansndlog")].join());
  expect(views.sort()).toEqual(["a2.b2/7.0.0,", "a2.b2/7.0.0,1"]);

  const calls = await page.evaluate(() => {
    const tallyx_queue = window.tallyx_queue!;
    const calls: unknown[] = [];
    const listen = (topic: string) =>
      tallyx_queue.push({
        action: "tallyx.statora_pubsub.subscribe",
        arguments: [topic, (value: unknown) => calls.push(value)],
      });
    // These subscriptions come after the events have happened, and still get the last value of
    // each.
    listen("statoraReady");
    listen("statoraInitContext");
    listen("setPageSPM");
    // `push` returns the new length, so the first callback returns 0: only a real `false` stops a
    // record, as the later `beforeRecord` does for `/never`. A `false` from `afterRecord` doesn't
    // keep the next one from running.
    tallyx_queue.push(
      { action: "tallyx.beforeRecord", arguments: [() => calls.push("before") && 0] },
      { action: "tallyx.afterRecord", arguments: [() => false] },
      { action: "tallyx.afterRecord", arguments: [() => calls.push("after")] },
      { action: "tallyx.record", arguments: ["/late", "", "", "", () => calls.push("sent")] },
      { action: "tallyx.beforeRecord", arguments: [() => false] },
      { action: "tallyx.record", arguments: ["/never"] },
    );
    // Returned in the same turn, so the pushes above must have run their commands at once.
    return calls;
  });
  expect(calls).toEqual([
    "complete",
    { etag: { cna: "dev/1" } },
    { spmab_pre: "", spmab: "a2.b2/7" },
    "before",
    "after",
    "sent",
    "before",
  ]);
  await eventually(() => received(recordLogHost).map(({ path }) => path)).toEqual(["/late"]);
  expect(page.errors).toEqual([]);
});

/** Page script that lists position and path of each record in `sent`, in the order of the requests. */
const watchRecords = `sent = [];
  { const { fetch } = window;
    window.fetch = (url, options) => {
      const { pathname, searchParams } = new URL(url);
      sent.push([pathname, searchParams.get("spm-cnt"), !!searchParams.get("cna")].join(" "));
      return fetch(url, options);
    }; }
  push = (name, ...args) => (window.tallyx_queue ??= []).push({ action: "tallyx." + name, arguments: args });`;

/**
 * The `true` at the end says that the request carried a device id.
 */
const pageViewsAt = (...pages: string[]) => pages.map((page) => `/m.gif a.${page}.0.0 true`);

// `before` runs ahead of the logger, `after` in the script right behind it. In the last row the
// callback's own push takes effect at once, so its `sendPV` reports `two` and `one` is never
// viewed. In the row above, the callback reports `one` before the next queued command moves the
// page to `two`.
test.each([
  {
    name: "a `statoraReady` subscriber",
    before: `push("statora_pubsub.subscribe", "statoraReady", () => {
      for (const b of ["one", "two"]) { tallyx.setPageSPM("a", b); tallyx.sendPV() }
    })`,
    after: "",
    sent: pageViewsAt("one", "two"),
  },
  {
    name: "direct calls after queued commands",
    before: `push("setPageSPM", "a", "one"); push("sendPV"); push("recordUdata", "/queued")`,
    after: `tallyx.setPageSPM("a", "two"); tallyx.recordUdata("/direct"); tallyx.sendPV()`,
    sent: [...pageViewsAt("one"), "/queued a.one.0.0 true", "/direct a.two.0.0 true", ...pageViewsAt("two")],
  },
  {
    name: "a callback before later commands",
    before: `push("setPageSPM", "a", "one", () => tallyx.sendPV()); push("setPageSPM", "a", "two"); push("sendPV")`,
    after: "",
    sent: pageViewsAt("one", "two"),
  },
  {
    name: "a callback after its own pushes",
    before: `push("setPageSPM", "a", "one", () => { push("setPageSPM", "a", "two"); tallyx.sendPV() })`,
    after: "",
    sent: pageViewsAt("two"),
  },
])("order is kept, on known and new devices: $name", async ({ before, after, sent }) => {
  // With no cookie the logs have to wait for an id, but the list must come out the same, with an
  // id on each request.
  for (const cookies of [{ cna: "dev/1" }, {}] as Record<string, string>[]) {
    const page = await visit(`<body>${logger}<script>${after}</script>`, {
      head: '<meta name="statora-waiting" content="MAN">',
      before: watchRecords + before,
      cookies,
    });
    await eventually(() => page.evaluate("sent")).toEqual(sent);
  }
});

test("the script right after the logger finds it complete, even before the device has an id", async () => {
  const release = marketplace.faults.hold("eg.js");
  // The inline script reads its values while the page is being parsed and the id is still held. A
  // logger that finished its setup later, or only once the id came, would leave them missing.
  const page = await visit(
    `<body data-spm="b1">${queue(["tallyx.setMetaInfo", "k", "v"])}${logger}
    <script>found = [tallyx.spm_ab, g_SPM.getParam(document.body).b, tallyx._$.meta_info.k]</script>`,
    { head: '<meta name="data-spm" content="a1">', cookies: {} },
  );
  expect(await page.evaluate("found")).toEqual([["a1", "b1"], "b1", "v"]);
  release();
});

test("what is recorded while the logger still waits for the page's body is sent, in its order", async () => {
  await visit(
    `<body data-spm="b1"><script>
      tallyx.record("/tap.1", "CLK", "a=1", "GET");
      tesTrackIme("step", ["step"]);
      tallyx.record("/tap.2", "CLK", "a=2", "GET");
    </script>`,
    { head: '<meta name="data-spm" content="a1">', scripts: ["tallyx", "code-tracker"] },
  );
  // The code tracker's entry has no `a`, so its position is shown instead. That it reads `a1.b1`
  // means the body's attribute was known when the record was completed.
  const sent = () =>
    received(recordLogHost)
      .filter(({ path }) => /tap|1\.3/.test(path))
      .map(({ path, entries: [entry] }) => [path, entry?.a ?? entry?.spm]);
  await eventually(() => sent().sort()).toEqual([
    ["/codetrack.1.3", "a1.b1"],
    ["/tap.1", "1"],
    ["/tap.2", "2"],
  ]);
});

test("a script that assigns a new queue loses nothing", async () => {
  const page = await visit(`<body>${logger}`);
  // Commands must run whether they are in the array at its assignment, pushed through the script's
  // own reference or pushed through the global. Assigning the same array to the global again must
  // not repeat `/made` or `/pushed`.
  await page.evaluate(`{
    const command = (name) => ({ action: "tallyx.record", arguments: [name] });
    const own = (window.tallyx_queue = [command("/made")]);
    own.push(command("/pushed"));
    window.tallyx_queue = window.tallyx_queue || [];
    tallyx_queue.push(command("/found"));
  }`);
  const paths = () => received(recordLogHost).map(({ path }) => path);
  await eventually(() => paths().sort()).toEqual(["/found", "/made", "/pushed"]);
});

test("a second copy of the logger changes nothing", async () => {
  const page = await visit(`<body>${logger}${logger}`);
  await eventually(() => pageViews().length).toBe(1);
  // This record doubles as a marker: once it has arrived, the page views are counted again to see
  // that the second copy sent none.
  await page.evaluate(`tallyx_queue.push({ action: "tallyx.record", arguments: ["/once"] })`);
  await eventually(() => received(recordLogHost).length).toBe(1);
  expect(pageViews().length).toBe(1);
});

test("on a first visit logs wait for the device's id", async () => {
  // The empty cookies replace the default of `visit`, which makes this an unknown device.
  const page = await visit(`<body>${queue(["tallyx.record", "/first"])}${logger}`, { cookies: {} });
  await eventually(() => received(recordLogHost).length).toBe(1);
  const id = await page.evaluate<string>("tallyx.cna");
  expect(id).toMatch(/^[\w-]{20,}$/);
  expect(new URLSearchParams(received(recordLogHost)[0]!.query).get("cna")).toBe(id);
  // A leading dot marks a cookie for the whole domain, so the id found on `www` is there for its
  // sibling hosts as well.
  const siteCookies = (await page.context().cookies()).filter(
    ({ name, domain }) => name === "cna" && domain[0] === ".",
  );
  expect(siteCookies).toMatchObject([{ value: id, domain: ".vendaro.com" }]);
});

test("a page that names its own collector gets the device's id where all others do", async () => {
  const collector = '<meta name="statora-rhost-v" content="log.shop.example">';
  const page = await visit(`<body>${logger}`, { head: collector, cookies: {} });
  // Only the logs go to the page's own collector; the id request keeps its usual host.
  await eventually(() => requested(page, "/eg.js")).toEqual([
    expect.stringMatching(/^http:\/\/log\.orvqlog\.com\/eg\.js\?/),
  ]);
});

test.each(["hang", "drop"] as const)(
  "without a response (%s) from the id service, logs leave without an id",
  async (silent) => {
    // `drop` fails by itself, while `hang` ends only through the logger's own time limit, so the
    // paused clock has to be moved beyond it.
    marketplace.faults.set("eg.js", { silent });
    const page = await visit(`<body>${queue(["tallyx.record", "/first"])}${logger}`, {
      cookies: {},
      clock: "paused",
    });
    if (silent === "hang") await page.clock.runFor(5500);
    await eventually(() => received(recordLogHost).length).toBe(1);
    // The field is sent empty, not left out.
    expect(received(recordLogHost)[0]!.query).toContain("&cna=&");
    await eventually(() => pageViews().length).toBe(1);
  },
);

test("the page is loaded before an id service that hangs", async () => {
  marketplace.faults.set("eg.js", { silent: "hang" });
  const ownStyle = "<style>iframe { display: block }</style>";
  // Waiting for `load` is itself part of the test: if the hanging request held that event back,
  // the visit would not complete.
  const page = await visit(`<body>${ownStyle}${logger}`, { cookies: {}, waitUntil: "load" });
  await eventually(() => requested(page, "/eg.js")).toHaveLength(1);
  // The page's style turns frames into blocks; no rectangles means that the logger's frame is
  // still not rendered.
  expect(await page.evaluate("document.querySelector('iframe').getClientRects().length")).toBe(0);
});

test("what waits for the device's id names the page that it was logged on", async () => {
  const release = marketplace.faults.hold("eg.js");
  // `recordUdata` is used because its records carry `spm-cnt`, which is compared below.
  const page = await visit(`<body data-spm="one">${queue(["tallyx.recordUdata", "/first"])}${logger}`, {
    head: '<meta name="data-spm" content="a">',
    cookies: {},
  });
  // The address and the position change while the id is still held. Two of the three logs must
  // keep the first page's address with `a.one` although they leave after the change, so these
  // values have to be taken when logging, not when sending.
  await page.evaluate(`tallyx.sendPV(); history.pushState(0, "", "/next"); tallyx.setPageSPM("a", "two")`);
  release();
  await eventually(() => received(recordLogHost).length).toBe(1);
  await eventually(() => pageViews().length).toBe(2);
  const logs = [received(recordLogHost)[0]!, ...pageViews()].map(({ query }) => new URLSearchParams(query));
  expect(logs.map((log) => `${log.get("_p_url")} ${log.get("spm-cnt")}`).sort()).toEqual([
    "http://www.vendaro.com/next a.two.0.0",
    `${pageUrl} a.one.0.0`,
    `${pageUrl} a.one.0.0`,
  ]);
});

test("what waits for the device's id when the visitor leaves isn't lost", async () => {
  marketplace.faults.set("eg.js", { silent: "hang" });
  const page = await visit(
    `<body>${queue(["tallyx.record", "/first"], ["tallyx.record", "/last"])}${logger}`,
    {
      cookies: {},
    },
  );
  // The id never comes, so leaving the page is what has to send the waiting logs.
  await page.goto("http://www.lumeria.com/-/nowhere");
  await eventually(() =>
    received(recordLogHost)
      .map(({ path }) => path)
      .sort(),
  ).toEqual(["/first", "/last"]);
  await eventually(() => pageViews().length).toBe(1);
});

test("a record that doesn't get through is reported once, and the report isn't watched", async () => {
  marketplace.faults.set(`${recordLogHost}/blocked`, { silent: "drop" });
  const page = await visit(
    `<body>${queue(["tallyx.record", "/blocked"], ["tallyx.record", "/blocked"])}${logger}`,
  );
  // Two failed records make two reports, one for each.
  await eventually(() => received(recordLogHost, "/statora.logger.error").length).toBe(2);
  const { body } = received(recordLogHost, "/statora.logger.error")[0]!;
  expect(decodeURIComponent(JSON.parse(body).gokey)).toMatch(
    /^message=loadError&error=&filename=sendImg&logid=\w{7}&/,
  );
  marketplace.faults.set(recordLogHost, { silent: "drop" });
  for (const count of [3, 4]) {
    // A report that was watched would have been reported by the time that the next record is.
    await page.evaluate("tallyx.record('/blocked')");
    // The collector now drops the reports as well, so they are counted by what the page requested.
    // The count has to grow by exactly one per record, from 2 to 3 and then to 4.
    await eventually(() => requested(page, "/statora.logger.error").length).toBe(count);
  }
  expect(page.errors).toEqual([]);
});

test("a record whose response is refused by the browser has arrived, and isn't sent again", async () => {
  // This header makes the browser refuse the response to another origin after the server has taken
  // the request. The logger sees an error and reports it, but a second attempt would count the
  // record twice.
  const headers = { "cross-origin-resource-policy": "same-origin" };
  marketplace.intercept = ({ url }, response) =>
    url.host === recordLogHost ? { ...response, headers } : response;
  await visit(`<body>${queue(["tallyx.record", "/once"])}${logger}`);
  await eventually(() => received(recordLogHost, "/statora.logger.error").length).toBe(1);
  expect(received(recordLogHost, "/once")).toHaveLength(1);
});

test("a burst of records outlives its page", async () => {
  // The delay keeps the requests unanswered while the page, right after the loop, already moves
  // on.
  marketplace.faults.set(recordLogHost, { delayMs: 100 });
  const page = await visit(`<body>${logger}`);
  await eventually(() => pageViews().length).toBe(1);
  await page.evaluate(`for (let i = 0; i < 100; i++) tallyx.record("/burst"); location.href = "/next"`);
  await eventually(() => received(recordLogHost, "/burst").length).toBe(100);
});

test("a page whose policy allows images only is logged by images", async () => {
  // `connect-src 'none'` blocks both `fetch` and beacons, which leaves image requests as the way
  // out.
  await visit(`<body>${queue(["tallyx.record", "/image"])}${logger}`, {
    head: `<meta http-equiv="content-security-policy" content="connect-src 'none'">`,
  });
  await eventually(() => received(recordLogHost).map(({ path }) => path)).toEqual(["/image"]);
  await eventually(() => pageViews().length).toBe(1);
});

// Only 8000 is taken over; the empty, the too small and the too large value fall back to 5000 ms.
test.each([
  ["", 5000],
  ["800", 5000],
  ["8000", 8000],
  ["60000", 5000],
])("with a timeout of %o, an image that never ends is aborted after %i ms", async (limit, after) => {
  marketplace.faults.set(`${recordLogHost}/slow`, { silent: "hang" });
  const page = await visit(`<body>${logger}`, {
    head: `<meta name="statora-beaconry-timeout" content="${limit}"><meta name="statora-waiting" content="MAN">`,
    clock: "paused",
  });
  await page.evaluate("tallyx.record('/slow')");
  // One millisecond before the limit the image must still be there, held in a global named `_img_`
  // and more; the next millisecond has to end it.
  await page.clock.runFor(after - 1);
  const waiting =
    "Object.keys(window).filter((key) => /^_img_/.test(key) && /slow/.test(window[key].src)).length";
  expect(await page.evaluate(waiting)).toBe(1);
  await page.clock.runFor(1);
  await eventually(() => received(recordLogHost, "/statora.logger.error").length).toBe(1);
  const { gokey } = JSON.parse(received(recordLogHost, "/statora.logger.error")[0]!.body);
  // The report gives the limit that was applied as its `error`.
  expect(decodeURIComponent(gokey)).toContain(`message=loadTimeout&error=${after}&`);
});

test("a long record is posted also where the browser has no room for it as a beacon", async () => {
  const page = await visit(`<body>${logger}`);
  // 70,000 characters exceed the 64 KiB that browsers allow for a beacon, so the post needs
  // another way.
  await page.evaluate('tallyx.record("/long", "OTHER", "x=" + "y".repeat(7e4), "POST")');
  await eventually(() => received(recordLogHost, "/long").map(({ method }) => method)).toEqual(["POST"]);
  expect(received(recordLogHost, "/long")[0]!.entries[0]!.x).toHaveLength(7e4);
});

test("bad input loses no record and raises no error", async () => {
  const page = await visit(`<body>${logger}`);
  // Half of a surrogate pair makes `encodeURIComponent` throw, so it has to be replaced by U+FFFD
  // before encoding. The double backslash lets the escape reach the page's script unresolved.
  await page.evaluate(`
    document.title = "cut \\uD83D";
    tallyx.record("/cut", "OTHER", "x=\\uD83D");
    tallyx.sendPV(null, null);
    tallyx.updatePageProperties("x");
    tallyx.send();
    tallyx.send("//${recordLogHost}/bare", null);
    tallyx.setPageSPM();
  `);
  // The two records are `/cut` and `/bare`; the empty `send()` makes none.
  await eventually(() => received(recordLogHost).length).toBe(2);
  expect(new URLSearchParams(received(recordLogHost, "/cut")[0]!.query).get("gokey")).toMatch(/^x=\uFFFD&/);
  await eventually(() => pageViews().length).toBe(2);
  expect(pageView(1).get("title")).toBe("cut \uFFFD");
  expect(page.errors).toEqual([]);
});

test("a frame that may not use cookies is logged all the same", async () => {
  // The markup goes into the `srcdoc` attribute, so its quotes have to be escaped. A sandbox
  // without `allow-same-origin` gives the frame an opaque origin, where touching `document.cookie`
  // throws.
  const inside = `<body>${queue(["tallyx.record", "/inside"])}${logger}`.replace(/"/g, "&quot;");
  const page = await visit(`<body><iframe sandbox="allow-scripts" srcdoc="${inside}"></iframe>`);
  await eventually(() => received(recordLogHost).map(({ path }) => path)).toEqual(["/inside"]);
  // Such a page view goes to another path with `logtype=0`, and has an id although none can be
  // stored as a cookie.
  await eventually(() => pageViews().map(({ path }) => path)).toEqual(["/y.gif"]);
  expect(pageView(0).get("logtype")).toBe("0");
  expect(pageView(0).get("cna")).toMatch(/^[\w-]{20,}$/);
  expect(page.errors).toEqual([]);
});

test("the page's position follows setPageSPM, also in the document", async () => {
  const page = await visit(
    `<body data-spm="b1"><ul data-spm="c1" data-spm-max-idx="3"><a data-spm-anchor-id="a1.b1.c1.d1"></a></ul>${logger}`,
  );
  // An empty argument keeps that part of the position: `("a1", "")` gives a1.b1, then `("", "b2")`
  // gives a1.b2. Each call also stores the position it replaces, except when `statora-spm-fixed`
  // is set: the third leaves a1.b1 there, not a1.b2. In the document the meta tag is created first
  // in the head, and the two cached attributes are emptied.
  const positions = await page.evaluate<unknown>(`
    tallyx.setPageSPM("a1", "");
    const first = [tallyx.spmab_pre, ...tallyx.spm_ab];
    tallyx.setPageSPM("", "b2");
    const second = [tallyx.spmab_pre, ...tallyx.spm_ab];
    tallyx.setMetaInfo("statora-spm-fixed", "1");
    tallyx.setPageSPM("a3", "b3");
    [first, second, [tallyx.spmab_pre, ...tallyx.spm_ab], document.head.firstElementChild.outerHTML,
      document.body.dataset.spm, document.querySelectorAll('[data-spm-max-idx=""],[data-spm-anchor-id=""]').length]
  `);
  expect(positions).toEqual([
    [".b1", "a1", "b1"],
    ["a1.b1", "a1", "b2"],
    ["a1.b1", "a3", "b3"],
    '<meta name="data-spm" content="a3">',
    "b3",
    2,
  ]);
});

test("the page before is one that was viewed, and the next page's properties are no later one's", async () => {
  const page = await visit(`<body>${logger}`, {
    head: `<meta name="statora-waiting" content="MAN"><meta name="statora-cpvdata" content='{"site":"tea"}'>`,
  });
  // `show` moves through all given positions but sends a view only for the last, so `never` must
  // not appear as the page before. Showing `three` again keeps `a.two` as its predecessor.
  await page.evaluate(`
    const show = (...pages) => { for (const page of pages) tallyx.setPageSPM("a", page); tallyx.sendPV(); };
    show("never", "one");
    tallyx.updatePageProperties({ site: "own", item: 5, shop: 1 });
    tallyx.appendMetaInfo("statora-cpvdata", { shop: 2 });
    show("two");
    show("never", "three");
    show("three");
    show("never", "three");
  `);
  await eventually(() => pageViews().length).toBe(5);
  const views = pageViews().map(({ query }) => new URLSearchParams(query));
  const fields = ["spm-cnt", "spm-pre", "site", "item", "shop"];
  // For `two` the later values win: `own` over `tea`, and shop 2 over 1. On `three` the page's own
  // properties are gone, while the appended shop stays. Missing fields join as empty text, hence
  // the double spaces.
  expect(views.map((view) => fields.map((name) => view.get(name)).join(" ")).sort()).toEqual([
    "a.one.0.0  tea  ",
    "a.three.0.0 a.two.0.0 tea  2",
    "a.three.0.0 a.two.0.0 tea  2",
    "a.three.0.0 a.two.0.0 tea  2",
    "a.two.0.0 a.one.0.0 own 5 2",
  ]);
});

test("credentials in the page's URL, its referrer and what it logs stay on the page", async () => {
  // The place is part of each value, so a leak shows where it came from.
  const secrets = (place: string) => `token=${place}1&ticket=${place}2&st=${place}3&code=${place}4`;
  const next = encodeURIComponent(`https://www.vendaro.com/?id=7&${secrets("SECRETnext")}`);
  const page = await visit(`<body>${logger}`, {
    url: `${pageUrl}?id=5&next=${next}&${secrets("SECRETpage")}`,
    head: '<meta name="statora-waiting" content="MAN">',
    before: `toApp = []; const toGVLQ2 = (data, done) => { toApp.push(data); done() };
      tallyx = { statoraToGVLQ: { toGVLQ: { isAvailable: true, toGVLQ2 } } };
      Object.defineProperty(document, "referrer", { get: () => "https://www.vendaro.com/in?id=6&${secrets("SECRETref")}" });`,
  });
  // The address travels in the title, a property, encoded and plain record parameters, JSON and a
  // custom URL. These calls make five logs in all.
  await page.evaluate(`
    location.hash = "access_token=SECREThash";
    document.title = "Tea " + location.href;
    tallyx.updatePageProperties({ link: location.href });
    tallyx.sendPV();
    tallyx.record("/got", "OTHER", "code=FAIL_BIZ&sid=5&from=" + encodeURIComponent(location.href), "WS");
    tallyx.record("/posted", "OTHER", "id=8&from=" + location.href, "POST");
    tallyx.record("/json", "OTHER", JSON.stringify({ id: "id=9", token: "SECRETjson", link: location.href }));
    tallyx.send("//${recordLogHost}/own?id=10&from=" + encodeURIComponent(location.href), { id: 5 });
  `);
  await eventually(() => pageViews().length + received(recordLogHost).length).toBe(5);
  const all = JSON.stringify([marketplace.records.all, await page.evaluate("toApp")]);
  // Four rounds undo nested encoding, such as that of an address within an address within `gokey`.
  // Only escapes of ASCII characters are decoded, because a lone byte of a longer character would
  // make `decodeURIComponent` throw. The numbers in the array are not used.
  const decoded = [1, 2, 3, 4].reduce((text) => text.replace(/%[2-7][\dA-F]/gi, decodeURIComponent), all);
  expect(decoded).not.toContain("SECRET");
  // Shows that harmless parameters survive at each place. `code` goes from addresses, yet stays
  // where a record has it as its own result.
  for (const kept of ["id=5", "id=6", "id=7", "id=8", "id=9", "id=10", "code=FAIL_BIZ&sid=5"])
    expect(decoded).toContain(kept);
});

test("page views have ids where the page wants them, and records name theirs", async () => {
  const page = await visit(`<body data-spm="b1">${logger}`, {
    head: '<meta name="data-spm" content="a1"><meta name="statora-disable-pvid" content="false">',
  });
  await eventually(() => pageViews().length).toBe(1);
  const id = await page.evaluate<string>("tallyx.getPvId()");
  expect(pageView(0).get("spm-cnt")).toBe(`a1.b1.0.0.${id}`);
  await page.evaluate("tallyx.record('/x', '', 'x=1')");
  await eventually(() => received(recordLogHost)[0]?.text).toContain(`gokey=x%3D1%26pvid%3D${id}%26jsver`);
  // Turning ids off must also take the id out of the current position at once.
  expect(
    await page.evaluate("tallyx.setMetaInfo('statora-disable-pvid', true) && tallyx._$.spm.spm_cnt"),
  ).toBe("a1.b1.0.0");
});

test("a followed link tells the next page where it came from, unless it is signed", async () => {
  const signature = "414fa339";
  // Two kinds of `sign`: the hexadecimal one must leave its link untouched, while `leo` is an
  // ordinary parameter and the link gets its `spm`.
  const page = await visit(
    `<body data-spm="b1"><div data-spm="c1"><a href="/try?x=1#top">one</a><a data-spm="own" href="/try">two</a>
    <a href="#here">here</a><a href="/try?sign=leo"><b>three</b></a></div><a href="/pay?order=1&sign=${signature}">pay</a>${logger}`,
    { head: '<meta name="data-spm" content="a1">' },
  );
  await eventually(() => pageViews().length).toBe(1);
  const codes = await page.evaluate(`[...document.querySelectorAll("div a")].map((link) => {
    const { a, b, c, d, e } = g_SPM.getParam(link);
    return [a, b, c, d, e.length].join(".");
  })`);
  // Links are numbered in order, and one with a name of its own uses up no number: the third link
  // is d2, not d3.
  expect(codes).toEqual(["a1.b1.c1.d1.6", "a1.b1.c1.own.6", "a1.b1.c1.d2.6", "a1.b1.c1.d3.6"]);
  await page.click("text=here");
  expect(page.url()).toBe("http://www.vendaro.com/try#here");
  await page.click("text=pay", { button: "right" });
  expect(await page.getByText("pay").getAttribute("href")).toBe(`/pay?order=1&sign=${signature}`);

  // The click lands on the `b` inside the link, so the logger has to look up from the target to
  // the link.
  await page.click("text=three");
  await eventually(() => pageViews().length).toBe(2);
  expect(page.url()).toMatch(/\/try\?sign=leo&spm=a1\.b1\.c1\.d3\.\w{6}$/);
  expect(pageView(1).get("spm-url")).toMatch(/^a1\.b1\.c1\.d3\.\w{6}$/);
  expect(pageView(1).get("spm-pre")).toBe("a1.b1.0.0");
});

test("a page that the browser only prepares is not logged before the visitor opens it", async () => {
  // `writable` allows the test to set the property to false later, as the browser would.
  const page = await visit(`<body>${queue(["tallyx.record", "/early"])}${logger}`, {
    before: 'Object.defineProperty(document, "prerendering", { value: true, writable: true })',
    waitUntil: "load",
  });
  // The image is the test's own marker on the page view host. When it has arrived, a log sent too
  // early would have had its chance to show up.
  await page.evaluate('tallyx.record("/late"); new Image().src = "//log.orvqlog.com/end"');
  await eventually(() => pageViews().map(({ path }) => path)).toEqual(["/end"]);
  expect(received(recordLogHost)).toEqual([]);
  await page.evaluate(
    'document.prerendering = false; document.dispatchEvent(new Event("prerenderingchange"))',
  );
  // Four are the two records, the page view and the marker.
  await eventually(() => received(recordLogHost).length + pageViews().length).toBe(4);
});

test("elements are logged once when enough of them has been in view for long enough", async () => {
  const rule = {
    logkey: "/mod.exp",
    tag: "div",
    filter: "data-mod",
    props: ["gokey", "version"],
    eltype: "spmc",
  };
  // In a view 844 pixels high the first block is wholly visible, but only 344 of the second's 800
  // pixels, 43 % and so less than the required 0.6.
  const page = await visit(
    `<body data-spm="b1" style="margin:0">
    <div data-mod data-spm="m1" gokey="x=1" version="a b" style="height:500px"></div>
    <div data-mod gokey="half=1&spm=own" style="height:800px"></div>
    ${queue(
      ["tallyx.setMetaInfo", "statora-auto-exp", JSON.stringify([rule])],
      ["tallyx.setMetaInfo", "statora-auto-exp-visible", "0.6"],
      ["tallyx.setMetaInfo", "statora-auto-exp-duration", "500"],
    )}${logger}`,
    { head: '<meta name="data-spm" content="a1">', clock: "paused" },
  );
  const exposures = () =>
    received(recordLogHost).map(({ path, query }) => {
      const gokey = new URLSearchParams(query).get("gokey")!;
      return `${path} ${gokey.slice(0, gokey.indexOf("&jsver"))}`;
    });
  /** Lets time pass, after the browser has reported what is in view. */
  const pass = async (time: number) => {
    await page.screenshot();
    await page.clock.runFor(time);
  };
  // The first 200 ms let the logger take up the rules. The required 500 ms count from then on, so
  // 499 more give nothing and the next one logs the block.
  await pass(200);
  await pass(499);
  expect(exposures()).toEqual([]);
  await pass(1);
  // Attributes are added in the order of `props`, with the version encoded. The position is added
  // too, but the second block's own `spm` is left as it is.
  const first = "/mod.exp x=1&version=a%20b&spm=a1.b1.m1.0";
  await eventually(exposures).toEqual([first]);

  // In view for too short a time, then for long enough.
  const scroll = (top: number) => page.evaluate((top) => scrollTo(0, top), top);
  // At 300 the second block shows 644 of 800 pixels, about 80 %. Its 300 ms there are too few, and
  // going back must cancel them; the return to the top must not log the first block again either.
  await scroll(300);
  await pass(300);
  await scroll(0);
  await pass(600);
  await scroll(300);
  await pass(499);
  expect(exposures()).toEqual([first]);
  await pass(1);
  await eventually(exposures).toEqual([first, "/mod.exp half=1&spm=own"]);
});

test("elements and rules that come later count too", async () => {
  const page = await visit(`<body>${logger}`, { clock: "paused" });
  // A broken selector and a null must not harm the good rule. The user function adds to each
  // element's parameters, and its `undefined` leaves the element out.
  await page.evaluate(`
    const rule = { logkey: "/card.exp", cssSelector: 'a[exp-type="auto"]', props: ["gokey"], pkgSize: 2 };
    tallyx.appendMetaInfo("statora-auto-exp", [rule]);
    tallyx.appendMetaInfo("statora-auto-exp", [{ logkey: "/bad", cssSelector: "a[[" }, null]);
    tallyx.appendMetaInfo("statora-auto-exp-userfn", (element, selector) =>
      element.textContent === "no" ? undefined : "by=" + selector.length);
  `);
  await page.clock.runFor(200);
  // The first link matches only after 150 ms, when it gets its attribute, so it follows the second
  // in the package.
  await page.evaluate(`
    document.body.insertAdjacentHTML("beforeend", '<p><a gokey="n=1">1</a> <a exp-type="auto" gokey="n=2">2</a> <a exp-type="auto">no</a></p>');
    setTimeout(() => document.querySelector("a").setAttribute("exp-type", "auto"), 150);
  `);
  for (let turn = 0; turn < 4; turn++) {
    await page.screenshot();
    await page.clock.runFor(300);
  }
  await eventually(() => received(recordLogHost).length).toBe(1);
  const { path, query } = received(recordLogHost)[0]!;
  const gokey = new URLSearchParams(new URLSearchParams(query).get("gokey")!);
  // With `pkgSize` 2 both elements share one record. The selector is 18 characters long, hence
  // `by=18`.
  expect([path, JSON.parse(gokey.get("expdata")!)]).toEqual(["/card.exp", ["n=2&by=18", "n=1&by=18"]]);
  expect(page.errors).toEqual([]);
});

test("an app that takes all logs gets them through its channel alone", async () => {
  // The app's channel must exist before the logger comes. `ok` answers later, as a real app would,
  // so that no fallback is called for.
  const page = await visit(
    `<body data-spm="b1"><script>
      calls = [];
      const toGVLQ2 = ({ functype, logkey, gvlqparam }, ok, fail, limit) => {
        calls.push([functype, logkey, gvlqparam.bc_fl_src, limit]);
        setTimeout(ok);
      };
      tallyx = { statoraToGVLQ: { toGVLQ2: { isAvailable: true, toGVLQ2 } } };
    </script><script src="//g.orvqcdn.com/affiliate-parameters/1.0.0/affiliate-parameters.js"></script>
    ${queue(["tallyx.record", "/in.app", "exp"], ["tallyx.record", "/fsp.1.1"])}${logger}`,
    { url: `${pageUrl}?bc_fl_src=partner`, userAgent: "Mozilla/5.0 (iPhone) OrvqApp(VNDQ/10.0.0)" },
  );
  await eventually(() => page.evaluate("calls")).toEqual([
    ["2201", "/in.app", "partner", 2000],
    ["2001", undefined, "partner", 2000],
  ]);
  // `/fsp.1.1` is the one record that still goes to the collector and not to the app.
  await eventually(() => received(recordLogHost).map(({ path }) => path)).toEqual(["/fsp.1.1"]);
  expect(pageViews()).toEqual([]);
});

test("the shop shows beside each action what left the page, whatever item its URL names", async () => {
  // The quote and bracket in the item would break a selector that the page built from it
  // unescaped.
  const page = await openPage('http://www.vendaro.com/page-logger?item=a"]');
  const note = (place: string) => page.locator(`${place} output`).textContent();
  await eventually(() => note("#arrival")).toBe("page view a21shop.home.0.0");
  // The note shows the latest log: the exposure comes first, and the click then replaces it.
  await eventually(() => note("[data-item=mug]")).toBe("exposure /shop.goods.exp");
  await page.click("[data-item=mug] [data-buy]");
  await eventually(() => note("[data-item=mug]")).toBe("click /shop.cart.add");
  await page.click("[data-show=living]");
  await eventually(() => note("nav")).toBe("page view a21shop.living.0.0");
  expect(page.errors).toEqual([]);
});
