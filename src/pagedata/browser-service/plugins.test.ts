/*
 * Exercises the module plugins and the parameters added to slot tags by assembling whole screens.
 * `withPlugin` switches on a single plugin and passes its data with a prepared setup, such as
 * cookies, query and service responses, to `assemble`. The checks then read the order of module
 * ids, the screen, the questions sent to services or the finished slot tags. Modules are called by
 * single letters, A B C D where a case gives no others.
 */
import { expect, test, vi } from "vitest";
import type { UnknownRecord } from "../../shared/values/objects";
import type { PageDocument } from "../page-document";
import { assemble, modulesOf, type Setup, tag } from "./screens-for-tests";

const on = { enable: true };

/**
 * `enable` is text here, so the runner's acceptance of "true" is covered as well. Page information
 * from `info` is spread last and can replace the defaults, including the spmb "x".
 */
function withPlugin(name: string, data: UnknownRecord, setup?: Setup, info: PageDocument = {}) {
  const plugins = { [`mosaiko-plugin-${name}`]: { enable: "true", data } };
  return assemble({ ...info, pageInfo: { spmb: "x", plugins, ...info.pageInfo } }, setup);
}

const ranking = (...ids: string[]) => ({
  responses: [{ success: "true", floors: ids.map((moduleId) => ({ moduleId })) }],
});
const floors = [{ moduleId: "B" }];
/**
 * B holds a number and a text, to show that both forms match: CN visitors keep it through the 1,
 * city 330100 through the text. D's rule is not binding, because its `enable` isn't the boolean.
 */
const areas = {
  B: { ...on, cityIds: [1, "330100"] },
  C: { ...on, cityIds: [110100] },
  D: { enable: "true" },
};
const rules = { B: { ...on, ruleId: "7" }, C: { ...on, ruleId: "8" } };
/**
 * Sent along, this makes the page skip ordinary plugins: the ranking then has no effect, while
 * "dtc" with its `runMode` "all" still removes C.
 */
const fellow = { fri: '{"moduleIdList":["A","B","C","D"]}' };

// The columns are plugin, its data, the setup, the ids expected to remain, and the ids reported as
// removed. In the first row A is ranked too, yet stays in front, because the head of the page
// takes no part in the ranking.
test.each<[string, UnknownRecord, Setup, string, string[]?]>([
  ["floor-dynamic", { floors }, ranking("D", "B", "A"), "A D C B", []],
  ["floor-dynamic", { floors, sortSize: 1 }, ranking("C", "B"), "A C D", ["B"]],
  ["floor-dynamic", { floors }, { ...ranking("D", "B"), ...fellow }, "A B C D"],
  ["dzvqpsort", { modules: { A: on, C: on } }, { responses: [{ data: '["C","A","X"]' }] }, "C B A D"],
  ["dzvqpsort", { modules: { A: on } }, { responses: [{ data: "{" }] }, "A B C D"],
  ["rmc-area", { locationLevel: "country", modules: areas }, { cookie: { hng: "CN|zh-CN" } }, "A B D", ["C"]],
  ["rmc-area", { locationLevel: "country", modules: areas }, { ipCountry: "CN" }, "A B D"],
  ["rmc-area", { locationLevel: "country", modules: areas }, { cookie: { hng: "%" } }, "A D"],
  [
    "rmc-area",
    { locationLevel: "city", modules: areas },
    { responses: [{ code: "200", data: { city_id: 330100 } }] },
    "A B D",
  ],
  ["rmc-area", { locationLevel: "city", modules: areas }, {}, "A C D"],
  ["dzvqcube", { modules: rules }, { responses: [{ data: { B: "false", C: true } }] }, "A C D", ["B"]],
  [
    "dtc",
    { pluginComponents: rules },
    { responses: [{ success: true, data: { B: true } }], ...fellow },
    "A B D",
    ["C"],
  ],
  ["dtc", { pluginComponents: rules }, {}, "A B C D"],
])("%s with %j and %j", async (name, data, setup, expected, removed) => {
  const { ids, screen } = await withPlugin(name, data, setup);
  expect(ids).toBe(expected);
  // Rows without a fifth column leave the removed ids unchecked.
  if (removed) expect(screen.removedModuleIdsMap).toEqual(removed);
});

test.each([
  [1, {}, "B C D"],
  [1, { zvh_refarroFilterModules: "b,c" }, "A C D"],
  [0, {}, "A B C D"],
])(
  "the affiliate filter on a page with isRefarro %i and the query %j",
  async (isRefarro, query, expected) => {
    // A bears a name from the built-in list and B one that only the query names, so the rows show
    // which list was used.
    const modules = modulesOf("A B C D", {
      A: { name: "pmod-ark-universal-vyxa-venue-list" },
      B: { name: "b" },
    });
    const info = { modules, pageInfo: { $pageConfig: { isRefarro } } };
    expect((await withPlugin("refarro-filter", {}, { query }, info)).ids).toBe(expected);
  },
);

