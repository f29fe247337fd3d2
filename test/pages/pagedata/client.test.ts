/*
 * Exercises the page-data client on several kinds of page, from the normal gateway answer down to
 * the fallback documents. A test sets faults on the shared marketplace, opens the spring page with
 * its cookies, settings and clock, and asks for the first screen; further screens build on its
 * fri, pvuuid and module ids. Release records then tell by which route the data came, such as
 * self-suc for the gateway. Where time matters the clock is moved by hand, and holdBack keeps one
 * file waiting while the rest load.
 */
import type { Request, Route } from "playwright";
import { describe, expect, test } from "vitest";
import { scriptFile } from "../../../devserver/services/page-data/script-file.ts";
import { Whereabouts } from "../../../devserver/services/region/service.ts";
import type { Screen } from "../../../src/pagedata/api.ts";
import { currentBuild, earlierBuild } from "../../../src/pagedata/client/builds.ts";
import { defaultSeed } from "../../../src/pagedata/client/default-seed.ts";
import { eventually, openMarketplace, requested, type TestPage } from "../../support/index.ts";
import {
  describeSpring,
  fallbackPaths,
  fellowScreens,
  firstScreen,
  idsOf,
  openSpring,
  pageUrl,
  releaseRecords,
  requestsTo,
  type Setup,
  service,
  slotId,
} from "./spring-page.ts";

const kit = openMarketplace();
const { marketplace } = kit;
const open = (setup?: Setup) => openSpring(kit, setup);
/**
 * Base64 of the page URL; it names the page's fallback documents and the callback function inside
 * them.
 */
const key = btoa(pageUrl);
const failure = "get first screen data failed";

describe.each([
  ["markup", "-wb-unknown"],
  ["vyxa", "-wb-unknown"],
  ["component", ""],
] as const)("on a %s page", (kind, tail) => {
  test("the gateway serves screen after screen, and records wait for the first", async () => {
    const page = await open({
      kind,
      url: `${pageUrl}?_oneId=me&changeCount=3`,
      before: `__fedataConfig = { bizCookies: "odd,unset" }`,
      cookies: { hng: "CN%7Czh-CN", odd: "100%" },
    });
    const first = await firstScreen(page);
    expect(first).toMatchObject({ resStatus: "normal", sequence: 1, hasMoreModules: true });
    // Nothing has been sent yet although the screen is complete: the records go out once
    // releaseRecords lets them.
    expect(await page.evaluate("[__pvuuid, $mosaiko.forceDynamicParams, sent]")).toEqual([
      first.pvuuid,
      { zvh_pid: 1234 },
      [],
    ]);
    expect(await releaseRecords(page)).toEqual([
      `/hippalon.jumbrel.first?status=self-suc${tail}`,
      expect.stringMatching(/^\/hippalon.jumbrelrt.first\?timeScope=\d*0&hallId=pages.lumeria.com$/),
    ]);

    expect([first, ...(await fellowScreens(page))].map(idsOf)).toEqual(["b2 a1", "a10 c", "d"]);
    const requests = requestsTo(page, service);
    // The comparison is exact, so the first request carries no pvuuid or sequence. The setting
    // names odd and unset, but only odd exists as a cookie; its value 100% is no valid percent
    // escape and passes through as it stands.
    expect(requests[0]).toEqual({
      url: page.url(),
      cookie: "hng=CN|zh-CN;odd=100%",
      extParam: "changeCount:3",
      _oneId: "me",
      device: "phone",
      backupParams: "device",
    });
    // The first two screens brought b2 a1 and a10 c, and excludes lists these four ids in sorted
    // order.
    expect(requests[2]).toMatchObject({
      pvuuid: first.pvuuid,
      fri: JSON.stringify(first.fri),
      schemaVersion: "2",
      sequence: 3,
      excludes: "a1;a10;b2;c",
      backupParams: "excludes,device",
    });
    expect(page.errors).toEqual([]);
  });

  test("with the service down, the region's fallback documents serve, by number where need be", async () => {
    marketplace.state(Whereabouts).countryId = "HK";
    marketplace.faults.set(service, { silent: "drop" });
    // The closing slash limits this to the document for exactly a1;b2. The client then asks for
    // the same screen as sequence=2, while the later a1;a10;b2;c isn't affected.
    marketplace.faults.set("excludes=a1;b2/", { response: { status: 404 } });
    const page = await open({ kind, before: "g_config = {}" });
    const first = await firstScreen(page);
    expect(first).toMatchObject({ resStatus: "oss-bottom", isBottomData: true });
    expect(typeof first.pvuuid).toBe(kind === "component" ? "undefined" : "string");
    expect((await fellowScreens(page)).map(idsOf)).toEqual(["a10 c", "d"]);
    expect(fallbackPaths(page)).toEqual(
      ["", "/excludes=a1;b2", "/sequence=2", "/excludes=a1;a10;b2;c"].map(
        (screen) => `/bottom/${key}/device=phone${screen}/regionID=HK/data.jsonp`,
      ),
    );
    expect(await releaseRecords(page)).toContain(
      `/hippalon.jumbrel.fellow?status=self-fail-bottom-bottom-suc${tail}`,
    );
    expect(await page.evaluate("__jumbrelRespBottom")).toBe(true);
  });

  test("failed data is refilled: one file for two modules, none for a tag without a slot", async () => {
    const describe = (device: string) => {
      const { data = {}, ...rest } = describeSpring(device);
      // This tag has no appId, so there is no slot to fetch; it must stay in place and be named in
      // failApp.
      const nameless = [{ __data_source: "srtv", __data_param: {} }];
      // The clone puts b2's slot into a1 a second time, one level deeper; both places are filled
      // from one file.
      return { ...rest, data: { ...data, a1: { deep: structuredClone(data.b2), nameless } } };
    };
    // The middleware starts the request from a timer, so the refill has to wait for a step that
    // isn't synchronous.
    const before = "$mosaiko = { dynamic: { preMiddleWare: (request, start) => setTimeout(start) } }";
    const page = await open({ kind, before, dataPage: { describe, failingSlots: [slotId] } });
    const { data } = await firstScreen(page);
    expect(data?.b2).toEqual({
      items: expect.objectContaining({ length: 6 }),
      fedata: { failApp: ["items"] },
    });
    expect(data?.a1).toMatchObject({
      deep: { items: data?.b2?.items },
      nameless: [{ __data_source: "srtv" }],
      fedata: { failApp: ["nameless"] },
    });
    expect(fallbackPaths(page)).toEqual([`/bottom/${slotId}/device=phone/data.jsonp`]);
  });
});

