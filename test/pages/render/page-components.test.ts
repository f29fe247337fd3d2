// The built components on bare pages: what needs real touches, the loader, or the app.
import { expect, test } from "vitest";
import { behaviorSdkPackages } from "../../../src/shared/settings/behavior-sdk.ts";
import { eventually, inTime, openMarketplace, touchDrag, userAgents } from "../../support/index.ts";

const { marketplace, openBarePage } = openMarketplace();

const components = "@orvq/vyxa-components/index";
const bridge = "@orvq/mui-mvndq-breezel/index";
/**
 * The braces make a block, so the constants in it don't become globals of the page and a later
 * evaluation can declare them again. `id` picks the module whose default export becomes
 * `Component`; both it and the components library must already be in `modules`. `code` is pasted
 * in as text, so a value it needs from the test has to be written into it.
 */
const inScope = (id: string, code: string) => `{
  const { h, render } = modules["${components}"], Component = modules["${id}"].default;
  ${code}
}`;

test("the swiper follows a finger, loops, and leaves vertical scrolling to the page", async () => {
  const id = "@orvq/pcom-h2-swiper/index";
  const page = await openBarePage({
    device: "android",
    modules: [components, id],
    body: '<body style="margin:0;height:3000px">',
  });
  // `onChange` draws again from within the change, so the swiper has to keep its place through a
  // render by its parent. The handle and the list of changes go on `window`, where the later
  // evaluations can reach them.
  await page.evaluate(
    inScope(
      id,
      `window.changes = [];
      const pages = ["a", "b", "c"].map((name) => h("p", { style: { height: "300px" } }, name));
      const draw = () => render(h(Component, {
        ref: (handle) => { window.swiper = handle },
        config: { loop: true, threshold: 10, transitionDuration: 20 },
        onChange: ({ currentIndex }) => { changes.push(currentIndex); draw() },
      }, pages), document.body);
      draw();`,
    ),
  );
  const swiper = page.locator(".h2-swiper");
  const left = async () => (await page.locator(".scroller").boundingBox())?.x;
  // A looping swiper puts a copy of the last page before the first and a copy of the first after
  // the last: c, a, b, c, a. With pages 390 pixels wide, the real first one rests at -390 and the
  // real last one at -3 * 390.
  await eventually(left).toBe(-390);

  // Eight steps make 20 pixels each. Before the release the row has gone from -390 to -250, which
  // is 140 of the finger's 160, one step less. Going back from the first page then ends on the
  // last, index 2.
  await touchDrag(swiper, { x: 160, steps: 8, beforeRelease: () => eventually(left).toBe(-250) });
  await eventually(left).toBe(-3 * 390);
  // From the last page the drag runs on to the first, and the row must settle at -390 rather than
  // on the copy at the far end. It goes 160 across and 30 up, so it belongs to the swiper and the
  // page must not scroll.
  await touchDrag(swiper, { x: -160, y: -30, steps: 8 });
  await eventually(() => page.evaluate("changes")).toEqual([2, 0]);
  await eventually(left).toBe(-390);
  expect(await page.evaluate("scrollY")).toBe(0);

  // Here 20 across is beyond the threshold of 10 too, but 120 up outweighs it: the page scrolls,
  // and the swiper neither moves nor reports a change.
  await touchDrag(swiper, { x: -20, y: -120 });
  await eventually(() => page.evaluate("scrollY")).toBeGreaterThan(50);
  expect(await left()).toBe(-390);
  await page.evaluate("swiper.switchTo(1)");
  await eventually(() => page.evaluate("changes")).toEqual([2, 0, 1]);
  expect(await page.locator(".item").allTextContents()).toEqual(["c", "a", "b", "c", "a"]);
  expect(page.errors).toEqual([]);
});