test.each([
  [2, { ab_version: "v1" }, "A B C", "x/v1"],
  [2, { ab_version: "unknown" }, "A C D", "x/N"],
  [1, { ab_spmb: "y" }, "A B C D", "y/N"],
])("an experiment of level %i with the query %j", async (level, query, expected, spmb) => {
  // Version v1 belongs to the first test: C lists it and stays, D lists only v2 and goes. An
  // unknown version falls to the last test, where A is a default and B is not. At level 1 no
  // module is removed, and only the tracking position changes.
  const tests = [
    {
      buckets: [{ version: "v1" }],
      components: { C: { ...on, versions: ["v1"] }, D: { ...on, versions: ["v2"] } },
    },
    { components: { A: { ...on, default: true }, B: on } },
  ];
  const { ids, screen } = await withPlugin("abtest", { level, tests }, { query });
  expect([ids, screen.pageInfo.spmb]).toEqual([expected, spmb]);
});

const target = "//b.com/p?v=%E6%96%B0";

// In the "dtc" row two pages fit, with indexes 1 and 2. The target stands at 1, so reaching it
// shows that the earlier page wins.
test.each([
  ["abtest", { serverExperiments: [{}] }, { success: true, groups: [{ variations: { bucket: target } }] }],
  [
    "dtc",
    { pluginPages: ["a", target, "c"].map((targetUrl) => ({ ...on, ruleId: 1, targetUrl })) },
    { 2: true, 1: true },
  ],
])("on a server, %s leads to another page, with this one's query", async (name, data, verdict) => {
  const rewrite = vi.fn(() => ({ modules: modulesOf("Z") }));
  const setup = {
    rewrite,
    regionID: "HK",
    query: { v: "old", spm: "a" },
    responses: [{ success: true, data: verdict }],
  };
  expect((await withPlugin(name, data, setup)).ids).toBe("Z");
  // The target's own `v` holds against the "old" of the current query, and only the missing `spm`
  // is appended.
  expect(rewrite).toHaveBeenCalledWith(`${target}&spm=a`, { isbackup: true, redirectPage: true });
});

test("a repeatable floor becomes one module for each card", async () => {
  // The escaped `${` keeps the placeholders as text, so that the plugin and not this template
  // literal fills them.
  const reqConfig = { cards: tag({ ids: `\${query.item_id}-\${pageInfo.spmb}` }, { __data_url: "api" })[0] };
  // The first component has no content type and serves as the fallback; the second also renames
  // the data key to "goods".
  const components = [{ fullName: "plain" }, { fullName: "wide", contentType: "w", aliasTagKey: "goods" }];
  // Both cards carry `uiTrackInfo`, so that its absence from c2 below proves the rule for the
  // first card.
  const cards = [
    { cardId: "c1", cardName: "一", itemList: [1], uiTrackInfo: "t", extMap: { floor_type: "none" } },
    { cardId: "c2", cardName: "二", itemList: [2], uiTrackInfo: "t", extMap: { floor_type: "w" } },
  ];
  const data = { floors: [{ uuid: "B", repeatable: true, reqConfig, components }] };
  const { ids, screen, slotTags } = await withPlugin("smartpage", data, {
    slot: { data: cards },
    query: { itemIds: "5" },
  });
  expect([ids, slotTags[0]?.__data_param.ids]).toEqual(["A c1 c2 B C D", "5-x"]);
  expect(screen.modules.slice(1, 3)).toMatchObject([
    { fullName: "plain", settings: { floorTitle: "一" } },
    { fullName: "wide" },
  ]);
  // The floor's own entry B must be gone, with the two cards' entries in its place.
  expect(screen.data).toEqual({ c1: { cards: [1], trackParams: { trackInfo: "t" } }, c2: { goods: [2] } });
});

const content = (fullName: string) => JSON.stringify({ fullName, name: fullName, version: "1" });
const additions = [{ key: "size", code: 10, options: [{ key: "big", code: 11 }] }];
/**
 * The default stands second, so choosing it can't be mistaken for taking the first entry.
 */
const strategyList = [{ content: content("first") }, { isDefault: 1, content: content("default") }];
/**
 * The second component's `isOpened` is the text "false". Its task 3 appears in the question to the
 * platform, but must leave no data on module B.
 */
const tasks = {
  smartUI: [{ isOpened: "true", fullName: "@orvq/A", task: { id: 1, strategyList } }],
  smartComponent: [
    { isOpened: true, moduleId: "A", task: { id: 2, additions } },
    { isOpened: "false", moduleId: "B", task: { id: 3 } },
  ],
};

