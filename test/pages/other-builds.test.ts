// Built files that other teams' pages load and none of ours: each does its main job once.
import { expect, test } from "vitest";
import { ability as crossBorderAbility, floorTitle } from "../../pages/channel-cross-border/ability.ts";
import { channelPages } from "../../pages/channel-cross-border/channel.ts";
import { ability as marketplaceAbility } from "../../pages/channel-marketplace/ability.ts";
import { pageLocation } from "../../pages/channel-marketplace/location.ts";
import { pipelineScripts } from "../../pages/channel-marketplace/shell/pipeline-scripts.ts";
import { mallSolution, marketplaceSolution } from "../../src/loader/api.ts";
import { startMallSolution, startMarketplaceSolution } from "../../src/loader/shell.ts";
import { ipInfoHost } from "../../src/shared/settings/region.ts";
import type { BarePage } from "../support/bare-page.ts";
import { eventually, openMarketplace, type PageOptions, requested } from "../support/index.ts";

const { openBarePage, waitForRecords } = openMarketplace();

/**
 * Starts at the method's name so that it can follow whatever object offers `request`: `lib.gatx.`
 * for the plain script and `module.` for the packaged one. Both must give the `retType` 0.
 */
const timeRequest = `request({ api: "gatx.common.getTimestamp", v: "1.0" }).then(({ retType }) => retType)`;
/**
 * The leading arguments of a bridge call, without a callback. One case puts them into a call that
 * returns a promise, the other adds its callback as a further argument.
 */
const deviceQuery = `"OrvqHADeviceEvaluationBridge", "getPerformanceInfo", {}`;
/** Gives the star id with which the library starts after a wake-client ability has brought it in. */
const wakeUp = `new Promise((resolve) => {
  module.default.call({ store: new Map([["env.device", "phone"]]), hook: (name, onRender) => onRender() });
  document.head.lastChild.onload = () => resolve($cbmqGlobalConfig.get().star_id);
})`;

/** In `use`, `module` is the file's exports. */
test.each<[id: string, page: BarePage & PageOptions, use: string, expected: unknown]>([
  ["gatx-signer", {}, `lib.gatx.${timeRequest}`, 0],
  ["@orvq/pcom-gatx/index-bundle", {}, `module.${timeRequest}`, 0],
  ["breezel-older", { app: "app" }, `Breezel.call(${deviceQuery}).then(({ ret }) => ret)`, "HY_SUCCESS"],
  [
    "@orvq/pcom-breezel/index",
    { app: "app" },
    `new Promise((resolve) => module.call(${deviceQuery}, ({ ret }) => resolve(ret)))`,
    "HY_SUCCESS",
  ],
  [
    "login-by-bridge",
    {
      userAgent: "Android 14 OrvqApp(LMR/10.0.0)",
      before: `Breezel = { call: (plugin, method, params, onSuccess) => method === "sdkLogin" && onSuccess() }`,
    },
    "lib.login.goLoginAsync()",
    "SUCCESS",
  ],
  ["hybrid-promises", { before: "delete window.Set" }, "new Set([1, 1]).size", 1],
  [
    "@orvq/vezezoruzav/index",
    { body: '<a id="help" href="/help">Help</a>' },
    "module.sow(), help.getAttribute('seed')",
    expect.stringContaining("help"),
  ],
  [
    "@orvq/grey-publish/index",
    {},
    `new Promise((resolve) => module.grey.load({
      LS_KEY: "a1", LS_PREFIX: "a", LS_KEY_CLUSTER: "place", ratio: 10000,
      stable: "data:,version='stable'", grey: "data:,version='grey'", after: () => resolve(version),
    }))`,
    "grey",
  ],
  ["@orvq/pmod-core-render/index-es6", {}, "typeof module.default.prototype.start", "function"],
  [
    "@orvq/mui-crossimage/core/kvro",
    {},
    `module.getFitUrl("//img.orvqcdn.com/a.jpg", 0, 0, { size: "60x60" })`,
    expect.stringContaining("/a.jpg_60x60Q50"),
  ],
  [
    "@orvq/mui-crossimage/core/oss",
    {},
    `module.getFitUrl("//gw.orvqcdn.com/a.jpg", 100, 0, {})`,
    expect.stringMatching(/a\.jpg@\d+w_/),
  ],
  ["@orvq/mui-crossimage/utils/webp", { userAgent: "Android 14 Tavrix/2.0" }, "module.isWebp()", true],
  ["@orvq/mui-crossimage/utils/quality", {}, `module.get("", { quality: "q75" })`, "75"],
  ["@orvq/mui-crossimage/utils/querySelect", { body: '<a id="help"></a>' }, `module.get("a").id`, "help"],
  [
    "detail-m/widgets/server/index",
    {},
    `new Promise((resolve) => new module({ server: { url: "//${ipInfoHost}/api/getipinfo" } })
      .request({}, (error, response) => resolve(error ?? response.data)))`,
    { country_id: "CN" },
  ],
  [
    "@orvq/obsly-reporter/index",
    {},
    `new Promise((resolve) => module.default({ bid: "a", beforeSend: ({ category }) => resolve(category) }).install().reportFlow())`,
    5,
  ],
  [
    "@orvq/tubes-vndq-ability-wake-client/plugin/index",
    { pageKind: "older-pipeline", before: "__inApp = false; $mosaiko = { customConfig: {} }" },
    wakeUp,
    "69",
  ],
  [
    "@orvq/orvqmod-mosaiko-hk-zhaoshang-update-pc-nav-all/index-es6",
    {},
    "(({ type, props }) => [type, props])(module.default())",
    ["div", { hidden: true }],
  ],
])("%s", async (id, options, use, expected) => {
  const page = await openBarePage({ ...options, [id.includes("/") ? "modules" : "scripts"]: [id] });
  // The parentheses around `use` make it one expression, so in "module.sow(),
  // help.getAttribute('seed')" the last value counts. Promises are awaited by `evaluate`. For
  // plain scripts `module` may be undefined, as `window.modules` need not exist there; such cases
  // use globals instead.
  expect(await page.evaluate(`((module) => (${use}))(window.modules?.["${id}"])`)).toEqual(expected);
  // A case can give the right value and still have thrown elsewhere in the page, hence this second
  // look.
  expect(page.errors).toEqual([]);
});

