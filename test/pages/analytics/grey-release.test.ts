/*
 * Opens bare pages that carry the loader script and checks which logger files it asks for, from
 * which release and in what order. Where a test needs a failing or held response, it sets that on
 * the shared marketplace before the page opens. The page view at `/m.gif` serves as the sign that
 * a logger has run, after which the requested files are compared as a whole list, so an extra,
 * missing or reordered file fails.
 */
import { expect, test } from "vitest";
import { type BarePage, eventually, openMarketplace, type TestPage } from "../../support/index.ts";

const { marketplace, openBarePage, gotoBarePage, waitForRecords } = openMarketplace();

const folder = "//g.orvqcdn.com/orvqlog/";
const loader = (build = "statora_std") => `<script src="${folder}mlog/${build}.js" cspx="n0nce"></script>`;
const version = (content: string) => `<meta name="statora-version" content="${content}">`;
/**
 * Files are joined by plain commas and compared literally, so their order counts:
 * `combo("8.15.14", "a", "b")` gives `??s/8.15.14/a.js,s/8.15.14/b.js?v=20210914193328`.
 */
const combo = (release: string, ...files: string[]) =>
  `??${files.map((file) => `s/${release}/${file}.js`).join()}?v=20210914193328`;
const loggerFile = (release: string, build = "statora_std") =>
  combo(release, "plugin/affiliate-parameters", build);

/** What the loader has fetched. */
const fetched = (page: TestPage) =>
  page.requestedUrls
    .map((url) => url.split(folder)[1])
    .filter((file) => file && !file.startsWith("mlog/statora_"));

test("the loader brings the page logger once, under the page's security policy, with the records made meanwhile", async () => {
  // The hold must come before the page opens; it keeps the combined file away until `release()`.
  const release = marketplace.faults.hold("/orvqlog/??");
  const page = await openBarePage({
    head: `<meta http-equiv="content-security-policy" content="script-src 'nonce-n0nce' g.orvqcdn.com/orvqlog/mlog/ log.orvqlog.com">`,
    body: `${loader() + loader()}<script nonce="n0nce">tallyx.record("/early.click", "CLK", "a=1")</script>`,
    waitUntil: "domcontentloaded",
  });
  // The logger file is still held here, so this version has to come from the loader itself.
  expect(await page.evaluate("tallyx.lver")).toBe("8.15.14");
  release();
  await waitForRecords({ path: "/m.gif" });
  const [record] = await waitForRecords({ path: "/early.click" });
  expect(record!.entries[0]).toMatchObject({ a: "1", pver: "0.7.11" });
  // The body has two loader tags, yet only one file may be requested.
  expect(fetched(page)).toEqual([loggerFile("8.15.14")]);
  expect(page.errors).toEqual([]);
});

const video = "http://www.vidora.com/bare";
/**
 * The replaced constructor ignores its arguments, so each `new Date(...)` on the page gives the
 * same local time. With time fixed, only the stored place decides: 4999 still gets 8.15.14, 5000
 * gets 8.15.13.
 */
const halfWay = (place: number) =>
  `Date = class extends Date { constructor() { super("2021-09-14T21:00") } }; localStorage.STATORA_LS_KEY = ${place}`;

test.each<[string, BarePage, string[]]>([
  ["its own name", { body: loader("statora_int") }, [loggerFile("8.15.14", "statora_int")]],
  ["the legacy name", { body: loader("statora_v2") }, [loggerFile("8.15.14")]],
  [
    "a page that also has the SDK's script",
    { body: "", scripts: ["statora_universal", "statora-loader"] },
    [loggerFile("8.15.14")],
  ],
  ["the video site", { url: video }, [combo("8.15.14", "statora_o")]],
  ["the meta tag there", { url: video, head: version("statora_wap") }, [combo("8.15.14", "statora_wap")]],
  ["a pinned version", { head: version("81519") }, ["mlog/statora/81519.js"]],
  ["a pinned version that is gone", { head: version("1") }, ["mlog/statora/1.js", loggerFile("8.15.14")]],
  ["a trial", { head: version("x@42") }, ["mlog/statora.js?id=42"]],
  ["the logger itself", { head: `<script src="${folder}mlog/statora.js"></script>` }, ["mlog/statora.js"]],
  ["a visitor within the share", { before: halfWay(4999) }, [loggerFile("8.15.14")]],
  ["a visitor beyond it", { before: halfWay(5000) }, [loggerFile("8.15.13")]],
  [
    "storage that throws",
    { before: 'Object.defineProperty(window, "localStorage", { get() { throw new Error("denied") } })' },
    ["s/8.15.14/plugin/affiliate-parameters.js", combo("8.15.14", "statora_std")],
  ],
])("what is loaded for %s", async (_, bare, files) => {
  // A row's own `body` replaces the default loader, which is how the SDK row, with an empty body,
  // avoids a second one.
  const page = await openBarePage({ body: loader(), ...bare });
  await waitForRecords({ path: "/m.gif" });
  expect(fetched(page)).toEqual(files);
  expect(page.errors).toEqual([]);
});

test("a visitor whom the grey version fails gets the stable one from then on", async () => {
  marketplace.faults.set("8.15.14", { response: { status: 500 } });
  const page = await openBarePage({ before: "localStorage.STATORA_S_CORE_old = 1", body: loader() });
  await waitForRecords({ path: "/m.gif" });
  // The same page object goes on, so `fetched` covers both visits: the failed 8.15.14 and its
  // replacement, then 8.15.13 straight away.
  await gotoBarePage(page, { body: loader() });
  await waitForRecords({ path: "/m.gif" }, 2);
  expect(fetched(page)).toEqual([loggerFile("8.15.14"), loggerFile("8.15.13"), loggerFile("8.15.13")]);
  expect(await page.evaluate("localStorage.STATORA_S_CORE_old")).toBeUndefined();
});

test("in debug mode files come one by one, and plugins only when the logger is ready", async () => {
  const release = marketplace.faults.hold("/eg.js");
  const page = await openBarePage({
    url: "http://www.vendaro.com/bare?statoraDebug=true",
    body: loader("statora_u"),
    clock: "paused",
    waitUntil: "domcontentloaded",
  });
  await eventually(() => page.evaluate("!!window.g_SPM")).toBe(true);
  await page.clock.runFor(1000);
  const first = ["s/8.15.13/plugin/affiliate-parameters.js", combo("8.15.13", "statora_u")];
  // A second of page time has passed with the id service held, and the plugin is still not
  // requested.
  expect(fetched(page)).toEqual(first);
  release();
  await waitForRecords({ path: "/m.gif" });
  await page.clock.runFor(100);
  await eventually(() => page.evaluate("!!window.statora_universal")).toBe(true);
  expect(fetched(page)).toEqual([...first, "s/8.15.13/plugin/statora-universal.js"]);
});
