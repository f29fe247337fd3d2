/*
 * Runs older pages whose modules write markup, and checks what is drawn, what is logged and where
 * the page sends its visitor. A test gives modules, flags and document, sees the first screen
 * while the load event is held back, and releases the rest with `finishLoading`. Most of the
 * evidence is read from the rows on the page and from the records that the shared marketplace
 * keeps of requests. Hooks, settings and the store of the first screen are tried with broken input
 * too, because the page has to draw its modules all the same.
 */
import { expect, test } from "vitest";
import { html } from "../../../../devserver/server/api.ts";
import { eventually, inTime, openMarketplace, setHidden } from "../../../support/index.ts";
import { eventsOf, lastScreenOf, list, olderPages, rowsOf, testUrl, titled } from "./support.ts";

const site = openMarketplace();
const { marketplace, waitForRecords } = site;

// Rows of 500 units: the third crosses the first screen's budget.
const code = `
  defineModule("list", () => class extends rozadere.require("@orvq/pmod-base/pmod").default {
    init({ texts }) {
      if (texts[0] === "throws") throw new Error("broken module");
      if (!texts.length) return this.$hide("no goods");
      const track = (text) => JSON.stringify({ trackInfo: "/test.row-----text=" + text + "-----GET" });
      return texts.map((text) => ({
        row: "<p class='row' style='font-size:20px' data-track-params='" + track(text) + "'>" + text + "</p>",
        height: 1000,
        base: 2,
      }));
    }
  });`;

const { openOlderPage, servePage } = olderPages(site, { kind: "markup", code });

/**
 * Gives the matches as one string, such as "text=a,text=b". A gokey may hold the field as `text=a`
 * or as JSON, hence the optional quotes in the pattern. `match` with the g flag returns a list or
 * null; `join` flattens the one and makes an empty string of the other.
 */
const fieldOf = (path: string, kind: string, name: string) =>
  marketplace.records
    .find({ path })
    .flatMap(({ entries }) => entries.filter(({ gmkey }) => gmkey === kind))
    .map((entry) => decodeURIComponent(String(entry.gokey)).match(new RegExp(`${name}"?[=:]"?(\\w+)`, "g")))
    .join();

const codeTrack = () => JSON.stringify(marketplace.records.find({ path: /codetrack/ }));

// The rows of module 4 count 1000 / 2 = 500 units each, so "c" ends the first screen and "d" is
// held. Module 5 has its data by then but waits behind "d"; module 6 is the sixth of a page with
// five per screen and is asked for later.
test("draws within the budget, releases the rest after the first screen, and goes on screen by screen", async () => {
  const { page, finishLoading } = await openOlderPage({
    modulesPerScreen: 5,
    modules: [
      list("1", "", titled("Empty")),
      list("2", "throws"),
      ["3", "withdrawn"],
      list("4", "a b c d", titled("<b>Four</b>")),
      list("5", "e", titled("Five")),
      list("6", "f"),
    ],
  });
  await eventually(() => rowsOf(page)).toEqual(["a", "b", "c"]);
  // `allTextContents` finds the tags as text, so a title's markup is shown and not interpreted.
  // The title "Empty" is missing because its module hides itself.
  expect(await page.locator(".J_act_floor").allTextContents()).toEqual(["<b>Four</b>"]);

  finishLoading();
  await lastScreenOf(page);
  expect(await rowsOf(page)).toEqual(["a", "b", "c", "d", "e", "f"]);
  expect(await page.locator(".J_act_floor").allTextContents()).toEqual(["<b>Four</b>", "Five"]);
  expect(await eventsOf(page)).toEqual(["onFirstScreenReady", "onFellowScreenEnd"]);

  const [timing] = await waitForRecords({ path: "/hippalon.perf.fs" });
  expect(timing!.entries[0]!.gokey).toMatch(/^fstime=\d+&.*&hrt=-1&isnsr=0&nt=\w+/);
  // "no goods" is the reason that module 1 gives as it hides; the reports may come in separate
  // requests, so each is awaited by itself.
  for (const report of ["plug.ploader.init", "plug.ploader.mod", "no goods", "web-based-render"]) {
    await eventually(codeTrack).toContain(report);
  }
  expect(page.errors).toEqual([]);
});

