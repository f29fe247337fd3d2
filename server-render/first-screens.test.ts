/*
 * Runs the server's first-screen rendering against the pages and built modules of the development
 * marketplace. Some tests call `FirstScreens.render` for the bare markup and see its errors;
 * others go through `addTo`, which answers with a whole document and falls back to the unchanged
 * one. A few drive `MarkupCache` alone, to control how long a render takes and how long it is
 * wanted. The built files are shared and are there only once the setup has run, so helpers read
 * them when called, while the tables of cases are built earlier and can't use them.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { Marketplace } from "../devserver/marketplace.ts";
import { dataPageScreen, findDataPage } from "../devserver/services/page-data/data-pages.ts";
import { screenDocument } from "../devserver/services/page-data/documents.ts";
import { withRegionalOffers } from "../devserver/services/page-data/regional-offers.ts";
import type { PageDocument } from "../src/pagedata/api.ts";
import { type BuiltFiles, FirstScreens, renderedPages } from "./api.ts";
import type { Request } from "./first-screens.ts";
import { MarkupCache } from "./markup-cache.ts";
import type { RenderedPage } from "./pages.ts";

const marketplace = new Marketplace();
let files: BuiltFiles;
beforeAll(async () => {
  await marketplace.start();
  const { modules } = await marketplace.content.manifest();
  // The reader is wrapped instead of being handed over as a method, so that `content` stays its
  // receiver.
  files = { modules, read: (paths) => marketplace.content.files(paths) };
});
afterAll(() => marketplace.stop());

/**
 * Long enough that the limit doesn't decide the outcome; tests that are about the limit pass a
 * small one of their own.
 */
const patienceMs = 60_000;
const campaign = renderedPages.get("channel-marketplace")!;
const mall = renderedPages.get("channel-cross-border")!;
const importChannel = renderedPages.get("import-channel")!;
const campaignScreen = async () => (await screenDocument({ device: "phone", excludes: [] }))!;
const importUrl = "https://pages.lumeria.com/wow/jinkou/act/index";

/** The campaign's first screen, with a notice that throws, a module that doesn't exist, and a slot left to the page. */
async function render(page: RenderedPage, query = "") {
  const screen = await campaignScreen();
  // Positions matter here: the second module is taken for the notice and the fourth for the
  // categories, so a reordered campaign screen would break other modules than the expectations
  // below name.
  const [, notice, , categories] = screen.modules ?? [];
  // With null in place of a list, the notice fails while it is rendered, not while it is loaded.
  Object.assign(screen.data ?? {}, { [String(notice?.uuid)]: { items: null } });
  screen.modules?.push({ uuid: "x", fullName: "@orvq/pmod-unknown" });
  screen.failApp = [`${categories?.uuid}.items`];
  // Taken after the changes above, so the comparison behind the render shows only what rendering
  // did. The caller may hand the same data to others, so it must come back untouched.
  const before = structuredClone(screen);
  const request = { page: "", url: `https://a.test/${query}`, device: "phone", screen: async () => screen };
  const rendered = await new FirstScreens(patienceMs).render(files, page, request);
  expect(screen).toEqual(before);
  return rendered?.markup;
}

test.each<RenderedPage>([
  campaign,
  { ...campaign, kind: "older-pipeline" } as RenderedPage,
  mall,
  { ...mall, kind: "older-cross-border" } as RenderedPage,
])("$kind: a module that fails on the server costs only itself", async (page) => {
  const logged = vi.spyOn(console, "error").mockImplementation(() => {});
  const markup = await render(page);
  // The dot doesn't match a line break, and the parts must follow in this order: what stands
  // around the failed modules keeps its place.
  expect(markup).toMatch(/^<div id="recyclerview".*暖冬食集.*满99元可用.*今日必抢.*赣南脐橙/);
  expect(markup).not.toMatch(/公告|pmod-category-links/);
  // Other logged errors are expected, since the notice does throw; only calls whose first argument
  // is this tag count against the page.
  expect(
    logged.mock.calls.filter(([first]) => first === "[vndq]"),
    "no ability fails",
  ).toEqual([]);
  logged.mockRestore();
});

const oddModule = "@orvq/pmod-odd";

/** The built files, and one more, for `oddModule`. */
const filesWith = (code: string): BuiltFiles => ({
  modules: [
    ...files.modules,
    { ...files.modules[0]!, id: `${oddModule}/index`, file: "odd.js", dependencies: [] },
  ],
  // Codes are matched to paths by position, so the answer must keep the order and length of the
  // request. Whatever the real reader says of the additional path is replaced.
  read: async (paths) => {
    const codes = await files.read(paths);
    return codes.map((known, index) => (paths[index] === "odd.js" ? code : known));
  },
});

