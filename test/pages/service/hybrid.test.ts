/*
 * Presses the operation buttons of the hybrid page and compares the JSON printed beside each with
 * the expected result. The page is opened as on the web and, with ?as=app, as in the app, where a
 * bridge script brings operations of its own. Faults set on the marketplace break, hang or hold
 * back single scripts, so they must be in place before the request they are meant for. The last
 * test leaves the buttons aside and asks the page's loader for the layer itself.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import type { Fault } from "../../../devserver/server/faults.ts";
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { inTime, openMarketplace, requested } from "../../support/index.ts";

const { marketplace, openPage, openBarePage } = openMarketplace();
const pageUrl = "http://www.vendaro.com/hybrid";
/**
 * What an operation answers where nothing provides it: showTitle on the web, or callBreezel in the
 * app without its bridge.
 */
const missing = { errorCode: 1, errorMessage: "接口不存在" };

/** Presses an operation's button; returns its result. */
async function call(page: Page, name: string) {
  await page.getByRole("button", { name, exact: true }).click();
  // A plain string would match any term containing it, so the anchors demand the whole term.
  const line = page.locator("dt", { hasText: new RegExp(`^${name}$`) }).first();
  const result = line.locator("xpath=following-sibling::dd[1]");
  // The ellipsis stands for a result still to come, and JSON.parse would fail on it.
  await result.filter({ hasNotText: "…" }).waitFor();
  return JSON.parse((await result.textContent())!);
}

test("a visitor tries the operations in a browser", async () => {
  const page = await openPage(pageUrl);
  expect(await call(page, "toast")).toEqual({});
  expect(await call(page, "visibility.getState")).toBe("visible");
  expect(await call(page, "showTitle")).toEqual(missing);
  const { soundId } = await call(page, "audio.play");
  expect(soundId).toEqual(expect.any(Number));
  expect(await call(page, "audio.stop")).toEqual({});
  expect(await call(page, "audio.pause")).toEqual(missing);
  expect(page.errors).toEqual([]);
});

test("signing in leads over the older URL and back", async () => {
  const page = await openPage(pageUrl);
  expect(await call(page, "isLogin")).toMatchObject({ isLogin: false, nick: "" });
  // This press leads away from the page, so call, which waits for a result beside the button, is
  // no use here.
  await page.getByRole("button", { name: "login", exact: true }).click();
  await page.getByRole("button", { name: "登录" }).click();
  await page.waitForURL(pageUrl);
  expect(await call(page, "isLogin")).toMatchObject({ isLogin: true, nick: "暖冬小站", errorCode: 0 });
});

test("a gateway client that can't be loaded fails the call, and is loaded on the next call", async () => {
  const page = await openPage(pageUrl);
  // The fault is used up by the first request, so the second call gets the real file.
  marketplace.faults.set("lib-gatx", { response: { status: 500 }, times: 1 });
  expect(await call(page, "gatx")).toEqual({ errorCode: 6 });
  expect(await call(page, "gatx")).toMatchObject({ errorCode: 0 });
  const url = `http://${assetsHost}/mvndq/??lib-promise/3.1.1/polyfillB.js,lib-gatx/2.4.2/gatx.js`;
  // Seeing the URL twice shows that the failed load wasn't remembered: the second call asked for
  // the file again.
  expect(requested(page, "lib-gatx")).toEqual([url, url]);
});

test("in the app its own operations are used, and the web's where it has none", async () => {
  const page = await openPage(`${pageUrl}?as=app`);
  expect(await call(page, "callBreezel")).toMatchObject({ ret: "HY_SUCCESS" });
  expect(await call(page, "toast")).toEqual({});
  expect(await page.evaluate("Orvq.appinfo")).toMatchObject({ name: "vndq", engine: "breezel" });
  expect(page.errors).toEqual([]);
});

// The third script loads and runs, but replaces Orvq._ready with a function that does nothing, so
// loading alone mustn't count as being ready.
test.each<[string, Fault]>([
  ["is missing", { silent: "drop" }],
  ["hangs", { silent: "hang" }],
  ["never gets ready", { response: { type: "text/javascript", body: "Orvq._ready = () => {}" } }],
])("in the app a page works when the bridge script %s", async (_, fault) => {
  marketplace.faults.set("vendaro-bridge.js", fault);
  // A hanging script can hold back the load event, so opening waits just for the parsed document.
  const page = await openPage(`${pageUrl}?as=app`, { waitUntil: "domcontentloaded", clock: "running" });
  await inTime(page, () => page.evaluate("Orvq._isReady")).toBe(true);
  expect(await call(page, "callBreezel")).toEqual(missing);
  expect(await call(page, "toast")).toEqual({});
});

test("in the app an early call waits for a slow bridge script", async () => {
  const release = marketplace.faults.hold("vendaro-bridge.js");
  const page = await openPage(`${pageUrl}?as=app`, { waitUntil: "domcontentloaded", clock: "running" });
  // Without void, evaluate would get the promise as its value and wait for it, and release would
  // never be reached.
  await page.evaluate("void (id = new Promise((resolve) => Orvq.getUtdid(resolve)))");
  await page.clock.runFor(5000);
  release();
  expect(await page.evaluate("id")).toEqual({ utdid: expect.any(String) });
});

test("the loader has the layer under both ids, whether a script or a module brought it", async () => {
  const page = await openPage(pageUrl);
  const ids = ["mui/hybrid/index", "@orvq/mui-hybrid/index"];
  // Resolves to one boolean for each id; [true, true] means that both ids give the very object
  // that the global Orvq holds.
  const areLayer = `new Promise((resolve) => {
    require(${JSON.stringify(ids)}, (...values) => resolve(values.map((value) => value === Orvq)));
  })`;
  expect(await page.evaluate(areLayer)).toEqual([true, true]);
  await page.evaluate("first = Orvq");
  // The layer's script runs a second time here and must leave the existing object in place.
  await page.addScriptTag({ url: `http://${assetsHost}/orvq/4.0.53/orvq.js` });
  expect(await page.evaluate("first === Orvq")).toBe(true);

  const bare = await openBarePage({ seed: ids });
  // Nothing has brought the layer yet, so here it is the loader's require that has to create the
  // global.
  expect(await bare.evaluate("typeof Orvq")).toBe("undefined");
  expect(await bare.evaluate(areLayer)).toEqual([true, true]);
});