// The fragile module's rows have 100, 5000 and 1 units: the second ends the first screen, and the
// third is left to `renderDelayRows`, which throws. That row is lost, and the modules after it
// must still get their turn.
test("a module that throws as its held rows are drawn costs only itself", async () => {
  const { page, finishLoading } = await openOlderPage({
    modules: [["1", "fragile"], list("2", "a b c d"), list("3", "e"), list("4", "throws"), list("5", "f")],
    code: `defineModule("fragile", () => class extends rozadere.require("@orvq/pmod-base/pmod").default {
      init() {
        return [100, 5000, 1].map((height) => ({ row: "<p class='row'>" + height + "</p>", height, base: 1 }));
      }
      renderDelayRows() { throw new Error("broken rows"); }
    });`,
  });
  await eventually(() => rowsOf(page)).toEqual(["100", "5000"]);
  finishLoading();
  await lastScreenOf(page);
  expect(await rowsOf(page)).toEqual(["100", "5000", "a", "b", "c", "d", "e", "f"]);
});

test.each(["autoExp", "rtExp"])("logs each exposure and click once: %s", async (__pageExpTrackType) => {
  const { page, finishLoading } = await openOlderPage({
    flags: { __pageExpTrackType },
    modules: [list("1", "a b c d")],
  });
  finishLoading();
  await eventually(() => fieldOf("/test.row", "EXP", "text")).toContain("text=d");
  // Without `exact`, the text "a" would be looked for as a part of longer texts too.
  await page.getByText("a", { exact: true }).click();
  await eventually(() => fieldOf("/test.row", "CLK", "text")).toBe("text=a");
  // Sorted, since the order of exposures is left open. The comparison is with the full list, so a
  // row logged twice fails it as well as one that is missing.
  expect(fieldOf("/test.row", "EXP", "text").split(",").sort()).toEqual([
    "text=a",
    "text=b",
    "text=c",
    "text=d",
  ]);
  expect(JSON.stringify(marketplace.records.find({ path: "/hippalon.module.exp" }))).toContain("a1.b2.1.0");
});

test("the fresh first screen takes the place of the stored one", async () => {
  const flags = { __useFsDataCache: true };
  const stored = [
    list("1", "gone", titled("Gone")),
    list("2", "old"),
    list("3", "x held"),
    list("4", "held"),
  ];
  const { page, finishLoading } = await openOlderPage({ flags, modules: stored });
  finishLoading();
  await eventually(() => rowsOf(page)).toContain("old");

  // Just module 2 is in both versions. Modules 1, 3 and 4 have to go with their titles and boxes,
  // 9 has to come in above 2, and 2 gets a title it didn't have.
  servePage({ flags, modules: [list("9", "first"), list("2", "new", titled("New"))] });
  const release = marketplace.faults.hold("pagerecommendservice");
  await page.reload();
  // The third row ends the stored screen too, so neither "held" is seen.
  await eventually(() => rowsOf(page)).toEqual(["gone", "old", "x"]);
  release();
  await lastScreenOf(page);
  expect(await page.locator(".row, .p-floor-title").allTextContents()).toEqual(["first", "New", "new"]);
  expect(await page.locator(".mui-mosaiko-module").count()).toBe(2);
});

test.each([
  ["names only withdrawn modules", '{"modules":[{"uuid":"1","fullName":"test/withdrawn"}]}'],
  ["names only modules that hang", '{"modules":[{"uuid":"1","fullName":"test/hangs"}]}'],
  ["is no document", '{"modules":7}'],
  ["is no JSON", "{"],
])("a stored first screen that %s gives way to the fresh one", async (_, stored) => {
  // The page keeps its first screen under its host and path. The doubled `JSON.stringify` below
  // makes string literals of key and value, which the page's own script then writes into the
  // store.
  const key = "pages.lumeria.com/wow/test/upr";
  marketplace.faults.set("test/hangs", { silent: "hang" });
  const { page } = await openOlderPage(
    {
      flags: { __useFsDataCache: true },
      modules: [list("1", "a")],
      code: `localStorage[${JSON.stringify(key)}] = ${JSON.stringify(stored)};`,
    },
    { clock: "running" },
  );
  await inTime(page, () => rowsOf(page)).toEqual(["a"]);
  // None of the stored values has this field, and "{" couldn't even be parsed: finding it shows
  // that the entry was written anew from the fresh screen.
  expect(JSON.parse(await page.evaluate((name) => localStorage[name], key))).toMatchObject({
    hasFsDataCache: false,
  });
});

