/*
 * Checks screens that are put together in the browser, with the page-data service switched off
 * through useDataService. The tests share one marketplace kit: they set faults where they need
 * them, open a spring page, ask for the first and sometimes further screens, and then read back
 * what the page requested. A fault has to be set before the request that should meet it.
 */
import { expect, test } from "vitest";
import { eventually, openMarketplace } from "../../support/index.ts";
import {
  fallbackPaths,
  fellowScreens,
  firstScreen,
  idsOf,
  openSpring,
  releaseRecords,
  requestsTo,
  service,
  slotId,
} from "./spring-page.ts";

const kit = openMarketplace();
const { faults } = kit.marketplace;
const slotService = "srtvrecommendservice";
const inBrowser = { useDataService: false };

test.each(["markup", "component", "vyxa"] as const)(
  "a %s page is assembled from slots alone",
  async (kind) => {
    const page = await openSpring(kit, { kind, cookies: { hng: "SG%7Czh-CN" } });
    const first = await firstScreen(page, inBrowser);
    const screens = [first, ...(await fellowScreens(page))];
    expect(screens.map(idsOf)).toEqual(["b2 a1", "a10 c d"]);
    expect([first.data?.b2?.items, screens[1]?.data?.d?.items]).toMatchObject([{ length: 6 }, { length: 6 }]);
    const expected = { appId: slotId, _pvuuid: first.pvuuid, regionId: "SG", smAreaId: 190 };
    // The page id may arrive as text or as a number, so it is converted before comparing. The list
    // must have exactly two entries, as there are two screens.
    expect(
      requestsTo(page, slotService).map(({ zvh_pid, ...rest }) => ({ ...rest, pid: Number(zvh_pid) })),
    ).toMatchObject([
      { ...expected, pid: 1234, backupParams: "device,regionId,smAreaId" },
      { ...expected, pid: 1234 },
    ]);
    expect([requestsTo(page, service), await releaseRecords(page), page.errors]).toEqual([[], [], []]);
  },
);

test.each(["markup", "vyxa"] as const)(
  "on a %s page, a slot that is down comes from its file, or is empty",
  async (kind) => {
    faults.set(slotService, { silent: "drop" });
    const page = await openSpring(kit, { kind });
    expect(await firstScreen(page, inBrowser)).toMatchObject({
      data: { b2: { items: { length: 6 } } },
      serverBottomApp: ["b2.items"],
    });
    expect(fallbackPaths(page)).toEqual([`/bottom/${slotId}/device=phone/data.jsonp`]);
    // With the files failing too, the slot ends as an empty list instead of failing the screen.
    faults.set("/bottom/", { response: { status: 500 } });
    expect((await fellowScreens(page))[0]?.data?.d).toEqual({ items: [] });
  },
);

test("page information that is no JSON fails the first screen", async () => {
  const page = await openSpring(kit, { body: '<textarea id="local-page-info">{</textarea>' });
  await expect(firstScreen(page, inBrowser)).rejects.toThrow("get first screen data failed");
  expect(page.logs.join()).toContain("无法解析#local-page-info中的json数据");
});

test("a browser build that comes too late fails the first screen, and serves the next try", async () => {
  const release = faults.hold("polyfill");
  const page = await openSpring(kit, { clock: "running" });
  // The rejection is caught at once, since it arrives while the test is still moving the clock. A
  // success would leave an object here and fail the check below.
  const outcome = firstScreen(page, inBrowser).catch(String);
  // The clock may jump only once the file has been asked for.
  await eventually(() => page.requestedUrls.join()).toContain("polyfill");
  await page.clock.fastForward(10_000);
  expect(await outcome).toContain("get first screen data failed");
  release();
  expect(await page.evaluate("client.getFirstScreenData()")).toMatchObject({ modules: { length: 2 } });
});