const endless = "while (true);";
/**
 * Each `await 1` goes on in a microtask, so the loop never gives timers a turn: a timeout on the
 * same event loop would not fire.
 */
const endlessPromises = "(async () => { while (true) await 1; })();";

test.each([
  ["is loaded", endless],
  ["is loaded, in promises", endlessPromises],
  ["is cut into rows", `Floor.getModuleRows = () => { ${endless} };`],
  ["is drawn", `Floor.getModuleRows = (data) => [data]; Floor.draw = () => { ${endless} };`],
])("a module that doesn't end while it %s is stopped", async (_, code) => {
  // The case's code comes last, inside the factory: the first two cases hang as the factory runs,
  // the others only put a function on `Floor` that hangs when it is called. The last one returns
  // one row, so that there is something to draw.
  const withEndless = filesWith(`define(function (require, exports) {
    function Floor() { return Floor.draw(); }
    exports.default = Floor;
    ${code}
  })`);
  const screen = { modules: [{ uuid: "x", fullName: oddModule }], data: { x: {} } };
  for (const page of [campaign, importChannel]) {
    const request = { page: "", url: "https://a.test/", device: "phone", screen: async () => screen };
    // `render` passes its limit on and lets the error through, whereas `addTo` would hide it
    // behind the unchanged document.
    await expect(new FirstScreens(1000).render(withEndless, page, request)).rejects.toThrow("timed out");
  }
});

test("code that goes on behind its definition is rendered all the same", async () => {
  const { modules, read } = files;
  const longer = {
    modules,
    // The added statement makes 1 the completion value of the script, so a loader that relied on
    // the value of the last expression would lose the definition.
    read: async (paths: string[]) => (await read(paths)).map((code) => `${code};1;`),
  };
  const request = { page: "", url: "https://a.test/", device: "phone", screen: campaignScreen };
  for (const page of [campaign, importChannel]) {
    const rendered = await new FirstScreens(patienceMs).render(longer, page, request);
    expect(rendered?.markup).toContain("赣南脐橙");
  }
});

// The cases differ in when and how they fail: before `define` is reached, with a thrown value that
// has no `message` to read, after an `await` when the factory has already returned, and with a
// rejection that nobody handles. A `try` around the factory would miss the last two.
test.each([
  ["needs a browser before it is defined", "window.isHere = true; define(function () {})"],
  ["throws nothing", "define(function () { throw null; })"],
  ["fails in a promise", "define(function () { (async () => { await 1; window.isHere = true; })(); })"],
  ["rejects at once", "define(function () { Promise.reject(new Error('no browser')); })"],
])("a module that %s costs only itself, and never the server", async (_, code) => {
  const failures: unknown[] = [];
  const collect = (reason: unknown) => failures.push(reason);
  process.on("unhandledRejection", collect);
  for (const page of [campaign, importChannel]) {
    const screen = await campaignScreen();
    // Put in front, so that the modules expected below come after the failing one.
    screen.modules?.unshift({ uuid: "x", fullName: oddModule });
    const request = { page: "", url: "https://a.test/", device: "phone", screen: async () => screen };
    const rendered = await new FirstScreens(patienceMs).render(filesWith(code), page, request);
    expect(rendered?.markup).toContain("赣南脐橙");
  }
  // Node reports unhandled rejections once the microtasks have run. One turn of the timers lets
  // late ones arrive before the listener is removed.
  await new Promise((resolve) => setTimeout(resolve));
  process.off("unhandledRejection", collect);
  expect(failures).toEqual([]);
});

test("what is wrong in a screen's data is left out, as in the browser", async () => {
  const screen = await campaignScreen();
  // Picked before null is put in front of the list, so that it is a real module whose data is
  // taken away below.
  const [first] = screen.modules ?? [];
  Object.assign(screen, { modules: [null, ...(screen.modules ?? [])], allUI: "x" });
  Object.assign(screen.data ?? {}, { [String(first?.uuid)]: null });
  for (const data of Object.values(screen.data ?? {})) {
    if (!Array.isArray(data?.items)) continue;
    // Prices are strings, and a name may be cut within an emoji.
    Object.assign(data.items[0], { labels: null, price: 39.9, name: "\ud83c" });
    // Null becomes the second item, behind the damaged first one, so the list has both a broken
    // entry and a gap.
    data.items.splice(1, 0, null);
  }
  for (const page of [campaign, importChannel]) {
    const request = { page: "", url: "https://a.test/", device: "phone", screen: async () => screen };
    const rendered = await new FirstScreens(patienceMs).render(files, page, request);
    expect(rendered?.markup).toMatch(/海鲜.*赣南脐橙/);
  }
});