// The dates lie so far off that the cases don't depend on the day they run. An `offlineTime` of 1
// is long past as well. A target without a protocol takes the page's, and one that is a script is
// not followed: the visitor gets to the home page.
test.each([
  [
    "has not started",
    { startTime: "2999-01-01 10:00:00" },
    "https://pages.lumeria.com/wow/act/14700/building",
  ],
  [
    "has ended",
    { $act: { endTime: "2001-01-01 10:00:00", offlineUrl: "//www.lumeria.com/over" } },
    "https://www.lumeria.com/over",
  ],
  [
    "has ended, with a script as its target",
    { offlineTime: 1, offlineUrl: "javascript:1" },
    "https://www.lumeria.com/",
  ],
])("leaves a page of the offline package that %s", async (_, pageInfo, target) => {
  const { page } = await openOlderPage({
    modules: [list("1", "a")],
    document: { pageInfo },
    code: "__isZcache = true;",
  });
  await page.waitForURL(target);
});

// The path ends in "upr" while the query asks for page 200. `zvh_pid` is used up by the move,
// `x=1` goes along, and `zvh_dataservice=false` is added. The route is needed so that the new
// address answers at all.
test("goes to a page's own URL when the shell was made for another", async () => {
  marketplace.addRoute({ host: "pages.lumeria.com", path: "/wow/test/200", handle: () => html("") });
  const { page } = await openOlderPage({ modules: [list("1", "a")] }, { query: "?zvh_pid=200&x=1" });
  await page.waitForURL(`${testUrl.replace("upr", "200")}?x=1&zvh_dataservice=false`);
});

// Each hook takes 50 ms before it has its effect, so the page must wait for all four. If it
// didn't, the keys would miss their requests, and "first" and "fellow" would be added to data
// already drawn. `data` is keyed by module id, hence `data[1]` and `data[2]`.
test("the interceptor takes part in every step", async () => {
  const { page, finishLoading } = await openOlderPage({
    flags: { __pageInterceptor: "test/hooks/index" },
    modulesPerScreen: 1,
    modules: [list("1", "a"), list("2", "b")],
    code: `const afterMs = (ms) => new Promise((resolve) => setTimeout(resolve, ms));
    defineModule("hooks", () => class {
      async onBeforeFirstScreen() { await afterMs(50); return { reqParams: { firstKey: 1 } }; }
      async onFirstScreenCallback({ data }) { await afterMs(50); data[1].texts.push("first"); }
      async onBeforeFellowScreen() { await afterMs(50); return { reqParams: { fellowKey: 1 } }; }
      async onFellowScreenCallback({ data }) { await afterMs(50); data[2].texts.push("fellow"); }
    });`,
  });
  finishLoading();
  await eventually(() => rowsOf(page)).toEqual(["a", "first", "b", "fellow"]);
  const requests = page.requestedUrls.filter((url) => /pagerecommendservice/i.test(url));
  expect([requests[0], requests.at(-1)]).toEqual([
    expect.stringContaining("firstKey"),
    expect.stringContaining("fellowKey"),
  ]);
});

// Module 1 draws no row and sets the flag as it renders, when the first screen's data is already
// there. From the next screen on the interceptor has to be in use, which its added row shows.
test("an interceptor that the first screen names takes part from then on", async () => {
  const { page, finishLoading } = await openOlderPage({
    modulesPerScreen: 1,
    modules: [["1", "names"], list("2", "b")],
    code: `defineModule("hooks", () => class { onFellowScreenCallback({ data }) { data[2].texts.push("fellow"); } });
      defineModule("names", () => class extends rozadere.require("@orvq/pmod-base/pmod").default {
        render() { window.__pageInterceptor = "test/hooks/index"; }
      });`,
  });
  finishLoading();
  await eventually(() => rowsOf(page)).toEqual(["b", "fellow"]);
});

