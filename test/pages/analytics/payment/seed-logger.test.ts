import { expect, test } from "vitest";
import { openMarketplace, type TestPage, userAgents } from "../../../support/index.ts";
import { noteRecordUrls, requestsAfter } from "./requests.ts";

const { marketplace, openBarePage, waitForRecords } = openMarketplace();

const pageUrl = "https://www.coinvera.com/bare";
const collector = "https://bi.coinvera.com/web/bi.do";

const open = ({ before = "", ...options }: Parameters<typeof openBarePage>[0] = {}) =>
  openBarePage({
    url: `${pageUrl};jsessionid=7?q=1`,
    scripts: ["seed-logger"],
    cookies: { cna: "device" },
    clock: "paused",
    before: `${noteRecordUrls} Math.random = () => 0.5; ${before}`,
    ...options,
  });

/** "<kind> <ref> <pg>" of each record, with "~" for the page's bare URL. */
const recordsAfter = async (page: TestPage, script = "") =>
  (await requestsAfter(page, script)).map((url) => {
    const { BIProfile, ref, pg } = Object.fromEntries(new URL(url).searchParams);
    return `${BIProfile} ${ref} ${pg}`.replaceAll(pageUrl, "~");
  });

test("the page view is exact, sent once, and matched through the log host on a device without an id", async () => {
  const page = await open({ url: `${pageUrl}?q=1`, cookies: {}, userAgent: userAgents.iphone });
  const query =
    "ref=-&pg=https%3A%2F%2Fwww.coinvera.com%2Fbare%3Fq%3D1&screen=390x844&color=-&BIProfile=page&sc=24-bit" +
    `&utmhn=www.coinvera.com&_clnt=${encodeURIComponent("ios/17.5|webkit/605.1.15|safari/17.5|iphone/-1")}` +
    "&r=0.5&v=1.1&role_id=u1";
  expect(
    await requestsAfter(page, 'Tracker.config({ role_id: "u1" }); Tracker.start(); Tracker.start()'),
  ).toEqual([
    `${collector}?${query}`,
    `https://log.orvqlog.com/5.gif?url=${encodeURIComponent(`https://bi.coinvera.com/web/1.do?${query}`)}`,
  ]);
  const [matched] = await waitForRecords({ path: "/web/1.do" });
  expect(matched?.query).toBe(`${query}&cna=`);
});

test("calls make records, each kind a chain of its own", async () => {
  const page = await open({
    scripts: ["seed-logger"],
    body: ({ scripts }) => `<script src="${scripts("seed-logger")}"></script>`,
  });
  const cases: [string, string[]][] = [
    [
      'Tracker(); Tracker.click("buy"); Tracker.click("nav:foot:1")',
      ["clk ~ ~?seed=buy", "nav ~ ~?seed=foot"],
    ],
    ["Tracker.send(1, 2)", ["clk ~?seed=buy ~?seed=deprecated-api-tracker-send"]],
    ['Tracker.log("a b"); Tracker.log("c", "own")', ["syslog ~ ~?seed=a%20b", "own ~ ~?seed=c"]],
    [
      'Tracker.calc("load", ""); Tracker.calc("n", 0)',
      ["calc ~ ~?value&seed=load", "calc ~?value&seed=load ~?value=0&seed=n"],
    ],
    ['Tracker.config(null); Tracker.on("click", 5); Tracker.log(Object.create(null))', []],
    [
      `const edit = (fields) => { fields.pg = "edited" };
       Tracker.on("log:syserr", edit).error("x"); Tracker.off("log:syserr", edit).error("y")`,
      ["syserr ~ edited", "syserr edited ~?seed=y"],
    ],
    [
      'history.replaceState(0, "", "#tab"); Tracker.config({ hash_filter_off: true }); Tracker.log("h", "k")',
      ["k ~#tab ~#tab?seed=h"],
    ],
    ['Tracker.pvonly(1); Tracker.click("buy"); Tracker.start()', ["page - ~;jsessionid=?q=1#tab"]],
  ];
  for (const [script, expected] of cases) expect(await recordsAfter(page, script), script).toEqual(expected);
  expect(page.errors).toEqual([]);
});

