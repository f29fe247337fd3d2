/*
 * Drives the page-data loader as a module of the page: open creates one loader in the page's
 * global scope, and call asks it for a screen and takes the screen out of the response. Later
 * steps reuse that loader, so open must come first. The tests then compare the screens with the
 * requests and fallback paths that the page has recorded.
 */
import { expect, test } from "vitest";
import type { Screen } from "../../../src/pagedata/api.ts";
import { openMarketplace, type TestPage } from "../../support/index.ts";
import {
  describeSpring,
  fallbackPaths,
  idsOf,
  openSpring,
  pageUrl,
  requestsTo,
  type Setup,
  service,
  slotId,
} from "./spring-page.ts";

const kit = openMarketplace();
const { faults } = kit.marketplace;
const id = "@orvq/pcom-page-data-loader/index";

async function open(options: object = {}, setup: Setup = {}) {
  const page = await openSpring(kit, { kind: "vyxa", modules: [id], ...setup });
  const defaults = { firstScreenConfig: { device: "phone" }, fellowScreenConfig: { device: "phone" } };
  // The loader goes into an undeclared global so that later evaluate calls can reach it, and void
  // keeps it from being sent back as the result. Options replace a default config whole, not key
  // by key.
  await page.evaluate(
    `void (loader = new modules["${id}"].default(${JSON.stringify({ ...defaults, ...options })}))`,
  );
  return page;
}

async function call(page: TestPage, method: "First" | "Fellow", params: object = {}) {
  type Response = { data: { resultValue: Screen } } | undefined;
  const response = await page.evaluate<Response>(`loader.get${method}ScreenData(${JSON.stringify(params)})`);
  return response?.data.resultValue;
}

test("the caller pages through the screens; an empty refill hides its module", async () => {
  // Only one fallback request fails: the refill of b2 uses this up, so the later refill of d still
  // gets its six items.
  faults.set("/bottom/", { response: { status: 404 }, times: 1 });
  const page = await open({}, { dataPage: { failingSlots: [slotId] }, cookies: { sm4: "50%" } });
  const { fri, pvuuid, data } = (await call(page, "First")) ?? {};
  expect(data?.b2).toEqual({ items: [], _hiddenData: true });
  expect(await call(page, "Fellow", { excludes: "a1;b2" })).toBeUndefined();
  const last = await call(page, "Fellow", { fri, excludes: "a1;a10;b2;c" });
  expect(last?.data?.d?.items).toHaveLength(6);
  expect(await call(page, "Fellow", { fri })).toBeUndefined();
  // Four calls have led to two requests: the Fellow calls without fri or without excludes sent
  // none.
  expect(requestsTo(page, service)).toMatchObject([
    { url: pageUrl, cookie: "sm4=50%", backupParams: "device" },
    { pvuuid, schemaVersion: "2", sequence: 2, backupParams: "excludes,device" },
  ]);
});

test("with the service down the fallback document serves, unless it is switched off", async () => {
  faults.set(service, { silent: "drop" });
  const page = await open();
  expect(await call(page, "First", { excludes: "a1;b2" })).toMatchObject({ isBottomData: "true" });
  expect(fallbackPaths(page)).toEqual([`/bottom/${btoa(pageUrl)}/device=phone/excludes=a1;b2/data.jsonp`]);
  // The service is still down, so without the fallback document nothing is left to answer.
  await page.evaluate("loader.updateConfig({ disableBottomData: true })");
  await expect(call(page, "First")).rejects.toThrow("ABORT");
});

test.each([
  ["in the app", "app", true],
  ["not in a browser", undefined, false],
] as const)("the prefetch serves %s", async (_, app, isPrefetched) => {
  const screen = await call(await open({}, { app }), "First", { usePrefetch: true });
  expect([screen && idsOf(screen), screen?.prefetchTime !== undefined]).toEqual(["b2 a1", isPrefetched]);
});

test("the query can switch to the browser build, whose screens come bare", async () => {
  const page = await open(
    { localPageInfo: describeSpring("phone"), dataServicePolyfill: null },
    { url: `${pageUrl}?zvh_dataservice=false` },
  );
  const first = await page.evaluate<Screen>("loader.getFirstScreenData()");
  // fri travels as a JSON string inside the parameters, hence the double stringify. The answers
  // have no data.resultValue around them here, so call can't be used.
  const paging = JSON.stringify({ fri: JSON.stringify(first.fri), excludes: "a1;b2" });
  const second = await page.evaluate<Screen>(`loader.getFellowScreenData(${paging})`);
  expect([first, second].map(idsOf)).toEqual(["b2 a1", "a10 c d"]);
  expect(second.data?.d?.items).toHaveLength(6);
});