test.each([
  ["serves", undefined, "prefetch-suc"],
  ["fails", { response: { status: 500 } }, "prefetch-fail-self-suc"],
  ["hangs", { silent: "hang" }, "prefetch-timeout-self-suc"],
] as const)("the app's prefetch %s", async (_, fault, status) => {
  // The fault works once and hits the app's prefetch, so the page's own request that follows
  // succeeds, as self-suc in the status says.
  marketplace.faults.set("/-/container/gateway", fault && { ...fault, times: 1 });
  const page = await open({ app: "app", clock: "running" });
  const first = firstScreen(page, { useDataService: true, usePrefetch: true });
  if (status.includes("timeout")) {
    // The list is empty once the single-use fault has been taken, which means the prefetch is
    // under way; only then may the clock run past its timeout.
    await eventually(() => marketplace.faults.list).toEqual({});
    await page.clock.fastForward(3000);
  }
  expect(idsOf(await first)).toBe("b2 a1");
  expect((await releaseRecords(page))[0]).toBe(`/hippalon.jumbrel.first?status=${status}-wb-unknown`);
});

test.each([
  ["the gateway's module", "mui-gatx"],
  ["the slot client and the gateway's module", "mui-gatx mui-mosaiko-dynamic"],
  ["the region chooser and the gateway's module", "mui-gatx mui-country-location"],
])("without %s, a fallback document serves", async (_, packages) => {
  const page = await open();
  // The CDN leaves what it lacks out of a combo.
  await page.route(/g\.orvqcdn/, (route) => {
    // A space separates two packages and becomes an alternation: "mui-gatx mui-country-location"
    // gives "mui-gatx|mui-country-location". One replacement is enough, as no row has more than
    // two names.
    const url = route
      .request()
      .url()
      .replace(new RegExp(packages.replace(" ", "|"), "g"), "gone");
    return route.continue({ url });
  });
  expect(await firstScreen(page)).toMatchObject({ resStatus: "oss-bottom" });
});

