/*
 * Loads the logger module in a page with a paused clock and checks which records reach the store,
 * when, and in what form. `open` leaves `log` and `makeLogger` as globals of the page, and the
 * tests call them in evaluated scripts. Because the clock moves by hand, the limits of waiting can
 * be checked to the millisecond; sending itself is real, so arrivals are awaited.
 */
import { expect, test } from "vitest";
import { logServiceEndpoints } from "../../../src/shared/settings/cloud.ts";
import { eventually, openMarketplace } from "../../support/index.ts";

const { marketplace, openBarePage, waitForRecords } = openMarketplace();
const store = { path: "/logstores/site/track" };
const id = "@nimbrel/logger-nlgq/index";

async function open(options = "", cookies: Record<string, string> = {}) {
  const url = "http://www.nimbrel.com/bare?spm=a.b&id=1#top";
  const page = await openBarePage({ url, modules: [id], clock: "paused", cookies });
  // `options` is source text placed inside the object literal, so functions in it are created in
  // the page. The final 0 becomes the result of the script in place of the logger function.
  await page.evaluate(`logs = modules["${id}"];
    makeLogger = (endpoint) => logs.default({ project: "web", logstore: "site", endpoint, ${options} });
    log = makeLogger("${logServiceEndpoints.mainland}"); 0`);
  return page;
}

test("a record reaches the store as strings, with the page's and the console's fields", async () => {
  const page = await open("defaultParams: () => ({ own: 1 })", { login_nimbrelid_pk: "42" });
  // "waits" stays behind because the clock stands still; the instant record leaves alone, so
  // exactly one entry is expected.
  await page.evaluate(`{
    const circle = {};
    circle.self = circle;
    log("waits");
    log.warn("视图", { none: "", nil: null, zero: 0, no: false, map: { a: 1 }, circle, TIME: 5 }, { instant: true, group: "X" });
  }`);
  const [record] = await waitForRecords(store);
  expect(record?.host).toBe(`web.${logServiceEndpoints.mainland}`);
  expect(JSON.parse(record!.body).__topic__).toBe("视图");
  expect(record?.entries).toMatchObject([
    {
      TOPIC: "视图",
      GROUP: "WARN",
      TIME: "5",
      zero: "0",
      no: "false",
      map: '{"a":1}',
      circle: "TypeError: cyclic object value",
    },
  ]);
  expect(record?.entries).toMatchObject([
    {
      LOCATION_SEARCH: "id=1",
      LOCATION_HASH: "top",
      IN_IFRAME: "false",
      own: "1",
      uidMain: "42",
      channel: "OFFICIAL",
      locale: "zh-CN",
    },
  ]);
  // Empty and null values are left out altogether, while `zero` and `no` above are kept as "0" and
  // "false".
  expect(
    Object.keys(record!.entries[0]!).filter((name) => ["none", "nil", "REFERRER"].includes(name)),
  ).toEqual([]);
  expect(
    await page.evaluate(
      `[{ pre: "b", dev: "c" }, { pre: "" }].map((stores) => logs.chooseStoreByEnv("a", stores))`,
    ),
  ).toEqual(["b", "a"]);
});

test("records wait out the first ten seconds, then leave by count or after a pause, whatever the store does", async () => {
  const page = await open();
  const logMany = (count: number) => page.evaluate(`for (let n = 0; n < ${count}; n++) log("many")`);
  const requestCount = () => page.evaluate("count");
  await page.evaluate("count = 0; { const real = fetch; fetch = (...call) => (count++, real(...call)); } 0");
  await logMany(100);
  await page.clock.runFor(9999);
  expect(await requestCount()).toBe(0);
  await page.clock.runFor(1);
  const [first] = await waitForRecords(store);
  expect(JSON.parse(first!.body).__topic__).toBe("@nimbrel/logger-nlgq/merged");

  // The fault applies to one request, the batch of 64. It must be used up before the last batch
  // leaves, which the wait for an empty fault list ensures.
  marketplace.faults.set(store.path, { silent: "hang", times: 1 });
  const hanging = page.waitForRequest(`**${store.path}`);
  await logMany(64);
  expect(await requestCount()).toBe(2);
  await hanging;
  await page.clock.runFor(20_000);
  // 62 records and "late" make 63, one short of the 64 that leave at once. They go after 199 + 200
  // = 399 ms, so nothing has been sent at 398.
  await logMany(62);
  await page.evaluate(`log("late", {}, { delay: 199 })`);
  await page.clock.runFor(398);
  expect(await requestCount()).toBe(2);
  await eventually(() => marketplace.faults.list).toEqual({});
  await page.clock.runFor(1);
  expect((await waitForRecords(store, 2)).map(({ entries }) => entries.length)).toEqual([100, 63]);
  expect(page.errors).toEqual([]);
});

test("once keys, sampling and filters drop records; overseas visitors stay out of mainland stores", async () => {
  const page = await open("onBeforeSend: () => window.verdict", { nimbrel_site: "INTL" });
  // Record 1 is dropped by sampling, as 0.5 is above 0.25, and doesn't use up its key, so 2 is
  // kept. 3 and 5 repeat the keys of 2 and 4. A verdict of 0 keeps 7; `false` drops 8.
  await page.evaluate(`
    log("mainland", {}, { instant: true });
    log = makeLogger("${logServiceEndpoints.singapore}");
    Math.random = () => 0.5;
    log("once", { n: 1 }, { once: true, sampling: 0.25 });
    [true, true, "a", "a", "b"].forEach((once, n) => log("once", { n: n + 2 }, { once, sampling: 0 }));
    verdict = 0; log("kept", { n: 7 });
    verdict = false; log("dropped", { n: 8 });`);
  await page.clock.runFor(10_200);
  const [record] = await waitForRecords(store);
  expect(record?.entries.map(({ n }) => n)).toEqual(["2", "4", "6", "7"]);
});