test("styles from data mean the same as in the browser", async () => {
  const screen = await campaignScreen();
  // A length of 75 has to come out as 10vw, which makes 750 the full width. Left as a bare number,
  // CSS would take it for a multiple of the font size.
  screen.pageInfo = { ...screen.pageInfo, theme: { floorTitleTextStyle: { lineHeight: 75 } } };
  const request = { page: "", url: "https://a.test/", device: "phone", screen: async () => screen };
  const rendered = await new FirstScreens(patienceMs).render(files, campaign, request);
  expect(rendered?.markup).toContain("line-height:10vw");
});

test("a developer can ask the marketplace's pages for a module's error", async () => {
  // A string given to `toThrow` needs to be only a part of the message; `render` has set the
  // notice's items to null.
  await expect(render(campaign, "?ssrThrowError=true")).rejects.toThrow("null");
});

test("a component page is rendered too, without what fails", async () => {
  const screen = (await dataPageScreen(marketplace, findDataPage(marketplace, importUrl)!, {
    device: "phone",
    excludes: [],
  }))!;
  screen.modules?.splice(1, 0, { uuid: "x", fullName: "@orvq/pmod-unknown" });
  const request = { page: "", url: importUrl, device: "phone", screen: async () => screen };
  const rendered = await new FirstScreens(patienceMs).render(files, importChannel, request);
  expect(rendered?.markup).toMatch(/智利车厘子.*水果.*今日到港/);
  // Browsers don't know this unit, so a length left in it would be dropped.
  expect(rendered?.markup).not.toContain("rpx");
});

test.each([
  ["red", "background-color:red;"],
  ["red;position:fixed", ""],
  ['red"', ""],
  ['"\f;position:fixed;"', ""],
  ["url(a');position:fixed;b:url(c')", ""],
  ["\\75 rl(a');position:fixed;b:\\75 rl(c')", ""],
  ["xurl(a/*)", ""],
  ["\\72 ed", "background-color:\\72 ed;"],
  ["url(data:image/png;base64,AA==)", "background-color:url(data:image/png;base64,AA==);"],
  ["url( 'a;b' )", "background-color:url( 'a;b' );"],
])("the colour %s from a URL brings no other style with it", async (color, style) => {
  const url = `${importUrl}?hckj_phone_ear_height=44&hckj_phone_ear_color=${encodeURIComponent(color)}`;
  const request = { page: "", url, device: "phone", screen: campaignScreen };
  const rendered = await new FirstScreens(patienceMs).render(files, importChannel, request);
  // The closing quote and bracket are part of the expectation, so nothing can follow the colour in
  // the attribute.
  expect(rendered?.markup).toContain(`<div style="height:44px;${style}">`);
});

/**
 * Holds exactly the empty element that `fillDocument` looks for, and a closing body tag. Tests
 * compare with it to tell that a page was sent as it was.
 */
const shell = '<body><main id="root"></main><script>start()</script></body>';

const addTo = (
  renderer: FirstScreens,
  screen: Request["screen"] = campaignScreen,
  query = "",
  rest: Partial<Request> = {},
  builtFiles = files,
) =>
  renderer.addTo(shell, builtFiles, {
    page: "channel-marketplace",
    url: `https://pages.vendaro.com/act/winter${query}`,
    device: "phone",
    screen,
    ...rest,
  });

/** The built files, and how often a render has asked for them. */
function watchedFiles() {
  // A visit that is served from the cache doesn't read the files, so the number of calls tells
  // renders from shared results.
  const read = vi.fn(files.read);
  return { watched: { ...files, read }, renders: () => read.mock.calls.length };
}

test("visitors share the markup, but neither page-view id nor query", async () => {
  const renderer = new FirstScreens(patienceMs);
  // Both visits start before either is done, so the second has to join a render under way. They
  // differ in the page-view id and in a query parameter that must not reach the markup.
  const visits = ["first", "second"].map((pvuuid) =>
    addTo(renderer, async () => ({ ...(await campaignScreen()), pvuuid }), `?from=${pvuuid}`),
  );
  const [first = "", second = ""] = await Promise.all(visits);
  const rootOf = (document: string) => document.split("</main>")[0];
  expect(rootOf(first)).toContain("暖冬食集");
  expect(rootOf(first)).toBe(rootOf(second));
  expect(rootOf(second)).not.toMatch(/first|second/);
  // The inlined data comes from the visitor's own screen, not from the shared copy that the markup
  // is made from.
  expect(second).toContain('"pvuuid":"second"');
});