test("presses on seeded elements are logged, once although the script came twice", async () => {
  const page = await open({
    url: `${pageUrl}?_scType=own`,
    body: ({ scripts }) => `<script src="${scripts("seed-logger")}"></script><p id="plain">x</p>
      <a seed="foot-2" href="?_scType=promo&x=1"><b id="inner">x</b></a>
      <a id="top" data-seed="up" href="${pageUrl}?_scType=own#top">x</a>`,
  });
  const press = (id: string, type = "mousedown") =>
    recordsAfter(
      page,
      `document.getElementById("${id}").firstChild.dispatchEvent(new Event("${type}", { bubbles: true }))`,
    );
  expect(await press("plain")).toEqual([]);
  expect(await press("inner")).toEqual(["clk ~ ~?seed=foot-2&_scType=promo"]);
  await page.evaluate(
    'Tracker.on("click", (event, element, fields) => { fields.ref = event.type + element.id })',
  );
  expect(await press("top", "touchstart")).toEqual(["clk touchstarttop ~?seed=up"]);
});

test("a hash change is a page view unless it follows the start or the last one within 500 ms", async () => {
  const page = await open();
  const counts = [];
  for (const waitMs of [300, 500, 200, 301]) {
    await page.clock.runFor(waitMs);
    counts.push((await requestsAfter(page, 'dispatchEvent(new Event("hashchange"))')).length);
  }
  expect(counts).toEqual([0, 1, 0, 1]);
});

test("a framed page's view is of its own kind", async () => {
  await open({
    body: "<script>self === top ? document.write('<iframe src=?framed></iframe>') : Tracker.start()</script>",
  });
  const [record] = await waitForRecords({ path: "/web/bi.do" });
  expect(record?.entries[0]?.BIProfile).toBe("iframe");
});

const ownCollector = "https://bi.coinvera.com/web/own.do";
const lost = [
  `${collector}?a`,
  "https://pay.evil.com/transfer?to=me",
  `${collector}/../logout?a`,
  `${ownCollector}?b`,
];

test.each([
  [999, "https://before", [`${collector}?a`], [`${ownCollector}?b`]],
  [1500, "-", [], []],
])(
  "%i ms after the last page, only beacons for configured collectors are sent again",
  async (ageMs, ref, atOnce, later) => {
    const entries = new URLSearchParams({
      ref: "https://before",
      "ref-unload-time": `${1000 - ageMs}`,
      lost: lost.join(),
    });
    const page = await open({ before: `window.name = "nameStorage:own?${entries}"` });
    expect(await requestsAfter(page)).toEqual(atOnce);
    expect(await requestsAfter(page, `Tracker.config({ base_url: "${ownCollector}" })`)).toEqual(later);
    expect(await recordsAfter(page, "Tracker.start()")).toEqual([`page ${ref} ~;jsessionid=?q=1`]);
    expect(await page.evaluate("window.name")).toBe("own");
  },
);

test("a record that is under way is left to the next page, for half a minute", async () => {
  marketplace.faults.set(collector.slice("https://".length), { silent: "hang" });
  const page = await open();
  await page.evaluate("Tracker.start()");
  const handsOver = () => page.evaluate(`dispatchEvent(new Event("beforeunload")), /lost=http/.test(name)`);
  await page.clock.runFor(29_999);
  expect(await handsOver()).toBe(true);
  await page.clock.runFor(1);
  expect(await handsOver()).toBe(false);
});

test("the collectors refuse what is not theirs", async () => {
  const page = await open({ url: pageUrl });
  const urls = [
    `${collector}?pg=x`,
    "https://log.orvqlog.com/5.gif?url=https://pay.evil.com/web/1.do",
    "https://collect.coinvera.com/spmRecord.json?data=DW-COOKIE,short&time=1&_input_charset=utf-8",
  ];
  for (const url of urls) expect((await page.goto(url))?.status(), url).toBe(400);
  expect(marketplace.records.all).toEqual([]);
});