test("the task platform is asked once, and its strategies hold on later screens", async () => {
  const result = [
    { taskId: 1, bftTag: "a", content: content("chosen") },
    { taskId: 2, bftTag: "b", key: "size^big" },
    { taskId: 3 },
  ];
  // The contents are JSON within JSON. Their escaped quotes are turned into "&quot;", the form
  // that `parseContent` has to undo.
  const data = JSON.stringify({ result, trackParams: { spm: 1 } }).replaceAll('\\"', "&quot;");
  const first = await withPlugin("pellmar", tasks, { responses: [{ success: true, data }] });
  // The later screen gets no prepared responses, only the `fri` of the first, so its strategies
  // can come from nowhere else.
  const later = await withPlugin("pellmar", tasks, { fri: JSON.stringify(first.screen.fri) });
  expect([first.questions, later.questions]).toMatchObject([
    [{ __data_param: { __params: { mode: 1, taskIds: "1,2,3" } } }],
    [],
  ]);
  for (const { screen } of [first, later]) {
    expect(screen.modules[0]?.fullName).toBe("chosen");
    // Both tasks concern A. The shared `spm` appears once, while the differing tags are joined in
    // the order in which packages and looks are handled.
    expect(screen.trackMap).toEqual({ A: { spm: "1", bftTag: "a;b" } });
    expect(screen.data).toEqual({
      A: { _uiStrategy_: { data: [{ k: 10, v: 11 }], trackParams: { spm: 1, bftTag: "b" } } },
    });
  }
});

test("without the task platform a module takes its default strategy; broken tasks fail the screen", async () => {
  expect((await withPlugin("pellmar", tasks)).screen.modules[0]?.fullName).toBe("default");
  // An object in place of the list reaches `checkedList`, whose error has to come through to the
  // caller.
  await expect(withPlugin("pellmar", { smartUI: {} })).rejects.toThrow();
});

// The third column holds the parameters expected beyond the common ones. A parameter found from
// the visitor's region or the address is also appended to `backupParams`, so "device" becomes
// "device,regionId".
test.each<[string, Setup, UnknownRecord]>([
  ["a/main-8844", {}, { campaignPageType: "main", zvh_pid: "8844" }],
  ["main/sale-x", { cookie: { hng: "FR|fr" } }, { regionId: "FR", backupParams: "device,regionId" }],
  ["", { url: "//a.com/wow/dezuvad/x" }, { smAreaId: "110100", backupParams: "device,smAreaId" }],
])("the tags of the page %s with %j", async (path, setup, added) => {
  const info = { pageInfo: { path }, data: { A: { items: tag({ backupParams: "device" }) } } };
  const { slotTags } = await assemble(info, { pvuuid: "v", ...setup });
  expect(slotTags[0]?.__data_param).toEqual({ appId: "1", _pvuuid: "v", backupParams: "device", ...added });
});

test("the supermarket's site passes the delivery address on", async () => {
  // The tenth and eleventh parts, 77 and 88, are the ones that return in `wdkCodes` below.
  const csa = "a_b_c_0_e_f_g_h_i_77_88_l";
  // `gatxParams` is kept in a variable because the assembly writes into this very object, which is
  // checked at the end.
  const [url, gatxParams] = ["//a.com/wow/z/cs/x", {}];
  // "pageFrom|from" passes a query value on under another name, "channel" keeps its name, and
  // "unset" is missing from the query and must add nothing.
  const items = tag(
    { __args: [{}] },
    { __data_source: "rpvq", __data_url_param: ["pageFrom|from", "channel", "unset"] },
  );
  const responses = [{ data: { model: { cityId: 1, districtId: 2 } } }];
  const { slotTags } = await assemble(
    { data: { A: { items } } },
    { url, gatxParams, responses, query: { csa, pageFrom: "p", channel: "c" } },
  );
  // `smAreaId` is the district 2 from the address response, not the city 1.
  expect(slotTags[0]?.__data_param.__args).toEqual([
    { csa, smAreaId: 2, curPageUrl: url, from: "p", channel: "c" },
  ]);
  expect(gatxParams).toEqual({
    csa,
    cityLevel3: 1,
    cityLevel4: 2,
    wdkCodes: ["SG_LMRCS_1H_DS:77", "SG_LMRCS_HALF_DAY_DS:88"],
  });
});

test("the overseas module's goods are marked for the visitor's country", async () => {
  // Each id is the entry's index: 0 and 1 for SG, 2 for US. The expected 1 is thus that of the
  // second SG entry.
  const ovsFreeShippinList = ["SG", "SG", "US"].map((country_id, ovsFreeShippingId) => ({
    country_id,
    ovsFreeShippingId,
  }));
  const modules = modulesOf("A", { A: { fullName: "@orvq/pmod-mosaiko-oversea-magical" } });
  const data = { A: { modConfig: { ovsFreeShippinList }, itemList: tag() } };
  const { slotTags } = await assemble({ modules, data }, { ipCountry: "SG" });
  expect(slotTags[0]?.__data_param).toMatchObject({ ovsFreeShippingTagId: 1, ovsLocalSendGoodsTagId: "" });
});