test("other callers of the screen loader get all of a screen or nothing, and a second first screen keeps the first", async () => {
  const [loader, base] = ["@orvq/pmod-base/ploader", "@orvq/pmod-base/pmod"];
  const page = await openBarePage({ modules: [loader, base], viewport: { width: 375, height: 800 } });
  // The budget is 1200 units.
  await page.evaluate(`
    require.config({ packages: { test: { path: "//g.orvqcdn.com/test/", ignorePackageNameInUri: true } } });
    define("test/list/index", () => class extends modules["${base}"].default {
      init({ texts }) { return texts.map((text) => ({ row: "<i>" + text + "</i>", height: 700 })); }
    });
    window.done = [];
    window.batTrack = (name) => done.push(name);
    window.draw = (id, texts, ...others) => modules["${loader}"].default.renderFirstScreen({
      modules: [{ uuid: id, name: id, fullName: "test/list" }, ...others],
      data: { [id]: { texts } },
    }, () => done.push(id));`);
  const drawn = () => page.locator("i").allTextContents();
  // The second module has no definition, so nothing of this screen is drawn, not even "x", whose
  // own module is there. Its id never gets into `done` either; what arrives is the name passed to
  // `batTrack`.
  await page.evaluate(`draw("lost", ["x"], { uuid: "2", name: "2", fullName: "test/withdrawn" })`);
  await eventually(() => page.evaluate("done")).toEqual(["plug.ploader.mod"]);
  await page.evaluate(`draw("a", ["a1", "a2", "a3"])`);
  // At 700 units a row, the first leaves some of the 1200 and the second passes them at 1400, so
  // the third has to wait.
  await eventually(drawn).toEqual(["a1", "a2"]);
  await page.evaluate(`draw("b", ["b1", "b2", "b3"])`);
  await eventually(drawn).toEqual(["a1", "a2", "b1", "b2"]);
  // The waiting rows of both screens appear, each behind the rows of its own screen: a3 comes
  // before b1, not at the end. `done` doesn't hear of either screen a second time.
  await page.evaluate(`modules["${loader}"].default.renderDelayedModules()`);
  expect(await drawn()).toEqual(["a1", "a2", "a3", "b1", "b2", "b3"]);
  expect(await page.evaluate("done")).toEqual(["plug.ploader.mod", "a", "b"]);
});

test("component pages get the compact title, which reports an empty floor once and never forgets it", async () => {
  const [id, tracker] = ["@orvq/pcom-floor-title/index", "@orvq/mui-bat/index"];
  const page = await openBarePage({
    modules: [components, id, tracker],
    pageKind: "component",
    viewport: { width: 750, height: 800 },
  });
  // The events go out before a title is rendered, so a title that comes later must still learn
  // that its floor is empty, even after a clearing in between. They name "empty", while the
  // component is given "empty-floorTitle". The tracker is replaced first, or a report sent at once
  // would be missed.
  await page.evaluate(
    inScope(
      id,
      `window.records = [];
      modules["${tracker}"].tesTrack = (...record) => records.push(record);
      for (const name of ["hideFloorTitle", "clearFloorTitle", "hideFloorTitle"]) {
        dispatchEvent(new CustomEvent(name, { detail: { moduleId: "empty" } }));
      }
      const settings = { floorTitle: "Fresh", floorSubTitle: "Daily", floorTitlePic: "/p.png", floorTitlePicEnable: true };
      const title = (id) => h(Component, { moduleId: id + "-floorTitle", data: { isPlatformBuildIn: true, settings } });
      render([title("empty"), title("full")], document.body);`,
    ),
  );
  const titles = page.locator("[id^=pcom-floor-title-]");
  await eventually(() => titles.allTextContents()).toEqual(["FreshDaily"]);
  expect((await titles.boundingBox())?.height).toBeCloseTo(88, 0);
  expect(await titles.locator("img").first().getAttribute("src")).toContain("floor-title-76-60");
  expect(await page.evaluate("records")).toEqual([
    ["data-service-page", ["empty-floor", "error", "empty", "empty floor"], true],
  ]);
});

