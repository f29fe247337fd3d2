/*
 * Feeds page information and request parameters through `assemble`, then compares the module ids
 * on the screen, what is left of the page's information and the slot tags that were requested. The
 * tables vary one condition per row, so a row that fails names the rule that was broken. The last
 * test leaves the workflow out and calls `requestSources` directly under a fake clock, which
 * `afterEach` takes away again.
 */
import { afterEach, expect, test, vi } from "vitest";
import { requestSources } from "./data-sources";
import { assemble, modulesOf, tag } from "./screens-for-tests";

afterEach(() => {
  vi.useRealTimers();
});

/**
 * Eleven is one more than the ten that the first row expects, so that row can also expect
 * `hasMoreModules` to be true.
 */
const many = modulesOf("1 2 3 4 5 6 7 8 9 10 11");
const slots = (ids: string, rest = {}) =>
  Object.fromEntries(ids.split(" ").map((id) => [id, { items: tag({}, rest) }]));
/**
 * Describes a request for a later screen: `fri` is JSON text as a caller sends it, and `excludes`
 * names what the visitor already has.
 */
const later = (moduleIdList: unknown[], excludes: string) => ({
  fri: JSON.stringify({ moduleIdList }),
  excludes,
});

// The second row shows where a screen ends: with slots in 2, 4 and 6 it stops at 5, just before
// the third slot. Static slots don't count towards that limit, so A, B, C and D all fit. An amount
// of "0" still yields one module. On later screens the order comes from `fri` and not from the
// page: B, D, A, C without the excluded B gives D, A, C.
test.each([
  ["ten modules", { modules: many }, {}, "1 2 3 4 5 6 7 8 9 10", true],
  ["two slots", { modules: many, data: slots("2 4 6") }, {}, "1 2 3 4 5", true],
  [
    "any number of static slots",
    { data: slots("A B C", { __data_from_static: "true" }) },
    {},
    "A B C D",
    false,
  ],
  [
    "one module at least",
    { data: slots("A"), pageInfo: { jumbrelConfig: { firstScreenDynamicAmount: "0" } } },
    {},
    "A",
    true,
  ],
  [
    "later, the first screen's order",
    { data: slots("A C D") },
    later(["B", "D", "A", "C"], "B"),
    "D A C",
    false,
  ],
  ["later, nothing that the first screen left out", {}, later(["A", "C"], "A"), "C", false],
  [
    "the same for a caller that hands the first screen's `fri` back as it came",
    {},
    { ...later([], "A"), fri: { moduleIdList: ["A", "C"] } },
    "C",
    false,
  ],
])("a screen holds %s", async (_, info, setup, expected, hasMore) => {
  const { ids, screen } = await assemble({ seed: {}, ...info }, setup);
  // The seed has to survive on a first screen and be gone from a later one; the presence of
  // `excludes` in the setup tells the two apart.
  expect([ids, screen.hasMoreModules, "seed" in screen]).toEqual([expected, hasMore, !("excludes" in setup)]);
});

// The header section comes first although the page's module list doesn't name it. Section names
// get the device as suffix, so "s" is looked up as "s-phone" and gives way to X and Y, while
// "gone" has no entry and vanishes.
test("sections unfold, and the floors of the whole page are listed", async () => {
  const titled = (floorTitle: string) => ({ settings: { floorTitleEnable: true, floorTitle } });
  const section = (sectionName: string) => ({ isSection: true, config: { sectionName } });
  const { screen } = await assemble({
    pageInfo: {
      $act: { globalConfig: { h5HeaderSection: "head" } },
      jumbrelConfig: { firstScreenModAmount: 3 },
    },
    modules: modulesOf("s gone A N", {
      s: section("s"),
      gone: section("gone"),
      A: titled("甲"),
      N: { fullName: "@orvq/pmod-mosaiko-act-imgnav4-990x40" },
    }),
    data: { N: { item: { imgTitle: "图" } } },
    sectionInfo: {
      "head-phone": { components: modulesOf("H") },
      "s-phone": { components: modulesOf("X Y"), data: { page: { X: { a: 1 } } } },
    },
  });
  expect(screen.fri.moduleIdList).toEqual(["H", "X", "Y", "A", "N"]);
  // N's data was on the page but is cut, because N lies beyond the first three modules. Its floor
  // title below is still found, so titles must be collected before the cut.
  expect([screen.data, screen.sectionInfo]).toEqual([{ X: { a: 1 } }, undefined]);
  expect(screen.allUI).toEqual([
    { elevator: "甲", elevatorid: "A" },
    { elevator: "图", elevatorid: "N" },
  ]);
});