test("data and markup are made for the visitor's region and delivery area; who gets the same data shares them", async () => {
  const renderer = new FirstScreens(patienceMs);
  const { watched, renders } = watchedFiles();
  const asked: string[] = [];
  async function visit(cookies?: string) {
    const screen = async (device: string, cookie: string) => {
      asked.push(cookie);
      return withRegionalOffers((await screenDocument({ device, excludes: [] }))!, cookie);
    };
    return (await addTo(renderer, screen, "", { cookies }, watched)).includes("寄往香港");
  }
  expect([
    await visit("hng=HK%7Czh-TW; cna=x; sm4=810000"),
    await visit("sm4=330100; ahng=HK"),
    await visit(),
  ]).toEqual([true, false, false]);
  // The value of `hng` is decoded, `cna` is left out, and `ahng` isn't mistaken for `hng`. The
  // order is that of the page's own cookie string, not of the header.
  expect(asked).toEqual(["sm4=810000;hng=HK|zh-TW", "sm4=330100", ""]);
  // The last two visitors send different cookies but get equal data. The cache goes by the data,
  // so three visits cost two renders.
  expect(renders()).toBe(2);
});

test("a query that a page ignores doesn't cost a render", async () => {
  const renderer = new FirstScreens(patienceMs);
  const { watched, renders } = watchedFiles();
  for (const height of [44, 45])
    await addTo(renderer, campaignScreen, `?hckj_phone_ear_height=${height}`, {}, watched);
  expect(renders()).toBe(1);
});

test("a crowded server renders as many pages as it can in time, and sends the others at once, as they are", async () => {
  const renderer = new FirstScreens(patienceMs);
  const { watched, renders } = watchedFiles();
  const sent: string[] = [];
  // A title of its own gives each visit other data, so no two of them can share a render.
  const titles = Array.from({ length: 40 }, (_, at) => `${at}`);
  const visit = async (title: string) => {
    const document = await addTo(renderer, withPageInfo({ title }), "", {}, watched);
    sent.push(document === shell ? "as it is" : "with its screen");
  };
  await Promise.all(titles.map(visit));
  expect(renders()).toBeLessThan(titles.length / 2);
  const plain = titles.length - renders();
  // Visits are noted as they finish. With 10 renders, say, the first 30 entries must be the plain
  // pages: they are turned away at once and don't wait for the limit.
  expect(sent).toEqual(titles.map((_, at) => (at < plain ? "as it is" : "with its screen")));
  await visit("39");
  expect(sent.pop(), "once there is room").toBe("with its screen");
});

test("no page is rendered for a visitor who has been sent one without", async () => {
  const { watched, renders } = watchedFiles();
  let deliver = (_: PageDocument) => {};
  const screen = new Promise<PageDocument>((resolve) => {
    deliver = resolve;
  });
  // With a limit of 1 ms the plain document goes out first, but the work behind it isn't
  // cancelled: it still waits for the data.
  expect(await addTo(new FirstScreens(1), () => screen, "", {}, watched)).toBe(shell);
  deliver(await campaignScreen());
  // Gives the abandoned work time to reach the cache, which must see that the time it was wanted
  // until has passed.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(renders()).toBe(0);
});

test("a render whose code never comes holds up the others only for a while", async () => {
  // `setImmediate` stays real, since the loop below needs it to let the cache get as far as
  // setting its timer.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const cache = new MarkupCache();
  const outcomes: unknown[] = [];
  const visit = (variant: string, render: () => Promise<string>) =>
    cache
      .get({ screen: {}, variant }, Number.POSITIVE_INFINITY, render)
      .catch(() => "failed")
      .then((outcome) => outcomes.push(outcome));
  const visits = [visit("a", () => new Promise(() => {})), visit("b", async () => "markup")];
  // Advancing the clock before the cache has set a timer would pass over it, and the test would
  // hang.
  while (!vi.getTimerCount()) await new Promise((resolve) => setImmediate(resolve));
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  await Promise.all(visits);
  expect(outcomes).toEqual(["failed", "markup"]);
});