/** Holds back the requests for a file. Time passes only while all others have been answered, as on a real line. */
async function holdBack(page: TestPage, file: string) {
  // Requests that are on their way and not held back; while there are any, passTime doesn't move
  // the clock.
  const pending = new Set<Request>();
  const held = new Set<Route>();
  page.on("request", (request) => pending.add(request));
  page.on("requestfinished", (request) => pending.delete(request));
  page.on("requestfailed", (request) => pending.delete(request));
  let isReleased = false;
  await page.route(
    ({ href }) => href.includes(file),
    (route) => {
      if (isReleased) return route.continue();
      held.add(route);
      // A held request must leave the set, or passTime would wait for it in vain.
      pending.delete(route.request());
    },
  );
  async function release() {
    isReleased = true;
    for (const route of held) {
      // Once released it counts as pending again, so the clock stands still until the answer is
      // in.
      pending.add(route.request());
      await route.continue();
    }
  }
  async function passTime(limitMs: number, isOver: () => unknown = () => false) {
    // Moves in steps of 500 ms and checks isOver before each one: a limit of 9000 gives at most 18
    // steps.
    for (let timeMs = 0; timeMs < limitMs && !isOver(); timeMs += 500) {
      await eventually(() => pending.size).toBe(0);
      await page.clock.runFor(500);
    }
  }
  return { release, passTime };
}

test.each<[string, string, { fault?: string; setup?: Setup }]>([
  ["the slot client, with the service down", "mui-mosaiko-dynamic", { fault: service }],
  [
    "the slot client of a failed slot",
    "mui-mosaiko-dynamic",
    { setup: { dataPage: { failingSlots: [slotId] } } },
  ],
  ["the region chooser, with the service down", "mui-country-location", { fault: service }],
  [
    "the region chooser, for a failed slot",
    "mui-country-location",
    { setup: { dataPage: { failingSlots: [slotId] } } },
  ],
  ["the cookie reader", "mui-cookie", {}],
])("the first screen doesn't wait for a file that hangs: %s", async (_, file, { fault, setup }) => {
  const page = await open({ ...setup, clock: "paused" });
  if (fault) marketplace.faults.set(fault, { silent: "drop" });
  const { passTime } = await holdBack(page, file);
  let arrived: string | undefined;
  // Not awaited, because the paused clock moves only in passTime below. The result is left in
  // arrived, which also ends the waiting early.
  firstScreen(page).then((screen) => (arrived = idsOf(screen)));
  // A module that is needed gets longer than this.
  await passTime(9000, () => arrived);
  expect(arrived).toBe("b2 a1");
});

test.each([
  ["the visitor's region", "mui-country-location"],
  ["a slot's content", "mui-mosaiko-dynamic"],
])("on a slow line the first screen waits for the file that brings %s", async (_, file) => {
  marketplace.faults.set(service, { silent: "drop" });
  const dataPage = { failingSlots: [slotId] };
  const page = await open({ clock: "paused", cookies: { hng: "HK%7Czh-TW" }, dataPage });
  const { passTime, release } = await holdBack(page, file);
  let arrived: Screen | undefined;
  firstScreen(page).then((screen) => (arrived = screen));
  // First the clock runs until the file is asked for, then 4000 ms more with the file still held.
  // A client that gave up within that time would miss the region or the slot's content.
  await passTime(9000, () => requested(page, file).length);
  await passTime(4000);
  await release();
  await passTime(9000, () => arrived);
  expect(arrived).toMatchObject({ data: { b2: { items: { length: 6 } } } });
  expect(fallbackPaths(page)[0]).toContain("/regionID=HK/");
});

test.each(["markup", "component"] as const)(
  "on a %s page, the modules that a lost connection has cost come with the next try",
  async (kind) => {
    const page = await open({ kind, cookies: { hng: "SG%7Czh-CN" } });
    // The page itself is already open; what gets lost is what the client fetches for its first
    // screen. The second try uses the same client, so a failed load must not be final.
    await page.context().setOffline(true);
    await expect(firstScreen(page)).rejects.toThrow(failure);
    await page.context().setOffline(false);
    expect(idsOf(await page.evaluate("client.getFirstScreenData()"))).toBe("b2 a1");
    expect(await page.evaluate("client.pageCtx.cookie")).toBe("hng=SG|zh-CN");
  },
);

test.each([
  ["nothing", undefined],
  ["another device's screen", { modules: [], device: "pc" }],
  ["nonsense", { modules: "many", device: "phone" }],
])("when the service and the fallback file have %s, the first screen fails", async (_, document) => {
  marketplace.faults.set(service, { refusal: "nothing" });
  // The function name holds the page key and the device, so the document is refused for its
  // content and not for its name.
  marketplace.faults.set("/bottom/", { response: scriptFile(`callback_${key}_device_phone`, document) });
  const page = await open();
  await expect(firstScreen(page)).rejects.toThrow(failure);
  expect(await releaseRecords(page)).toEqual([
    "/hippalon.jumbrel.first?status=self-fail-bottom-fail-wb-unknown",
  ]);
});