test.each([
  ["the marketplace's app", { app: "app" }, "high_end", true],
  ["an app whose bridge library is late", { app: "app" }, "high_end", true],
  ["an app whose bridge library hangs", { userAgent: `${userAgents.android} OrvqApp(LMRX/9.0)` }, "", true],
  ["the travel app", { userAgent: `${userAgents.android} OrvqApp(SKVQ/9.0)` }, "", false],
] as const)("the device level in %s", async (name, options, level, loadsBridge) => {
  const id = "@orvq/pcom-devicelevel/index";
  const isLate = name.endsWith("late");
  const hangs = name.endsWith("hangs");
  // The hold must be in place before the page opens, or the library could arrive ahead of it.
  const release = isLate || hangs ? marketplace.faults.hold("mui-mvndq-breezel") : undefined;
  const page = await openBarePage({ ...options, modules: [id], seed: [bridge], clock: "running" });
  // `void` keeps the evaluation from waiting for the promise. With the library held, it could
  // otherwise block the test before the release is reached.
  await page.evaluate(`void modules["${id}"].getDeviceLevel().then((level) => { window.level = level })`);
  if (isLate) await page.clock.runFor(2000).then(release);
  const read = () => page.evaluate("window.level");
  // A library let go after two seconds of the page's time still gives the real level. With one
  // that hangs, the level must come out empty while the hold is on, since its release follows only
  // at the end.
  await (hangs ? inTime(page, read) : eventually(read)).toBe(level);
  expect(page.requestedUrls.some((url) => url.includes("mui-mvndq-breezel"))).toBe(loadsBridge);
  release?.();
});

test("the app learns of the page's entry, and the behaviour SDK starts after the first screen", async () => {
  const id = "@orvq/pcom-behavior-assist/index";
  const page = await openBarePage({
    url: "https://pages.lumeria.com/act?x=1#y",
    app: "app",
    before: "__inApp = true",
    seed: [id],
    modules: [bridge],
  });
  // `call2` is replaced before the module is required, because the entry is reported as soon as
  // the module runs. The reported scene is the address without its query and hash.
  await page.evaluate(`
    Breezel.call2 = (name, record) => { window.entry = [name, record] };
    require.config(${JSON.stringify({ packages: behaviorSdkPackages })});
    require(["${id}"]);`);
  await eventually(() => page.evaluate("window.entry")).toEqual([
    "VNDQUserActionJSBridge.commitEnter",
    { bizId: "", scene: "https://pages.lumeria.com/act", bizArgs: "" },
  ]);
  // Checked after the entry has arrived, which proves that the module has run; earlier, the SDK's
  // absence would mean nothing.
  expect(page.requestedUrls.join()).not.toContain("behavior-js");
  await page.evaluate('dispatchEvent(new Event("onFirstScreenReady"))');
  await eventually(() => page.locator("html").getAttribute("data-behavior-sdk")).toBe("huichang");
});

test.each([
  ["the page's own table", userAgents.iphone, "var(--own)"],
  ["nothing on an old iPhone", userAgents.iphone.replace("17_5", "9_3"), "#333"],
])("colours are converted by %s", async (_, userAgent, expected) => {
  const id = "@orvq/pcom-import-base/utils/convert-color/index";
  // The table has the colour with six digits and the test asks with three, so a match needs the
  // short form expanded. Both rows have the table; on the old iPhone it must be left unused.
  const before = 'lmg_color_map = { text: { "#333333": "var(--own)" } }';
  const page = await openBarePage({ userAgent, before, modules: [id] });
  expect(await page.evaluate(`modules["${id}"].default("#333", "text")`)).toBe(expected);
});

test("the two other titles and the loading toast draw from their built files", async () => {
  const [plain, crossBorder, loading] = ["text-floor-title", "lmg-website-floor-title", "import-loading"].map(
    (name) => `@orvq/pcom-${name}/index`,
  );
  const page = await openBarePage({
    modules: [components, plain!, crossBorder!, loading!],
    pageKind: "pipeline",
  });
  // The titles get a `main` of their own, so that its children are just the titles and not the
  // toast. The toast isn't rendered here: `show` puts it on the page itself.
  await page.evaluate(
    inScope(
      loading!,
      `const data = { floorTitle: "Fresh", floorSubTitle: "More" };
      const titles = ["${plain}", "${crossBorder}"].map((id) => h(modules[id].default, { data }));
      render(titles, document.body.appendChild(document.createElement("main")));
      Component.show();`,
    ),
  );
  expect(await page.locator("main > *").allTextContents()).toEqual(["Fresh", "Fresh More"]);
  const toast = page.locator("#loading-toast-wrapper");
  // A fixed position shows that the toast's styles have arrived along with its markup.
  expect(await toast.evaluate((wrapper) => getComputedStyle(wrapper).position)).toBe("fixed");
  expect(page.errors).toEqual([]);
});