/**
 * Added to the abilities of both pipelines below, in front of the tubes they already have.
 */
const headerFooter = { package: "@orvq/tubes-statlynx-ability-header-footer", entry: "tube/index" };

// A row serves two purposes. `pipelineScripts` receives it whole, while `text` and `timingPath`
// say what the finished page must show and which path its timings must reach.
test.each([
  {
    kind: "older-pipeline",
    source: pageLocation,
    ability: marketplaceAbility,
    solution: marketplaceSolution,
    startSolution: startMarketplaceSolution(),
    firstScreenModules: ["@orvq/pcom-floor-title/index"],
    text: "今日必抢",
    timingPath: "/hippalon.perf.fs",
  },
  {
    kind: "older-cross-border",
    source: channelPages.categories,
    ability: crossBorderAbility,
    solution: mallSolution,
    startSolution: startMallSolution(),
    firstScreenModules: [`${floorTitle}/index`],
    text: "品牌馆",
    timingPath: "/daruvirududev.perf.fs",
  },
] as const)("an $kind page on the analytics company's site shows and logs its content", async (pipeline) => {
  const { source, ability, firstScreenModules, text, timingPath } = pipeline;
  // The document has the analytics company's address, whereas `$page.pageInfo.url` names the host
  // and path of the marketplace page from which the content is taken. The two differ on purpose:
  // the test is about a page shown away from its own site.
  const page = await openBarePage({
    url: "https://www.statlynx.com/campaign",
    head: '<meta name="statora-waiting" content="MAN">',
    before: `$page = { pageInfo: { url: "https://${source.host}${source.path}" } }`,
    // A function, because the scripts can be written only with the tools that the bare page hands
    // in. The root element precedes them, so it exists when they run. The properties after the
    // spread replace those of the row: `tubes` may be absent, hence the empty list, and the
    // modules are copied because `as const` made their list readonly.
    body: (tools) =>
      `<main id="root"></main>${pipelineScripts(tools, {
        ...pipeline,
        ability: { ...ability, tubes: [headerFooter, ...(ability.tubes ?? [])] },
        firstScreenModules: [...firstScreenModules],
        libraries: ["breezel", "rozadere", "page-seed", "tallyx"],
      })}`,
  });
  // The content is drawn by scripts after loading, so its text is polled. Only then does the test
  // wait for the two records, the page view at "/m.gif" and the timings at the row's own path.
  await eventually(() => page.locator("#root").textContent()).toContain(text);
  await waitForRecords({ path: "/m.gif" });
  await waitForRecords({ path: timingPath });
  expect(requested(page, "/0.8.0/")).not.toEqual([]);
  expect(page.errors).toEqual([]);
});