test("renders that fail leave their places in the queue", async () => {
  const cache = new MarkupCache();
  const visit = (variant: number, render: () => Promise<string>) =>
    cache.get({ screen: {}, variant }, Number.POSITIVE_INFINITY, render).catch(() => "failed");
  const outcomes = new Set<unknown>();
  // Each variant is a key of its own, so no failure is answered from an earlier one. Were places
  // not given back, the visit after the loop would find the queue full.
  for (let variant = 0; variant < 10; variant++)
    outcomes.add(await visit(variant, () => Promise.reject(new Error("no data"))));
  expect([...outcomes, await visit(10, async () => "markup")]).toEqual(["failed", "markup"]);
});

test("a render waits for the most patient of those who share it, whoever asks last", async () => {
  const cache = new MarkupCache();
  const visit = (wantedUntil: number) => cache.get({ screen: {} }, wantedUntil, async () => "markup");
  const patient = visit(Number.POSITIVE_INFINITY);
  // Their data came late.
  visit(0);
  expect(await patient).toBe("markup");
});

test("of many variants, only the latest are kept", async () => {
  const cache = new MarkupCache();
  const render = vi.fn(async () => "markup");
  const visit = (variant: number) => cache.get({ screen: {}, variant }, Number.POSITIVE_INFINITY, render);
  for (let variant = 0; variant < 1000; variant++) await visit(variant);
  // The newest variant is still there and costs nothing; the oldest, asked for below, has made
  // room and is rendered again.
  await visit(999);
  expect(render).toHaveBeenCalledTimes(1000);
  await visit(0);
  expect(render).toHaveBeenCalledTimes(1001);
});

/**
 * Returns a function in the form of a request's `screen`. The given fields win over those of the
 * campaign, and the rest of its page info stays.
 */
const withPageInfo = (pageInfo: object) => async () => {
  const screen = await campaignScreen();
  return { ...screen, pageInfo: { ...screen.pageInfo, ...pageInfo } };
};

// The rows end at different points: the two queries before any data is asked for, missing data,
// missing modules and the page info before a render, and the failing data in the handler that logs
// it.
test.each<[string, Request["screen"], string?, string?]>([
  ["without data", async () => undefined],
  ["without modules", async () => ({ ...(await campaignScreen()), modules: [] })],
  ["with data that fails", () => Promise.reject(new Error("down"))],
  ["that has ended", withPageInfo({ pageStatus: "over" })],
  ["for the app, on a PC", withPageInfo({ $pageConfig: { enablePcQrCode: "true" } }), "", "pc"],
  ["with the query that turns it off", campaignScreen, "?zvh_ssr=off"],
  ["that the app pre-loads", campaignScreen, "?_bzq_preload=true"],
])("a page %s is sent as it is", async (_, screen, query, device) => {
  const logged = vi.spyOn(console, "error").mockImplementation(() => {});
  expect(await addTo(new FirstScreens(patienceMs), screen, query, { device })).toBe(shell);
  logged.mockRestore();
});

test("an error that many visitors share is logged once", async () => {
  const logged = vi.spyOn(console, "error").mockImplementation(() => {});
  const renderer = new FirstScreens(patienceMs);
  // Without items the notice throws, and the query turns that into an error of the whole render,
  // which both visitors then share.
  const screen = async () => ({ modules: [{ uuid: "x", fullName: "@orvq/pmod-notice" }], data: { x: {} } });
  const visits = [1, 2].map(() => addTo(renderer, screen, "?ssrThrowError=true"));
  expect(await Promise.all(visits)).toEqual([shell, shell]);
  // Errors are remembered by identity, so the one object that both visits receive is logged once,
  // while each still gets its document.
  expect(logged.mock.calls.filter(([text]) => /could not be rendered/.test(text))).toHaveLength(1);
  logged.mockRestore();
});

test("a URL that is none, and a document without a place for the screen, are sent as they are", async () => {
  const logged = vi.spyOn(console, "error").mockImplementation(() => {});
  const renderer = new FirstScreens(patienceMs);
  const request = { page: "channel-marketplace", device: "phone", screen: campaignScreen };
  // A relative address makes `new URL` throw inside the async work, so it ends up as a logged
  // rejection and not as an exception for the caller.
  expect(await renderer.addTo(shell, files, { ...request, url: "/act/winter" })).toBe(shell);
  // Here the render succeeds, and only filling the document fails.
  expect(await renderer.addTo("<p></p>", files, { ...request, url: "https://a.test/" })).toBe("<p></p>");
  expect(logged).toHaveBeenCalledTimes(2);
  logged.mockRestore();
});

test("a page whose data takes too long is sent as it is", async () => {
  expect(await addTo(new FirstScreens(1), () => new Promise(() => {}))).toBe(shell);
});
