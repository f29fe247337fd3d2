// What both builds of the page core do, each under its own renderer.
import { describe, expect, test } from "vitest";
import { script } from "../../../../devserver/server/api.ts";
import { eventually, inTime, openMarketplace, requested } from "../../../support/index.ts";
import {
  beforeTimeouts,
  eventsOf,
  lastScreenOf,
  olderPages,
  rowsOf,
  type TestModule,
  testUrl,
  titled,
} from "./support.ts";

const site = openMarketplace();
const { marketplace, waitForRecords } = site;

// A module of one row, which throws when it has no text.
const builds = [
  {
    kind: "markup",
    loggerRelease: "8.14.0",
    code: `defineModule("text", () => class extends rozadere.require("@orvq/pmod-base/pmod").default {
      render({ text }) { this.box.innerHTML = "<p class='row'>" + text.trim() + "</p>"; }
    });`,
  },
  {
    kind: "component",
    loggerRelease: "8.6.10",
    code: `defineModule("text", () => Object.assign(
      ({ data }) => rozadere.require("@orvq/vyxa-components/index").h("p", { className: "row" }, data.text.trim()),
      { getModuleRowHeight: () => 800 },
    ));`,
  },
] as const;

/**
 * The text is the module's id as well, so two rows of one page need different texts.
 */
const row = (text: string): TestModule => [text, "text", { text }];