// At exactly 10:00:00 A is already offline and B already online, so both limits take effect on the
// second itself. A time that can't be read ("soon") satisfies neither window, which leaves D. In
// "maintain" the windows don't count, but the black list still removes C.
test.each([
  [{ query: { zvh_system_time: "2026-08-09 10:00:00" } }, "B D", "online"],
  [{ query: { zvh_system_time: "2026-08-09 09:59:59" } }, "A D", "pre"],
  [{ query: { zvh_system_time: "soon" } }, "D", "pre"],
  [{ query: { zvh_system_time: "2026-08-09 10:00:00" }, previewEnv: "maintain" }, "A B D", "online"],
])("time windows and the black list: %j", async (setup, expected, status) => {
  const time = "2026-08-09 10:00:00";
  const gctrlModBlackList = { C: [8844], D: ["1"] };
  // The path ends in 8844, which matches C's numeric entry; D's "1" doesn't match. The switch
  // time, 02:00 UTC, equals 10:00 at eight hours ahead, so the query's time must be read in that
  // zone for the status to turn "online" there.
  const pageInfo = {
    path: "a/main-8844",
    switchTime: Date.parse("2026-08-09T02:00:00Z"),
    $act: { globalConfig: { gctrlModBlackList } },
  };
  const modules = modulesOf("A B C D", {
    A: { settings: { offlineTime: time } },
    B: { settings: { onlineTime: time } },
  });
  const { ids, screen } = await assemble({ pageInfo, modules }, setup);
  expect([ids, screen.pageInfo.pageStatus]).toEqual([expected, status]);
});

// Stage 1 takes the one configured entry and stage 0 takes none. Within the entry, the logo for
// the page's own industry group wins over the common one, and the theme is the one whose id equals
// `arkThemeId`, here 7.
test.each([
  [1, { id: 7, color: "red", logo: "food.png", description: "预售", stage: "presale" }],
  [0, undefined],
])("the header's theme at stage %i", async (stage, headerTheme) => {
  const logo = { commonLogo: "all.png", "industryGroup-food": "food.png" };
  const headerModuleConfig = [
    { stage: "presale", logo, description: "预售", theme: [{ id: 6 }, { id: 7, color: "red" }] },
  ];
  const pageInfo = {
    $act: { stage, headerModuleConfig },
    $arkTheme: { arkThemeId: 7 },
    $pageConfig: { industryGroup: "food" },
  };
  const { screen } = await assemble({ pageInfo });
  // `toEqual` treats an undefined property like a missing one, so the second row accepts a theme
  // object without `headerTheme`.
  expect([screen.pageInfo.$arkTheme, screen.pageInfo.$act]).toEqual([
    { arkThemeId: 7, headerTheme },
    { stage },
  ]);
});

