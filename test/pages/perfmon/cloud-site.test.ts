import { expect, test } from "vitest";
import { PageMarks } from "../../../devserver/services/cloud-site/service.ts";
import { type BarePage, eventually, openMarketplace, type TestPage } from "../../support/index.ts";

const { marketplace, openBarePage, gotoBarePage, waitForRecords } = openMarketplace();

const url = "https://www.nimbrel.com/product?spm=x&debug_perf#top";
const store = { path: "/logstores/origin_client-performance-log_prod/track" };
const points = { path: "/logstores/default/track" };
const cacheKey = "nimbrel_perf_a1.b2";
const time = expect.any(Number);

const module = (name: string, attributes = "") =>
  `<div class="nimbrel-module" data-id="1" data-module-name="@orvq/pgrmod-${name}" ${attributes}>${name}</div>`;
const modules = [
  module("ace-homepage-2020-topbar", 'id="top" data-loaded="true" data-has-render="true"'),
  module("banner", 'id="banner"'),
  module("footer", 'id="footer" style="margin-top:200vh"'),
].join("");

const newFormat = "$PAGE_CONFIG = { version: '2', id: 77 };";
const oldFormat = "$PAGE_CONFIG = { version: 1, id: 77 };";
const inlineMark = "$PAGE_PREF_MARK_CONFIG = { target: '.mark' };";

/** A page of the site, as its shell writes it. */
const sitePage = (before = "", { version = "", content = modules } = {}): BarePage => ({
  url,
  head: `<meta name="data-spm" content="a1"><meta property="page:version" content="${version}">`,
  before: `_performance_domStart = 5; _performance_domEnd = 12.5; ${before}`,
  body: ({ scripts }) =>
    `<body data-spm="b2">${content}<script defer src="${scripts("nimbrel-site")}"></script>`,
});

const printed = (page: TestPage, text: string, count = 1) =>
  eventually(() => page.logs.filter((line) => line.startsWith("perf ") && line.includes(text))).toHaveLength(
    count,
  );

async function open(bare: BarePage) {
  const page = await openBarePage({ ...bare, clock: "paused" });
  await page.clock.runFor(1);
  return page;
}

const render = (page: TestPage, id: string) =>
  page.evaluate(
    `Object.assign(document.getElementById("${id}").dataset, { loaded: true, hasRender: true }); 0`,
  );
const addMark = (page: TestPage) =>
  page.evaluate(`banner.insertAdjacentHTML("beforeend", "<p class=mark>"); 0`);

async function metric(count = 1) {
  const [entry] = (await waitForRecords(store, count))[count - 1]?.entries ?? [];
  return { ...JSON.parse(String(entry?.custom)), pcp: Number(entry?.pcp) };
}

const html = { t_html_start: 5, t_html_ready: 12.5 };
const byModule = "firstscreenModuleReady";

test.each([
  ["新规范且静态化", newFormat, "3", "htmlReady", html, () => 12.5],
  ["新规范未静态化", newFormat, "2", byModule, html, (rendered: number) => rendered],
  ["旧规范", oldFormat, "", byModule, { t_html_ready: 0 }, (rendered: number) => rendered],
  ["新规范关闭静态化", newFormat + inlineMark, "5", "markReport", html, (rendered: number) => rendered - 100],
])("a page of the type %s", async (pageType, config, version, category, fields, pcp) => {
  const page = await open(sitePage(config, { version }));
  await printed(page, "[采集策略]");
  await addMark(page);
  await page.clock.runFor(100);
  await render(page, "banner");
  const rendered = await page.evaluate<number>("performance.now()");
  expect(await metric()).toEqual({
    ...{
      ttfb: time,
      doc: time,
      domParse: time,
      terminal: "H5",
      pageType,
      category,
      t_mark: time,
      pageid: 77,
    },
    ...{ ...fields, t_firstscreen_module_ready: rendered, pcp: pcp(rendered) },
  });
});

test("the record names its page; the agent and `getPCP` get the value; a second copy measures nothing", async () => {
  const page = await openBarePage({
    ...sitePage(`${inlineMark} handed = []; __bl = { performance: (values) => handed.push(values) }`, {
      content: '<p class="layout-grid-0 mark">',
    }),
    scripts: ["nimbrel-site"],
    device: "desktop",
    clock: "paused",
  });
  const [{ host, entries } = {}] = await waitForRecords(store);
  expect([host, entries?.[0]]).toMatchObject([
    "rav-edoder-avidoraz.cn-east.log.nimbrelcloud.com",
    {
      ...{
        TOPIC: "pcp_metric_www.nimbrel.com",
        category: "website",
        channel: "OFFICIAL",
        LOCATION_HREF: url,
      },
      ...{ LOCATION_SEARCH: "?spm=x&debug_perf", LOCATION_HASH: "#top", BROWSER: "HeadlessChrome" },
    },
  ]);
  expect(await metric()).toMatchObject({ pageType: "Kalvo页面", terminal: "PC", category: "markReport" });

  await page.evaluate("handed.length = 0; NIMBREL_PERF.getPCP().then((pcp) => { window.polled = pcp }); 0");
  await page.clock.runFor(4000);
  const now = await page.evaluate("handed.length = 0; NIMBREL_PERF.report(); performance.now()");
  expect(await metric(2)).toEqual({ pcp: now, terminal: "PC", pageType: "Kalvo页面", pageid: "" });
  await page.clock.runFor(3000);
  expect(await page.evaluate("[polled, handed]")).toEqual([now, [{ cfpt: now }]]);
});