// Registers the whole set twice, once for each build. The tests read `kind` where the two differ,
// as in what scrolls, and otherwise hold for both.
describe.each(builds)("$kind page", ({ kind, code, loggerRelease }) => {
  const { openOlderPage, servePage } = olderPages(site, { kind, code });

  // `finishLoading` is not called here, so the load event stays out, as the ready state at the end
  // confirms. The page has to go on by itself, after a long wait or as soon as the visitor
  // scrolls.
  test.each(["waits", "scrolls"])("goes on without the load event when the visitor %s", async (action) => {
    const { page } = await openOlderPage(
      { modulesPerScreen: 1, modules: [row("a"), row("b")] },
      { clock: "paused" },
    );
    await beforeTimeouts(page, () => rowsOf(page)).toEqual(["a"]);
    await page.clock.runFor(100);
    // Such an event doesn't bubble, yet a capturing listener on the document gets it. The one on a
    // row must not be taken for the visitor scrolling the page, so the second screen has to stay
    // away for the two seconds that follow.
    const scroll = (selector: string) =>
      page.evaluate((each) => document.querySelector(each)!.dispatchEvent(new Event("scroll")), selector);
    // As a row of tabs does.
    await scroll(".row");
    await page.clock.runFor(2000);
    expect(await eventsOf(page)).not.toContain("onFirstScreenReady");
    if (action === "waits") await page.clock.fastForward(10_000);
    // Component pages scroll inside their list.
    else if (kind === "component") await scroll("#recyclerview");
    else await page.evaluate(() => document.dispatchEvent(new Event("scroll")));
    await page.clock.runFor(1200);
    await beforeTimeouts(page, () => rowsOf(page)).toEqual(["a", "b"]);
    expect(await page.evaluate(() => document.readyState)).toBe("interactive");
  });

  test("a visitor of the stored first screen stays in place as the fresh one comes; both are one page view", async () => {
    const setup = { flags: { __useFsDataCache: true }, styles: ".row { height: 600px }" };
    const { page, finishLoading } = await openOlderPage({
      ...setup,
      modules: [row("a"), row("b"), row("c")],
    });
    finishLoading();
    await lastScreenOf(page);
    await waitForRecords({ path: "/m.gif" });

    // "new" replaces "a" at the same height of 600 px, so "b" needn't move unless the page is
    // emptied or rebuilt under the visitor.
    servePage({ ...setup, modules: [row("new"), row("b"), row("c")] });
    const release = marketplace.faults.hold("pagerecommendservice");
    await page.reload();
    await eventually(() => rowsOf(page)).toContain("b");
    const top = () => page.getByText("b", { exact: true }).evaluate((it) => it.getBoundingClientRect().top);
    await page.getByText("b", { exact: true }).evaluate((it) => it.scrollIntoView());
    const before = await top();
    // Unscrolled, "b" would lie at 600 px or lower; this makes sure that there is a position to
    // lose.
    expect(before).toBeLessThan(300);
    release();
    await lastScreenOf(page);
    expect(await rowsOf(page)).toEqual(["new", "b", "c"]);
    expect(await top()).toBeCloseTo(before, 0);
    // One record for each of the two loads: the change from stored to fresh screen must not add a
    // third.
    expect(await waitForRecords({ path: "/m.gif" }, 2)).toHaveLength(2);
  });

  test("a later screen that fails is asked for again: by a tap at the page's end, and when the line is back", async () => {
    const modules = ["a", "b", "c", "d"].map(row);
    const { page, finishLoading } = await openOlderPage({ modulesPerScreen: 1, modules });
    await eventually(() => rowsOf(page)).toEqual(["a"]);
    // Data has two sources, and both have to fail before the page gives up and offers the retry.
    marketplace.faults.set("pagerecommendservice", { response: { status: 500 } });
    marketplace.faults.set("jumbrel.orvqcdn.com", { response: { status: 500 } });
    finishLoading();
    const retry = page.getByRole("button", { name: "加载失败，点击重试" });
    await retry.waitFor();

    marketplace.faults.clear();
    // The answer is held so that the text of the loading state can be seen. Going offline before
    // the release makes this second try fail too, and the button comes back.
    const release = marketplace.faults.hold("pagerecommendservice");
    await retry.click();
    await page.getByText("加载中…").waitFor();
    await page.context().setOffline(true);
    release();
    await retry.waitFor();
    // The first requests after a tunnel often fail.
    marketplace.faults.set("pagerecommendservice", { response: { status: 500 } });
    marketplace.faults.set("jumbrel.orvqcdn.com", { response: { status: 500 } });
    // Waits for the second source, which is the last to be asked, and is set up before the line
    // returns so that the answer isn't missed.
    const failed = page.waitForResponse(/jumbrel/);
    await page.context().setOffline(false);
    await failed;
    await retry.waitFor();
    // Nothing is clicked from here on: with the faults gone, the page has to ask again by itself
    // and then go on to its last screen.
    marketplace.faults.clear();
    await lastScreenOf(page);
    await eventually(() => rowsOf(page)).toEqual(["a", "b", "c", "d"]);
    // The notices about loading and failure have the role "status", and none may be left at the
    // end.
    expect(await page.getByRole("status").count()).toBe(0);
    // The tries that failed don't count: the last screen is the fourth.
    expect(decodeURIComponent(requested(page, "sequence").at(-1)!)).toContain('"sequence":4,');
  });

  test("a first screen that fails after a tunnel is asked for again, without opening the page anew", async () => {
    // The answer is held and fails on release. The online event thus arrives while the request is
    // still under way, and the page has to remember it when the failure comes.
    const release = marketplace.faults.hold("pagerecommendservice", { response: { status: 500 } });
    marketplace.faults.set("jumbrel.orvqcdn.com", { response: { status: 500 } });
    const { page } = await openOlderPage({ modules: [row("a")] });
    await eventually(() => page.requestedUrls.join().toLowerCase()).toContain("pagerecommendservice");
    // The mark lives on the window, so a reload would wipe it out.
    await page.evaluate("window.isSamePage = true; window.dispatchEvent(new Event('online'))");
    release();
    await page.getByRole("alert").waitFor();
    marketplace.faults.clear();
    await eventually(() => rowsOf(page)).toEqual(["a"]);
    expect(await page.evaluate("window.isSamePage")).toBe(true);
  });

  /** Has the CDN serve these modules, where the others are on the page from the start. */
  function publish(...names: string[]) {
    // The page asks for its modules across origins, which takes this header.
    const headers = { "access-control-allow-origin": "*" };
    marketplace.addRoute({
      host: "g.orvqcdn.com",
      path: "/test/*",
      handle({ url }) {
        // One address may ask for several files at once, so the answer has each module whose name
        // occurs in it. `replace` changes the first match alone, which is the name given to
        // `defineModule`; the rest of the code stays the same.
        const requested = names.filter((name) => url.href.includes(`${name}/index`));
        return script(requested.map((name) => code.replace('"text"', `"${name}"`)).join("\n"), { headers });
      },
    });
  }

  // The first module and the last are both held up. After 3.5 seconds nothing is drawn yet, after
  // 4 the rows that are ready are.
  test("a first screen waits for slow code; what comes later still is drawn if it has a place among the others", async () => {
    publish("top", "last");
    const release = ["top/index", "last/index"].map((file) => marketplace.faults.hold(file));
    const modules: TestModule[] = [["top", "top", { text: "top" }], ...["a", "b", "c", "held"].map(row)];
    const { page, finishLoading } = await openOlderPage(
      { modules: [...modules, ["last", "last", { text: "last" }]], styles: ".row { height: 600px }" },
      { clock: "paused" },
    );
    await beforeTimeouts(page, () => Promise.resolve(page.requestedUrls.join())).toContain("top/index");
    await page.clock.runFor(3500);
    expect(await rowsOf(page)).toEqual([]);
    await page.clock.runFor(500);
    await beforeTimeouts(page, () => rowsOf(page)).toEqual(["a", "b", "c"]);
    for (const each of release) each();
    // "top" is drawn above the rows that are already there. "last" has come as well, but "held"
    // before it isn't drawn yet, so it has no neighbour to stand by and must wait. The further
    // half second shows that it really does.
    await beforeTimeouts(page, () => rowsOf(page)).toEqual(["top", "a", "b", "c"]);
    await page.clock.runFor(500);
    expect(await rowsOf(page)).toEqual(["top", "a", "b", "c"]);
    finishLoading();
    await inTime(page, () => rowsOf(page)).toEqual(["top", "a", "b", "c", "held", "last"]);
  });

  test("a file that hangs holds up only its own module, which takes its place when it comes after all", async () => {
    const module = (name: string): TestModule => [name, name, { text: name }, titled(`Title of ${name}`)];
    publish("late", "ready");
    // They come in one combo, which the module that isn't late is requested without.
    const release = marketplace.faults.hold("late/index");
    const { page, finishLoading } = await openOlderPage(
      { modules: [module("late"), module("ready"), row("last")] },
      { clock: "running" },
    );
    finishLoading();
    // "last" has its code from the start, and "ready" gets its file in a request of its own.
    await inTime(page, () => rowsOf(page)).toEqual(["ready", "last"]);
    release();
    await inTime(page, () => rowsOf(page)).toEqual(["late", "ready", "last"]);
    const titles = page.locator(".p-floor-title, [id^=pcom-floor-title]");
    // The late module brings its title with it, and both go above what was drawn before them.
    expect(await titles.allTextContents()).toEqual(["Title of late", "Title of ready"]);
  });

  test("a first screen whose code has all failed is drawn together once it can be had", async () => {
    publish("a", "b");
    // With both files failing there is nothing to draw, which is why an alert is due here and not
    // a page with gaps.
    marketplace.faults.set("g.orvqcdn.com/test/", { response: { status: 500 } });
    const modules = ["a", "b"].map((name): TestModule => [name, name, { text: name }]);
    const { page } = await openOlderPage({ modules }, { clock: "paused" });
    await beforeTimeouts(page, () => page.getByRole("alert").count()).toBe(1);
    marketplace.faults.clear();
    const release = marketplace.faults.hold("a/index");
    await page.evaluate("dispatchEvent(new Event('online'))");
    // Waits until "b" is defined; before that, an empty page would prove nothing. Having "b" alone
    // must not draw it, since "a" is on its way again.
    await beforeTimeouts(page, () => page.evaluate("!!rozadere.require('test/b/index')")).toBe(true);
    expect(await rowsOf(page)).toEqual([]);
    release();
    await beforeTimeouts(page, () => rowsOf(page)).toEqual(["a", "b"]);
  });

  // Rows are 1500 px high, so a single one takes a lot of the first screen's room. The late floor
  // of the stored screen must not use up what its fresh counterpart needs.
  test("a floor of the stored first screen that comes late leaves the fresh one its room", async () => {
    publish("late");
    const setup = (title: string) => ({
      flags: { __useFsDataCache: true },
      document: { pageInfo: { title } },
      modules: [["late", "late", { text: `${title} late` }], row("a")] as TestModule[],
      styles: ".row { height: 1500px }",
    });
    const { page } = await openOlderPage(setup("old"), { clock: "paused" });
    await beforeTimeouts(page, () => rowsOf(page)).toContain("old late");

    servePage({ ...setup("new"), footer: "<img hidden src='//img.orvqcdn.com/goods/orange.svg?slow'>" });
    // On the second visit the code of "late" is held while stored and fresh data come, so the
    // stored floor is still waiting for its code when its screen is replaced.
    const release = marketplace.faults.hold("late/index");
    await page.reload({ waitUntil: "commit" });
    await inTime(page, () => rowsOf(page), 50).toEqual(["a"]);
    // "a" stands in both versions, so the rows can't tell which one is shown; the title can.
    await inTime(page, () => page.evaluate("$mosaiko.title"), 50).toBe("new");
    release();
    // The stored text "old late" is out of date by now: the code that arrives has to be used for
    // the fresh data.
    await beforeTimeouts(page, () => rowsOf(page)).toContain("new late");
  });

  test("screens keep their order, and the visitor their place, when the code of an earlier one comes last", async () => {
    publish("slow");
    // With one module per screen, the second screen waits for its code while the third and fourth
    // are drawn.
    const release = marketplace.faults.hold("slow/index");
    const { page, finishLoading } = await openOlderPage({
      modulesPerScreen: 1,
      modules: [row("a"), ["b", "slow", { text: "b" }], row("c"), row("d")],
      // Not every browser does it by itself: https://developer.mozilla.org/docs/Web/CSS/overflow-anchor
      styles: ".row { height: 600px } * { overflow-anchor: none }",
    });
    finishLoading();
    await lastScreenOf(page);
    await eventually(() => rowsOf(page)).toEqual(["a", "c", "d"]);
    const seen = page.getByText("c", { exact: true });
    // The visitor looks at "c" when "b" comes in above it. Its 600 px would push "c" down by as
    // much, so the page has to scroll along to keep it where it was.
    await seen.evaluate((it) => it.scrollIntoView());
    const top = () => seen.evaluate((it) => it.getBoundingClientRect().top);
    const before = await top();
    release();
    await eventually(() => rowsOf(page)).toEqual(["a", "b", "c", "d"]);
    expect(await top()).toBeCloseTo(before, 0);
  });

  test("a floor of the stored first screen whose code comes after the fresh data has failed stands there once", async () => {
    const headers = { "access-control-allow-origin": "*" };
    const handle = () => script(code.replace('"text"', '"late"'), { headers });
    // The module has a file of its own here, so that its code can be held while the rest of the
    // page runs.
    marketplace.addRoute({ host: "g.orvqcdn.com", path: "/test/*", handle });
    const modules: TestModule[] = [row("a"), ["b", "late", { text: "b" }]];
    const { page } = await openOlderPage(
      { flags: { __useFsDataCache: true }, modules },
      { clock: "running" },
    );
    await eventually(() => rowsOf(page)).toEqual(["a", "b"]);

    const release = marketplace.faults.hold("late/index");
    // Both sources of data fail, so the stored screen is all there is: "a" is drawn from it, and
    // "b" waits for its code.
    for (const part of ["pagerecommendservice", "jumbrel.orvqcdn.com"])
      marketplace.faults.set(part, { response: { status: 500 } });
    // Resolves as soon as the document starts to arrive; the held file must not keep the test from
    // looking at the page.
    await page.reload({ waitUntil: "commit" });
    const retry = page.getByRole("button", { name: "加载失败，点击重试" });
    await inTime(page, () => retry.isVisible()).toBe(true);
    expect(await rowsOf(page)).toEqual(["a"]);
    release();
    await eventually(() => rowsOf(page)).toEqual(["a", "b"]);
    marketplace.faults.clear();
    // Fresh data now brings the same two floors. They have to replace the stored ones, "b"
    // included, although it was drawn after the failure; added to them, "b" would stand there
    // twice.
    await retry.click();
    await inTime(page, () => eventsOf(page)).toContain("onFellowScreenEnd");
    expect(await rowsOf(page)).toEqual(["a", "b"]);
  });

  test.each([
    ["data", "pagerecommendservice", 1],
    // The loader asks a second time before it reports a loss.
    ["code", "late/index", 2],
  ])("%s that is cancelled because the page is being left is no failure", async (_, request, tries) => {
    // For the data case a module that is on the page from the start will do; for the code case it
    // must come from the CDN, or there would be no request to cancel.
    servePage({ modules: [request.startsWith("late") ? ["1", "late", { text: "a" }] : row("a")] });
    const lateCode = code.replace('"text"', '"late"');
    const headers = { "access-control-allow-origin": "*" };
    const handle = () => script(lateCode, { headers });
    marketplace.addRoute({ host: "g.orvqcdn.com", path: "/test/*", handle });
    const page = await site.newPage({ device: "iphone", clock: "running" });
    let cancelled = 0;
    let isLeaving = true;
    // What browsers do to a page that is left.
    await page.route(
      ({ href }) => isLeaving && href.toLowerCase().includes(request),
      async (route) => {
        // The page must learn that it is being left before its request fails, or it would have to
        // take the abort for a real loss.
        await page.evaluate(() => void dispatchEvent(new Event("pagehide")));
        await route.abort();
        cancelled++;
      },
    );
    await page.goto(testUrl, { waitUntil: "commit" });
    await eventually(() => cancelled).toBeGreaterThanOrEqual(tries);
    await page.clock.runFor(2000);
    // Two seconds later there must be no alert, no request to the second source and no report of
    // an error: leaving is not to be logged as a failure.
    expect(await page.getByRole("alert").count()).toBe(0);
    expect(page.requestedUrls.filter((url) => url.includes("jumbrel.orvqcdn.com"))).toEqual([]);
    expect(JSON.stringify(marketplace.records.all)).not.toMatch(/plug\.ploader|data-service-page/);

    // The page stays after all, as when leaving is called off. It then has to ask again for what
    // was cancelled and draw its row.
    isLeaving = false;
    await page.clock.runFor(15_000);
    await eventually(() => rowsOf(page)).toEqual(["a"]);
  });

  test("shows a notice when all its modules throw", async () => {
    // The module gets no data, so reading its text throws.
    const { page } = await openOlderPage({ modules: [["1", "text"]] }, { clock: "running" });
    // Its box stays empty and may count as invisible, hence "attached" and not the default.
    await page.locator(".mui-mosaiko-module").waitFor({ state: "attached" });
    await page.clock.fastForward(17_000);
    await page.getByRole("alert").waitFor();
  });

  test("gets its logger beside its data, once, and the smart banner after its first screen", async () => {
    // Each source fails once, so the first round of data is lost and the next one succeeds.
    for (const part of ["pagerecommendservice", "jumbrel.orvqcdn.com"])
      marketplace.faults.set(part, { response: { status: 500 }, times: 1 });
    const { page, finishLoading } = await openOlderPage({
      flags: { __lazyloadScript: true },
      modules: [row("a")],
      document: { pageInfo: { customConfig: {} } },
    });
    await eventually(() => page.requestedUrls.join()).toContain("jumbrel.orvqcdn.com");
    await page.getByRole("alert").waitFor();
    // A page in use isn't opened anew.
    await page.evaluate(() => document.body.click());
    await page.evaluate(() => dispatchEvent(new Event("online")));
    await waitForRecords({ path: "/m.gif" });
    // The data was asked for twice but the logger once, together with its companion in a single
    // combo. The banner's script is not in the list yet, because the load event is still to come.
    expect(page.requestedUrls.filter((url) => /tallyx|statora_wap\.js|smartbanner/.test(url))).toEqual([
      expect.stringMatching(`\\?\\?secdev/.*,orvqlog/s/${loggerRelease}/statora_wap.js$`),
    ]);

    finishLoading();
    await lastScreenOf(page);
    await page.getByText("打开 App").waitFor();
    const [timing] = await waitForRecords({ path: "/hippalon.perf.fs" });
    expect(timing!.entries[0]!.gokey).toMatch(/&zt=\d/);
    expect(page.errors).toEqual([]);
  });

  test("a logger that throws costs nothing of the page", async () => {
    const { page, finishLoading } = await openOlderPage({
      modulesPerScreen: 1,
      modules: [row("a"), row("b")],
      code: `addEventListener("load", () => { tallyx.record = () => { throw new Error("broken logger"); }; });`,
    });
    // The broken method is in place from the load event on, so later screens and their reports run
    // into it; "b" shows that they are drawn all the same.
    finishLoading();
    await lastScreenOf(page);
    expect(await rowsOf(page)).toEqual(["a", "b"]);
  });

  test("a logger that has failed is asked for again, and the page gets its first screen", async () => {
    // The logger fails a single time. The page shows an alert at first, and the online event has
    // to bring both the rows and, with the record at the end, the logger.
    marketplace.faults.set("orvqlog/", { response: { status: 500 }, times: 1 });
    const { page } = await openOlderPage({ flags: { __lazyloadScript: true }, modules: [row("a")] });
    await page.getByRole("alert").waitFor();
    await page.evaluate("window.isSamePage = true; window.dispatchEvent(new Event('online'))");
    await eventually(() => rowsOf(page)).toEqual(["a"]);
    expect(await page.evaluate("window.isSamePage")).toBe(true);
    await waitForRecords({ path: "/m.gif" });
  });

  test("a logger that hangs doesn't keep the page", async () => {
    // A request without an answer raises no error that could be acted on, so the page has to stop
    // waiting after a time of its own.
    marketplace.faults.set("orvqlog/", { silent: "hang" });
    const { page } = await openOlderPage(
      { flags: { __lazyloadScript: true }, modules: [row("a")] },
      { clock: "running" },
    );
    await inTime(page, () => rowsOf(page)).toEqual(["a"]);
  });

  test("in the app, that logger comes with the plugin for advertisements' parameters", async () => {
    const { page } = await openOlderPage(
      { flags: { __lazyloadScript: true }, modules: [row("a")] },
      { app: "app" },
    );
    await page.locator(".row").waitFor();
    // The plugin leaves its state on the logger, so both are there once the row is drawn.
    expect(await page.evaluate("[typeof tallyx.record, tallyx._statora_adlqparams]")).toEqual([
      "function",
      { status: "init" },
    ]);
  });
});
