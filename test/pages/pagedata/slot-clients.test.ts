/*
 * Tests the clients that fill slots, both one slot at a time and by replacing the tags in a tree
 * of data. The open helper starts a bare page with one of two builds; channel makes one request
 * and turns either callback into a single result, while fill hands over a tree and returns it
 * filled. A failed slot is then looked for in a file under /bottom/, unless its tag, the options
 * or the page's settings say otherwise. The URLs that the page requested show which path was
 * taken.
 */
import { describe, expect, test } from "vitest";
import { scriptFile } from "../../../devserver/services/page-data/script-file.ts";
import { eventually, inTime, openMarketplace, type TestPage } from "../../support/index.ts";
import { fallbackPaths, requestsTo, slotId } from "./spring-page.ts";

const { marketplace, openBarePage } = openMarketplace();
const { faults } = marketplace;
const ids = { component: "@orvq/pcom-dynamic/index", markup: "@orvq/mui-mosaiko-dynamic/channel" };
const platformUrl = "//sortavi.vendaro.com/recommend2.htm";

/**
 * The rest is spread last, so a caller can override pageKind, even with undefined, which removes
 * the default.
 */
function open(
  build: keyof typeof ids,
  { query = "", ...rest }: Parameters<typeof openBarePage>[0] & { query?: string } = {},
) {
  return openBarePage({
    url: `https://pages.lumeria.com/act/spring${query}`,
    modules: [ids[build]],
    seed: ["@orvq/mui-country-location/index"],
    pageKind: "component",
    ...rest,
  });
}

/** What `callback` gets, or `{ failed }` with what `errCallback` gets. */
const channel = (page: TestPage, options: object) =>
  page.evaluate<Record<string, unknown>>(`new Promise((callback) => {
    const [exports] = Object.values(modules);
    const errCallback = (error) => callback({ failed: error?.message ?? null });
    new (exports.ChannelDynamic ?? exports.default)({ callback, errCallback, ...${JSON.stringify(options)} });
  })`);

const fill = (page: TestPage, tree: unknown) =>
  page.evaluate(`new Promise((done) => modules["${ids.component}"].Dynamic(${JSON.stringify(tree)}, done))`);

const platformQueries = ({ requestedUrls }: TestPage) =>
  requestedUrls.filter((url) => url.includes(platformUrl)).map((url) => new URL(url).searchParams);

const tag = (appId: string, rest: object = {}) => [
  { __data_source: "srtv", __data_url: platformUrl, __data_param: { appId }, ...rest },
];

describe.each(["component", "markup"] as const)("the older client for %s pages", (build) => {
  test("a slot comes by JSONP; a link can't add parameters of its own", async () => {
    // Decoded, the link's _oneId reads "me&callback=alert". Put into the script's URL unescaped,
    // it would bring a second callback parameter.
    const page = await open(build, { query: "?_oneId=me%26callback%3Dalert", before: '__pvuuid = "view"' });
    expect(await channel(page, { params: { appId: Number(slotId) } })).toMatchObject({
      [slotId]: { data: { length: 6 } },
    });
    const [query] = platformQueries(page);
    expect(query?.getAll("callback")).toHaveLength(1);
    expect(Object.fromEntries(query ?? [])).toMatchObject({
      appId: slotId,
      _oneId: "me&callback=alert",
      _pvuuid: "view",
      isbackup: "true",
      curPageUrl: encodeURIComponent(page.url()),
    });
  });

  test("a failed slot comes from its file, then as an empty list; without fallbacks the run fails", async () => {
    faults.set("srtvlampservice", { refusal: "trafficLimit" });
    const page = await open(build);
    // The file's path is built from the names in backupParams: device has a value in params and is
    // included, unset has none and is left out.
    const options = {
      params: { appId: slotId, device: "phone" },
      backupParams: { device: 1, unset: 1 },
      dataSource: "srtv-lamp",
      gatxApiName: "gatx.lumeria.jumbrel.core.service.route.SrtvLampService",
    };
    expect(await channel(page, options)).toMatchObject({
      [slotId]: { isBackupData: true, data: { length: 6 } },
    });
    // pop takes the latest request off the list, so this holds only while the fallback file is the
    // last thing the page asked for.
    expect(page.requestedUrls.pop()).toContain(
      `//srtv-lamp.orvqcdn.com/bottom/${slotId}/device=phone/data.jsonp?callback=`,
    );
    // The slash in the id is escaped, so the path stays below /bottom/. No file serves this id,
    // and the slot becomes an empty list.
    expect(await channel(page, { ...options, params: { appId: "../x" } })).toEqual({ "../x": [] });
    expect(fallbackPaths(page).pop()).toBe("/bottom/..%2Fx/data.jsonp");
    await channel(page, { ...options, params: { appId: slotId, device: "a&callback=alert" } });
    expect(new URL(page.requestedUrls.pop() ?? "").searchParams.getAll("callback")).toHaveLength(1);
    // With closeBackup the refusal is the outcome. The markup build reports it without a message,
    // which channel turns into null.
    expect(await channel(page, { ...options, closeBackup: true })).toEqual({
      failed: build === "markup" ? null : expect.stringContaining("TRAFFIC_LIMIT"),
    });
  });

  test("wrong options are thrown, or reported once a plugin has waited", async () => {
    const page = await open(build);
    // Without plugins the constructor itself throws, and the promise around it rejects. An appId
    // of 0 counts as missing.
    await expect(channel(page, { params: { appId: 0 }, plugins: false })).rejects.toThrow("必须传入appId");
    if (build === "markup") expect(await channel(page, { params: {} })).toEqual({ failed: "必须传入appId" });
  });
});