// Each setting carries something that would act if it were put into the page as it is: a quote and
// a tag in the share title, a brace that ends its rule in the colour, and handlers on the style
// and the image. The interceptor that doesn't exist must not stop the page either.
test("applies the page's settings, and nothing in them runs or breaks out", async () => {
  const shareConfig = { shareTitle: '"><b>', shareInfo: "Info", shareImgUrl: "//img.orvqcdn.com/a.png" };
  const { page } = await openOlderPage(
    {
      modules: [list("1", "a")],
      code: "__isZcache = true;",
      flags: { __pageInterceptor: "test/missing/index" },
      document: {
        componentsStyle:
          "<style id='theme' onload='window.ran=1'>.row{color:rgb(1,2,3)}</style><img src=x onerror='window.ran=1'>",
        trackMap: { $page: { _expose: "a,b,c", a: 1, b: "", c: "x y" } },
        pageInfo: {
          theme: {
            backgroundColor: "red}.row{display:none",
            backgroundImageUrl: "//img.orvqcdn.com/goods/kiwi.svg",
          },
          customConfig: { shareConfig },
          plugins: { "mosaiko-plugin-pellmar": { enable: true } },
        },
      },
    },
    { app: "app" },
  );
  // This waits until the row is visible: had the background colour closed its rule, `display:none`
  // would hide the row, and the test would end here.
  await page.locator(".row").waitFor();
  expect(
    await page.evaluate(`[
      getComputedStyle(document.querySelector(".row")).color,
      getComputedStyle(content).backgroundImage,
      document.getElementById("BZQ.Meta.Share.Title").getAttribute("value"),
      Array.from(mallPage.children, ({ id }) => id),
      window.ran ?? "nothing ran",
    ]`),
  ).toEqual(["rgb(1, 2, 3)", expect.stringContaining("kiwi"), '"><b>', ["theme"], "nothing ran"]);
  // "b" is exposed but empty and is left out; the space in "x y" is encoded. The second pattern is
  // the same list encoded once more, as part of another parameter.
  await eventually(() => JSON.stringify(marketplace.records.all)).toMatch(/a=1&c=x%20y|a%3D1%26c%3Dx/);
});

test("in the progressive container, each showing of the page is the container's page view", async () => {
  // `back` decodes to `/a?b=1&ticket=s3cret`, so the value sits both in a parameter and inside a
  // nested address. Neither may reach the log, while `spm` must arrive as "spm-url".
  const { page } = await openOlderPage(
    { modules: [list("1", "a")] },
    { app: "tavrix", query: "?spm=x.y.z.w&token=s3cret&back=%2Fa%3Fb%3D1%26ticket%3Ds3cret" },
  );
  const filter = { path: /Gavello\.pageEnter/ };
  const [first] = await waitForRecords(filter);
  expect(first!.body).toMatch(/"spm-cnt":"a1.b2.0.0","spm-url":"x.y.z.w"/);
  expect(first!.body).not.toContain("s3cret");
  // Hiding and showing the page makes a second page view without a load, marked by `isbk` as a
  // return.
  await setHidden(page);
  await setHidden(page, false);
  expect((await waitForRecords(filter, 2))[1]!.body).toContain('"isbk":1');
  await waitForRecords({ path: /monitor\.pageRenderFinished/ });
  // The container counts the views, so the page's own logger must not send one beside it.
  expect(marketplace.records.find({ path: "/m.gif" })).toEqual([]);
});

test("a page without a position sends none", async () => {
  const { page } = await openOlderPage({
    modules: [list("1", "a")],
    document: { pageInfo: { spma: "", spmb: "" } },
  });
  await page.locator(".row").waitFor();
  // The list has to be empty; a pair of empty strings would be a position too.
  expect(await page.evaluate("tallyx.spm_ab")).toEqual([]);
});