test("another page's screen is refused; one of another schema is asked for once more", async () => {
  await expect(firstScreen(await open({ url: `${pageUrl}?zvh_pid=autumn` }))).rejects.toThrow(failure);
  const page = await open({ url: `${pageUrl}?zvh_pid=act/spring-1234` });
  // The screen has another schema version than the one asked for here, so a second request
  // follows, which the self record reports.
  await firstScreen(page, { useDataService: true, schemaVersion: "1" });
  expect((await releaseRecords(page)).filter((record) => record.includes("status"))).toEqual([
    "/hippalon.jumbrel.first?status=self-suc-wb-unknown",
    "/hippalon.jumbrel.self?status=suc-wb-unknown",
  ]);
});

test("the page's own fallbacks serve; screens that promise more and bring nothing come to an end", async () => {
  marketplace.faults.set(service, { silent: "drop" });
  const screen = {
    modules: [{ uuid: "a" }],
    hasMoreModules: "true",
    sysInfo: { isOrvqIntranet: "true" },
    plugins: { hint: { a: { text: "hi" } } },
  };
  // The page answers for itself: without excludes it gives module a with its data, with excludes
  // an empty screen, and both claim to have more modules. The paging has to end nonetheless, here
  // after three empty screens.
  const page = await open({
    before: `__getBottom = (ctx, request, done) =>
      done({ ...${JSON.stringify(screen)}, modules: request.excludes ? [] : [{ uuid: "a" }],
        data: request.excludes ? {} : { a: { title: "A" } } })`,
  });
  await firstScreen(page);
  expect((await fellowScreens(page)).map(idsOf)).toEqual(["", "", ""]);
  // The hint plugin is keyed by module id, and its entry lands in the data of module a under the
  // plugin's name.
  expect(await page.evaluate("client.getTrackData().data")).toEqual({
    a: { title: "A", hint: { text: "hi" } },
  });
});

test("a first screen that is asked for again and again still has more to follow", async () => {
  const page = await open();
  await firstScreen(page);
  // That makes four first screens in all. The paging still goes on with a10 c, so repeats don't
  // count as progress through the page.
  for (const _ of [1, 2, 3]) await page.evaluate("client.getFirstScreenData()");
  expect((await fellowScreens(page)).map(idsOf)).toEqual(["a10 c", "d"]);
});

test("a visitor who refuses the position gets the page without it", async () => {
  // No permission is granted to the page here, so the browser turns the position down and the
  // request goes out without lbs.
  const page = await open({ before: `__fedataConfig = { geolocation: { enable: "true" } }` });
  expect(idsOf(await firstScreen(page))).toBe("b2 a1");
  expect(requestsTo(page, service)[0]).not.toHaveProperty("lbs");
});

test("the page's settings choose the gateway, the grey release and the position", async () => {
  const page = await open({
    before: `__fedataConfig = { grey: true, gatx: { subDomain: "wapa" }, geolocation: { enable: "true", whiteList: "x,spring" } }`,
    permissions: ["geolocation"],
    geolocation: { latitude: 30, longitude: 120, accuracy: 5 },
  });
  await firstScreen(page);
  expect(page.requestedUrls.find((url) => url.includes(service))).toContain("//h5api.wapa.lumeria.com/");
  // The grey setting shows up as a parameter in the url that the request reports, though the page
  // was opened without it.
  expect(requestsTo(page, service)).toMatchObject([
    { url: `${pageUrl}?zvh_grey=true`, lbs: { latitude: 30, longitude: 120, accuracy: 5 } },
  ]);
});

test.each([currentBuild, earlierBuild])("the default seed names only releases that ship", async (build) => {
  const { modules } = await marketplace.content.manifest();
  const folders = Object.entries(defaultSeed(build).packages).map(
    ([name, { version }]) => `${name}/${version}/`,
  );
  // The closing slash in each folder keeps a version 1.2 from matching 1.20. Comparing the
  // filtered list with an empty one makes a failure name the missing releases.
  expect(folders.filter((folder) => !modules.some(({ file }) => file.startsWith(folder)))).toEqual([]);
});

test("in the app, the position comes over its bridge", async () => {
  const page = await open({ app: "app", before: '__fedataConfig = { geolocation: { enable: "true" } }' });
  await firstScreen(page);
  expect(await page.evaluate("client.pageCtx.geolocationInfo")).toMatchObject({
    address: { cityCode: "330100" },
  });
});