test("on markup pages the region goes into the request and the fallback file's name", async () => {
  faults.set("srtvrecommendservice", { refusal: "nothing" });
  const page = await open("markup", {
    query: "?zvh_region_ip=1.2.3.4&gatxPre",
    cookies: { hng: "MY%7Czh-CN" },
  });
  // The caller gives just the appId; regionId and smAreaId come in through the plugins, both for
  // the request and for the path of the file.
  await channel(page, { params: { appId: slotId }, gatx: true, plugins: ["dezuvad", "region"] });
  expect(requestsTo(page, "h5api.wapa.lumeria.com")).toMatchObject([
    { ip: "1.2.3.4", smAreaId: 125, regionId: "MY" },
  ]);
  expect(fallbackPaths(page)).toEqual([`/bottom/${slotId}/regionId=MY/smAreaId=125/data.jsonp`]);
});

test("tags with one URL make one request, and each failed slot takes the fallback that its tag names", async () => {
  const url = "//sortavi.orvqcdn.com/own/data.jsonp";
  // The function name in this file is made from the slot id gone-2, with an underscore for the
  // hyphen, which a plain function name can't contain.
  marketplace.addRoute({
    host: "sortavi.orvqcdn.com",
    path: "/own/data.jsonp",
    handle: () => scriptFile("callback_gone_2", { data: ["from file"] }),
  });
  const page = await open("component");
  // Five of the six ids go out in one request. The id 2026, which is contained in 20261202, isn't
  // sent, and its tag comes back unchanged.
  const tree = {
    a: tag("20261202"),
    deep: { b: tag(slotId)[0] },
    inline: tag("gone-1", { __data_default: ["inline"] }),
    file: tag("gone-2", { __data_default: { url } }),
    none: tag("gone-3"),
    swallowed: tag("2026"),
  };
  expect(await fill(page, tree)).toMatchObject({
    a: { length: 12 },
    deep: { b: { length: 6 } },
    inline: ["inline"],
    file: ["from file"],
    none: [],
    swallowed: tree.swallowed,
  });
  expect(platformQueries(page).map((query) => query.get("appId"))).toEqual([
    `20261202,${slotId},gone-1,gone-2,gone-3`,
  ]);
});

test("a page can have all slots served from their files; a tree may itself be a tag", async () => {
  const page = await open("component", { before: "$mosaiko = { forceWholePageUseBackup: true }" });
  // The tree is stringified here and once more in fill, so the client receives JSON text and not
  // an object.
  expect(await fill(page, JSON.stringify(tag(slotId, { __data_default: { length: 6 } })))).toHaveLength(6);
  expect(platformQueries(page)).toEqual([]);
});

test("in a mini-program the newer client reads a fallback file as text", async () => {
  // The data contains the characters that also close the call, so cutting the text at the first
  // "})" would break it. The name x doesn't matter, as the file is read as text and not run.
  faults.set("/bottom/", { response: scriptFile("x", { data: ["a})b"] }) });
  const page = await open("component", { pageKind: undefined, app: "mini-program" });
  expect(await channel(page, { params: { appId: slotId }, directUseBackup: true })).toEqual({
    [slotId]: { data: ["a})b"] },
  });
});

test.each([
  ["the newer client", "component", undefined],
  ["the older client for markup pages", "markup", "component"],
] as const)(
  "%s: a file that comes after its timeout and after a retry does no harm",
  async (_, build, pageKind) => {
    const page = await open(build, { pageKind, clock: "paused" });
    const options = { params: { appId: slotId }, directUseBackup: true, plugins: false };
    // This matches one host only, so the retry from the other host gets through while the first
    // file still hangs.
    const release = faults.hold("sortavi.orvqcdn.com/bottom/");
    const timedOut = channel(page, options);
    // In small steps: what loads before the file has timeouts too.
    await inTime(page, () => fallbackPaths(page), 5).toHaveLength(1);
    await page.clock.runFor(5000);
    expect(await timedOut).not.toHaveProperty([slotId, "data"]);
    // Another host's file calls the same function.
    expect(await channel(page, { ...options, dataSource: "srtv-lamp" })).toHaveProperty([slotId, "data"]);
    release();
    // The late file calls this function as well; had it been removed too early, the call would
    // throw and show up in page.errors.
    await eventually(() => page.evaluate(`typeof callback_${slotId}`)).toBe("undefined");
    expect(page.errors).toEqual([]);
  },
);