test("the service's mark is cached; a change counts from the next view, and a failure changes nothing", async () => {
  const marks = marketplace.state(PageMarks).set("a1.b2", "#banner");
  const release = marketplace.faults.hold("pageconfig");
  const page = await open(sitePage());
  await page.clock.runFor(1000);
  release();
  expect(await metric()).toMatchObject({ pageType: "源码页面", category: "markReport" });
  expect((await waitForRecords(points))[0]?.entries).toMatchObject([
    { project: "perf", point: "获取可视化标记配置耗时过长", p1: expect.stringMatching(/^100\d$/), p2: url },
  ]);

  async function viewAgain(count: number) {
    await page.goto("about:blank");
    await gotoBarePage(page, sitePage());
    const refreshed = page.waitForResponse(/pageconfig/);
    await page.clock.runFor(1);
    await Promise.all([metric(count), refreshed]);
  }
  const cached = () => page.evaluate(`localStorage["${cacheKey}"]`);
  marketplace.faults.set("pageconfig", { response: { status: 503, body: "{}" }, times: 1 });
  await viewAgain(2);
  marks.set("a1.b2", "#footer");
  await viewAgain(3);
  await eventually(cached).toBe("#footer");
  marks.clear();
  await viewAgain(4);
  await eventually(cached).toBeUndefined();
});

const fullStorage = `Storage.prototype.setItem = () => { throw new Error("full") };`;

test.each([
  ["no mark", "", undefined],
  ["a broken response", "", { response: { body: "<html>" } }],
  ["storage that is full", fullStorage, undefined],
])("a hand-written page with %s reports nothing, and `getPCP` rejects", async (_, before, fault) => {
  if (before || fault) marketplace.state(PageMarks).set("a1.b2", "#banner");
  marketplace.faults.set("pageconfig", fault);
  const page = await open(sitePage(before));
  await printed(page, "本页面不上报");
  await page.evaluate("NIMBREL_PERF.getPCP().catch(() => { window.rejected = true }); 0");
  await page.clock.runFor(10_000);
  expect([await page.evaluate("window.rejected"), marketplace.records.all, page.errors]).toEqual([
    true,
    [],
    [],
  ]);
});

const failed = (p1: unknown) => ({ point: "执行异常", p1, p2: url });
const moduleFailure = "getFirstScreenModuleReadyTime：Error: ";

test.each([
  [
    "no spm",
    { ...sitePage(newFormat), head: "" },
    failed(expect.stringMatching(/^页面spm获取失败,错误详情：./)),
  ],
  [
    "no modules",
    sitePage(newFormat, { version: "2", content: "<p id=footer>" }),
    failed(`${moduleFailure}页面没有找到模块 .nimbrel-module[data-id]`),
  ],
  [
    "only the top bar and a module below the viewport",
    sitePage(newFormat, { version: "3" }),
    failed(`${moduleFailure}Pagorin首屏模块执行等待超时`),
  ],
  ["a mark that never comes", sitePage(inlineMark), failed("标记上报等待超时")],
  [
    "a PCP at the limit",
    sitePage(`${newFormat} _performance_domEnd = 20000`, {
      version: "3",
      content: `${modules}<p data-kalvo-module>`,
    }),
    failed(expect.stringContaining('"pcp":20000')),
  ],
  [
    "a missing observer",
    sitePage("delete window.IntersectionObserver"),
    { point: "not-support", p1: "performance:1;MutationObserver:1;IntersectionObserver:0;", p2: "" },
  ],
])("%s: a point instead of a record", async (_, bare, point) => {
  const page = await open(bare);
  await render(page, "footer");
  await page.screenshot();
  await page.clock.runFor(15_000);
  expect((await waitForRecords(points))[0]?.entries).toMatchObject([
    { project: "perf", env: "prod", ...point },
  ]);
  expect([marketplace.records.find(store), page.errors]).toEqual([[], []]);
});

test("a refresh that can't be stored sends a point", async () => {
  marketplace.state(PageMarks).set("a1.b2", "#footer");
  await open(sitePage(`localStorage["${cacheKey}"] = "#banner"; ${fullStorage}`));
  expect((await waitForRecords(points))[0]?.entries).toMatchObject([
    { point: "写入localstorage失败/full", p1: url },
  ]);
});

test("an excluded page is not measured, but may report by hand", async () => {
  const page = await openBarePage({
    ...sitePage(`${inlineMark} $PAGE_CONFIG = { version: 2, env: "pre" }`, { content: '<p class="mark">' }),
    url: "https://domains.nimbrel.com/domain/parking",
  });
  await page.evaluate("NIMBREL_PERF.reportPerfWhenStatic()");
  const [record] = await waitForRecords({ path: /performance-log_pre/ });
  expect(record?.entries).toMatchObject([
    {
      pcp: await page.evaluate("String(performance.timing.domLoading - performance.timing.fetchStart)"),
      custom: '{"terminal":"H5","pageType":"未知","pageid":""}',
    },
  ]);
});

test("`injectTrack` loads the diagnosis script, but no other in its place", async () => {
  const ran = "Diagnosis tracking is on.";
  const withQuery = (query: string) => ({ ...sitePage(), url: `https://www.nimbrel.com/product?${query}` });
  const page = await openBarePage(withQuery("injecttrack"));
  expect(page.requestedUrls.join()).not.toContain("diagnosis");
  marketplace.faults.set("diagnosis", { response: { body: `console.info("${ran}")` }, times: 1 });
  await gotoBarePage(page, withQuery("injectTrack=1"));
  await eventually(() => page.logs.join()).toContain("integrity");
  expect(page.logs).not.toContain(ran);
  await gotoBarePage(page, withQuery("injectTrack=2"));
  await eventually(() => page.logs).toContain(ran);
});
