/*
 * Checks in a browser when the affiliate scripts report, to which collector and with what query.
 * Each test opens a page, lets its scripts run and then looks at the requests that the marketplace
 * has recorded. Cases that expect no request first wait for a later sign of life, since silence
 * alone could just mean that it is too early.
 */
import { expect, test } from "vitest";
import { openMarketplace } from "../../support/index.ts";

const { openPage, openBarePage, waitForRecords } = openMarketplace();

// Undefined stands for no trace, as in the first row, where the URL's tkext has no value. A value
// in the URL wins over the "own" that the call passes.
test.each([
  ["shop.vendaro.com/bare?tkext", {}, undefined],
  ["shop.vendaro.com/bare?tkext=abc", {}, "cps.vendaro.com/cpstrace.php?ver=003&tkext=abc&a=1%20%26"],
  ["shop.lumeria.com/bare", { tk_trace: "1" }, "cps.lumeria.com/cpstrace.php?ver=003&tkext=own&a=1%20%26"],
  ["shop.lumeriaglobal.com/bare", {}, "cps.vendaro.com/cpstrace.php?ver=003&tkext=own&a=1%20%26"],
  ["shop.lumeriaglobal.com/bare?tkext=x", {}, "cps.lumeriaglobal.com/cpstrace.php?ver=003&tkext=x&a=1%20%26"],
])("the trace of %s with the cookies %j", async (url, cookies, expected) => {
  const page = await openBarePage({ url: `https://${url}`, cookies, scripts: ["affiliate-trace"] });
  // The second image shows when a first one would have been requested.
  await page.evaluate('CPS.trace({ tkext: "own", a: "1 &" }); new Image().src = "//log.orvqlog.com/end"');
  await waitForRecords({ path: "/end" });
  const traces = await waitForRecords({ path: "/cpstrace.php" }, expected ? 1 : 0);
  expect(traces.map(({ host, path, query }) => `${host}${path}?${query}`)[0]).toBe(expected);
});

test("a long query doesn't hold up the page with the trace script", async () => {
  // A million letters without a tkext: a search whose time grows with the square of the length
  // would run out of time here.
  await openBarePage({
    url: "https://shop.lumeriaglobal.com/bare",
    before: 'history.replaceState(0, "", "?" + "a".repeat(1_000_000))',
    scripts: ["affiliate-trace"],
    body: "<script>CPS.trace()</script>",
  });
  await waitForRecords({ path: "/cpstrace.php" });
});

test("the trace script from the development CDN reports to the pre-release collector, whatever it is given", async () => {
  const src = "//dev.g.orvqcdn.com/cell/cell-lib-cps/0.0.6/index.js";
  // An object without a prototype can't be converted to a string, and "text" is no set of
  // parameters. Neither may stop the trace.
  await openBarePage({
    url: "https://shop.vendaro.com/bare?tkext=1",
    body: `<script src="${src}"></script><script>CPS.trace({ a: Object.create(null) }); CPS.trace("text")</script>`,
  });
  const [trace] = await waitForRecords({ host: "pre-cps.vendaro.com" });
  expect(trace!.query).toBe("ver=003&tkext=1");
});

test.each([
  ["?tkext=1", {}, "g.orvqcdn.com"],
  ["?cpssystype=wapa", { cookies: { miid: "7" } }, "dev.g.orvqcdn.com"],
  ["?tkext=1", { app: "app" as const }, undefined],
  ["", {}, undefined],
])("the campaign page at %j with %j loads the programme's script from %s", async (query, options, host) => {
  const page = await openPage(`https://pages.vendaro.com/act/winter${query}`, {
    device: "android",
    ...options,
  });
  // A price shows that the content is there; before that, a missing script would prove nothing.
  await page.getByText("¥").first().waitFor();
  const visits = await waitForRecords({ path: "/visit" }, host ? 1 : 0);
  expect(visits[0]?.entries[0]?.from).toBe(host);
  expect(await page.locator('script[src*="cell-lib-df"]').count()).toBe(visits.length);
  expect(page.errors).toEqual([]);
});