test("stored tags are filled from the query, which stays inside its strings, and requested once", async () => {
  // The escaped dollar sign keeps the outer braces literal: "urlParam.q" becomes the text
  // "${urlParam.q}".
  const placeholder = (name: string) => `\${${name}}`;
  const stored = JSON.stringify(
    tag({ rnvqId: 5, q: [placeholder("urlParam.q"), placeholder("gatxParam.ttid")], extParam: "a=1" }),
  );
  const data = {
    A: { data: [{ dataSourceParam: stored }] },
    B: { data: [{ dataSourceParam: stored }], broken: [{ jumbrelDataSourceParam: "{" }] },
    C: { list: [{ jumbrelDataSourceParam: JSON.stringify(tag()) }] },
  };
  // The quote and brace would break the stored JSON if they went in unescaped. The placeholder
  // after them must come out as typed, although the context does have a `pvuuid`.
  const q = `"}${placeholder("gatxParam.pvuuid")}`;
  const { screen, slotTags } = await assemble(
    { data },
    { query: { q, changeCount: 3 }, ttid: 9, pvuuid: "view" },
  );
  expect(slotTags[0]?.__data_param).toMatchObject({
    q: [q, "9"],
    extParam: "a=1---changeCount:3",
    _pvuuid: "view",
  });
  // A gets the response beside its stored tag. B holds the same text and stays as it was, as does
  // its "{", which can't be parsed. In C the response replaces the list itself.
  expect(screen.data).toEqual({
    A: { ...data.A, dataSourceParam: ["filled"] },
    B: data.B,
    C: { list: ["filled"] },
  });
});

// The item and the scene from the link, and the page's id, each go out under two spellings.
test("a link's goods are recommended on", async () => {
  const modules = modulesOf("A", { A: { fullName: "@orvq/pmod-mosaiko-sjjsd" } });
  const { slotTags } = await assemble(
    { modules, pageInfo: { id: 3 } },
    { query: { item_id: "8", scene_id: "s" }, pvuuid: "v" },
  );
  expect(slotTags[0]?.__data_param).toEqual({
    ...{ appId: "1167001", count: 4, _pvuuid: "v" },
    ...{ item_id: "8", itemIds: "8", scene_id: "s", sceneId: "s", page_id: 3, pageId: 3 },
  });
});

test("a slot with more pages leaves its tag to the module; one from a fallback is listed", async () => {
  const slot = { result: [1], totalPage: "2", bottom: "true" };
  const pageInfo = { jumbrelConfig: { outputRawData: true } };
  const { screen } = await assemble(
    { pageInfo, data: { A: { floor: { items: tag() } }, B: { ...tag()[0] } } },
    { slot },
  );
  expect(screen.data).toMatchObject({ A: { floor: { items: slot } }, B: { __data_source: "srtv" } });
  // The slot's content has replaced the tag in `data`, so the tag moves to `dataConfig` under its
  // path, where the module can find it to load page 2.
  expect(screen.modules[0]?.dataConfig).toMatchObject({ "floor.items": [{ __data_loadmore: true }] });
  // B is itself a tag rather than holding one further down, so its entry is the bare module id.
  expect(screen.serverBottomApp).toEqual(["A.floor.items", "B"]);
});

test("a PC page of markup modules keeps its tags", async () => {
  expect((await assemble({ device: "pc", data: slots("A") })).slotTags).toEqual([]);
});

test("requests start 110 ms apart, each at its own source; a failed lookup is no failure", async () => {
  vi.useFakeTimers({ now: 0 });
  const sources = ["intl-lbs", "dezuvad-lbs", "srtv"];
  const responses = requestSources(
    {
      // The rejected lookup must turn into an empty response instead of failing the other two.
      fetchReq: () => Promise.reject(new Error("down")),
      gatxReq: async ({ data }) => ({ ret: [], data: [Date.now(), data] }),
      dynamicReq: async () => ({ data: Date.now() }),
    },
    sources.map((reqkey) => ({
      reqkey,
      reqdata: { __data_source: reqkey, __data_param: { appId: "1", sm4: "2" } },
    })),
  );
  // The pauses between requests run on the fake clock, so awaiting the responses before moving it
  // on would hang.
  await vi.runAllTimersAsync();
  // The times show the spacing: the second request starts at 110 and the third at 220. The second
  // one's data also shows that `appId` is taken out of the parameters.
  expect(await responses).toEqual({
    "intl-lbs": {},
    "dezuvad-lbs": [110, { sm4: "2" }],
    srtv: { data: 220 },
  });
});
