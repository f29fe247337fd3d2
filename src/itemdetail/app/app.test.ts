/*
 * Checks the app object and the standby loggers against a test page, with browser and app globals
 * stubbed where a test needs them. Fake timers bring each wait exactly to its limit, so the order
 * of steps matters: ask, advance the clock, then let the late response arrive. The URL tests drive
 * the product and read the result from `location` and `history`.
 */
import { expect, test, vi } from "vitest";
import { makeApp } from "../page-for-tests";
import { installStandbyLoggers } from "./standby-loggers";

test("the ttid tells the app and its version", () => {
  const { app } = makeApp({ query: "ttid=1@lumeria_iphone_9.8.0&ttid=other" });
  expect(app.env).toMatchObject({
    iphoneApp: true,
    lumeriaApp: true,
    quelvoApp: true,
    padApp: false,
    version: [9, 8, 0],
  });
  // "9.8" passes against 9.8.0 because missing parts add nothing to the rank. An empty minimum is
  // never met.
  expect(["9.7.1", "9.8", "10.0.0", ""].map((minimum) => app.compaticVersion(minimum))).toEqual([
    true,
    true,
    false,
    false,
  ]);
});

// The last case has bytes that aren't UTF-8, which must come back exactly as written. The first
// two differ in "=", which is encoded again only where the query already had %3D.
test.each(["token=YWJj%3D", "token=YWJj=", "partner=%D6%D0+a&%D6=1%262&%E4%B8%AD=%D6&b=%25D6%25D0"])(
  "the URL follows the choice, and keeps %s, its other values and its fragment",
  (token) => {
    const { length } = history;
    const { product } = makeApp({ query: `id=7&q=a%26b%23%25%2B+c&${token}&skuId=nothing#desc` });
    const rest = `?id=7&q=a%26b%23%25%2B%20c&${token}`;
    // Opening the page has already rewritten the URL: "+" became %20, and the unknown `skuId` is
    // gone.
    expect(location.search).toBe(rest);
    product.selectSkuId("redS");
    expect(location.search).toBe(`${rest}&skuId=redS`);
    product.deselectSkuProp(11);
    expect([location.search + location.hash, history.length]).toEqual([
      `${rest}&sku_properties=1:2#desc`,
      length,
    ]);
  },
);

test("a link with many values doesn't hold up the page", () => {
  const values = "&a=1".repeat(25_000);
  const { product } = makeApp({ query: `id=7${values}` });
  product.selectSkuId("redS");
  // Comparing to a boolean keeps a failure from printing two strings of 100,000 characters.
  expect(location.search === `?id=7${values}&skuId=redS`).toBe(true);
});

test("a developer asks for a package's version with a switch anywhere in the URL", () => {
  const { app } = makeApp({ query: "zvh_seed=detail-mods/deposit/1.2.3#zvh_debugger=true" });
  expect(app.getWhSeedVersion("detail-mods/deposit")).toBe("1.2.3");
});

test("the position comes from the app, or from the browser; one that is late follows a null", () => {
  vi.useFakeTimers();
  const { app } = makeApp();
  const callback = vi.fn();
  const askBrowser = vi.spyOn(navigator.geolocation, "getCurrentPosition").mockImplementation(() => {});
  app.getGeoLocation(callback);
  // The timeout gives the null; the browser's success callback, called by hand below, then gives
  // "late".
  vi.advanceTimersByTime(3000);
  Reflect.apply(askBrowser.mock.calls[0]![0], undefined, ["late"]);

  vi.spyOn(navigator, "userAgent", "get").mockReturnValue("Breezel/8");
  const call = vi.fn((plugin, method, _, onSuccess) => onSuccess(`${plugin}.${method}`));
  vi.stubGlobal("Breezel", { isAvailable: true, call });
  app.getGeoLocation(callback);
  expect(callback.mock.calls).toEqual([[null], ["late"], ["BZQLocation.getLocation"]]);
});

test("a smart banner that is late counts as hidden, and the callback runs once", () => {
  vi.useFakeTimers();
  const ready = vi.fn();
  vi.stubGlobal("@orvq/lib-smartbanner-plus-loader", { ready });
  const callback = vi.fn();
  makeApp().app.onSmartbanner(callback);
  vi.advanceTimersByTime(2000);
  // By now the timeout has finished the request, so this `isShow: true` is dropped.
  ready.mock.calls[0]![0]({}, { isShow: true });
  expect(callback.mock.calls).toEqual([[{}, { isShow: false, isInvoke: false, autoLinkKey: "vendaro" }]]);
});

// The first of 11 checks runs at once and the others every 500 ms, so the last comes at 5000 ms. A
// logger that appears at 4999 ms is still found.
test.each([
  [4999, [["/a.b", "EXP", "x=1&expGroup=null", "GET"]]],
  [5000, []],
])("a logger that comes after %i ms gets %j", (delayMs, records) => {
  vi.useFakeTimers();
  makeApp();
  // An existing `record` would be kept, so the global is emptied before the standby is installed.
  vi.stubGlobal("tallyx", undefined);
  installStandbyLoggers();
  window.tallyx?.record?.("/a.b", "EXP", "x=1", "GET");
  vi.advanceTimersByTime(delayMs);
  const record = vi.fn();
  vi.stubGlobal("tallyx", { record, send() {} });
  vi.runAllTimers();
  expect(record.mock.calls).toEqual(records);
});

test("a record that waits for the logger leaves with the page, once", () => {
  vi.useFakeTimers();
  makeApp();
  vi.stubGlobal("tallyx", undefined);
  installStandbyLoggers();
  window.tallyx?.record?.("/a.b", "EXP", "x=1", "GET");
  const record = vi.fn();
  vi.stubGlobal("tallyx", { record, send() {} });
  window.dispatchEvent(new Event("pagehide"));
  expect(record).toHaveBeenCalledOnce();
  vi.runAllTimers();
  expect(record).toHaveBeenCalledOnce();
});
