/*
 * Runs older pages whose modules are components, from the first screen to the last, and compares
 * the rows that stand on them with what was served. A test describes its page as a list of
 * modules, opens it, looks at the first screen while the load event is held back, and then calls
 * `finishLoading` to let held rows and later screens come. Tests of the stored first screen visit
 * twice: the first visit fills the store, `servePage` changes the data, and a reload shows how old
 * and new meet. All tests share one marketplace, whose faults and records stand for the network.
 */
import { expect, test } from "vitest";
import { html } from "../../../../devserver/server/api.ts";
import { eventually, openMarketplace } from "../../../support/index.ts";
import {
  eventsOf,
  lastScreenOf,
  list,
  olderPages,
  rowsOf,
  type TestModule,
  testUrl,
  titled,
} from "./support.ts";

const site = openMarketplace();
const { marketplace, waitForRecords } = site;

// Rows of 800 design units: three of them use up the first screen's budget.
const code = `
  window.renders = [];
  function listModule(statics) {
    return (require) => {
      const { h } = rozadere.require("@orvq/vyxa-components/index");
      const List = (props) => {
        renders.push(props.id);
        if (props.data.text === "throws") throw new Error("broken row");
        const flags = [props.isFirstCell && "first", props.isLastCell && "last"].filter(Boolean).join(" ");
        return h("p", { id: props.id, className: "row " + flags, style: { height: 80 } }, props.data.text);
      };
      const getModuleRows = ({ texts }) => texts.map((text) => ({ text }));
      return Object.assign(List, { getModuleRows, getModuleRowHeight: () => 800 }, statics);
    };
  }
  defineModule("list", listModule());
  defineModule("bar", listModule({ modulePosition: "bottom", getModuleRowHeight: () => 0 }));
  defineModule("whole", listModule({ getModuleRows: undefined }));`;

const { openOlderPage, servePage } = olderPages(site, { kind: "component", code });

// Module 2 has four rows of 800 units, and three of them, 2400 in all, end the first screen; "d"
// and module 4 are held although their data is there. Module 5 is the fifth of a page with four
// modules per screen, so its data comes with a later one.
test("draws the first screen within its budget, then held rows and later screens, each row once", async () => {
  const { page, finishLoading } = await openOlderPage({
    modulesPerScreen: 4,
    modules: [
      ["1", "bar", { texts: ["bar"] }],
      list("2", "a b c d", titled("Two")),
      list("3", "", titled("Three")),
      ["4", "whole", { text: "e" }],
      list("5", "f"),
    ],
    code: `addEventListener("onRefreshAllUI", ({ detail }) => { window.floors = detail.allUI; });`,
  });
  // "bar" comes from the first module and still stands last, because its static `modulePosition`
  // puts it at the bottom.
  await eventually(() => rowsOf(page)).toEqual(["a", "b", "c", "bar"]);
  expect(await page.title()).toBe("Test");
  expect(await eventsOf(page)).toEqual(["onFirstScreenDomReady"]);

  finishLoading();
  await lastScreenOf(page);
  await eventually(() => rowsOf(page)).toEqual(["a", "b", "c", "d", "e", "f", "bar"]);
  // `renders` gets an entry for each call of the row component, so a row drawn a second time would
  // show up twice. An id is the module's id and the row's index; module 4 has no `getModuleRows`
  // and counts as a single row, 4-0.
  expect(await page.evaluate("renders.sort()")).toEqual(["1-0", "2-0", "2-1", "2-2", "2-3", "4-0", "5-0"]);
  // A title is a cell of its own before its module. Module 3 has a title but no rows, so neither
  // of its cells exists, and the bar lies outside the list.
  expect(
    await page.locator("#recyclerview > [id]").evaluateAll((cells) => cells.map(({ id }) => id)),
  ).toEqual(["2-floorTitle", "2", "4", "5"]);
  expect(await page.evaluate("floors")).toEqual([{ elevator: "Two", elevatorid: "2" }]);

  await waitForRecords({ path: "/m.gif" });
  const [timing] = await waitForRecords({ path: "/hippalon.perf.fs" });
  // `\d+` also refuses NaN and negative numbers in the timings; `tpt` alone may have a sign.
  expect(timing!.entries[0]!.gokey).toMatch(
    /^fstime=\d+&render=\d+&data=\d+&init=\d+&.*&isp=0&pt=-1&.*&tpt=-?\d+(&_|&[^hin]|$)/,
  );
  await eventually(() =>
    JSON.stringify(marketplace.records.find({ path: "/hippalon.module.exp" })),
  ).toContain("a1.b2.2");
  await eventually(() => JSON.stringify(marketplace.records.find({ path: /codetrack/ }))).toContain(
    "wb_render",
  );
  expect(page.errors).toEqual([]);
});

// All cases start from "a b c d". With `startPos` 2 and `length` 9 just two rows are left to
// replace, so "c d" becomes "x" and the next module keeps its row. Without a `startPos` the
// removal begins at the front: a length of 2 takes "a b" and leaves "c d", even under the type
// "append".
test.each([
  ["appends", { optType: "append", data: [{ text: "x" }] }, "a b c d x"],
  ["replaces as many rows", { optType: "update", startPos: 1, length: 1, data: [{ text: "x" }] }, "a x c d"],
  [
    "never reaches the next module",
    { optType: "update", startPos: 2, length: 9, data: [{ text: "x" }] },
    "a b x",
  ],
  ["removes, whatever the type", { optType: "append", length: 2, data: [] }, "c d"],
])("optCell %s, also by a module's second id and while its rows are held", async (_, option, texts) => {
  const { page, finishLoading } = await openOlderPage({
    modules: [list("u1", "a b c d", { moduleId: "m1" }), list("u2", "next")],
  });
  await eventually(() => rowsOf(page)).toEqual(["a", "b", "c"]);
  // Sent while "d" is still held. The change has to count held rows too: an appended "x" belongs
  // after "d", not after the three rows that can be seen.
  await page.evaluate((detail) => dispatchEvent(new CustomEvent("optCell", { detail })), {
    moduleId: "m1",
    option,
  });
  finishLoading();
  const expected = texts.split(" ");
  await eventually(() => rowsOf(page)).toEqual([...expected, "next"]);
  // Ids are numbered anew from 0 after a change, and below the marks of the first and last row
  // have to move along with the rows.
  expect(await page.locator("#m1 .row").evaluateAll((rows) => rows.map(({ id }) => id))).toEqual(
    expected.map((_, index) => `u1-${index}`),
  );
  expect(await page.locator("#m1 .first, #m1 .last").allTextContents()).toEqual([
    expected[0],
    expected.at(-1),
  ]);
});

test("a module that throws, is missing or never comes costs only itself", async () => {
  // The seed puts the package "late" on a host that accepts requests and doesn't answer them, so
  // module 3 neither comes nor fails.
  marketplace.faults.set("late.orvqcdn.com", { silent: "hang" });
  const seed = {
    packages: {
      test: { path: "//g.orvqcdn.com/test/", ignorePackageNameInUri: true },
      late: { path: "//late.orvqcdn.com/" },
    },
  };
  const { page } = await openOlderPage(
    {
      document: { seed },
      modules: [
        list("1", "throws"),
        ["2", "withdrawn"],
        list("3", "x", { fullName: "late/list" }),
        list("4", "a"),
      ],
    },
    { clock: "running" },
  );
  // The clock may jump only once the request is out; otherwise the ten seconds could pass before
  // the wait for the file has begun.
  await eventually(() => page.requestedUrls.join()).toContain("late.orvqcdn.com");
  await page.clock.fastForward(10_000);
  await eventually(() => rowsOf(page)).toEqual(["a"]);
  expect(page.logs).toContain("cannot find module define of 2");
  expect(page.errors).toEqual([]);
});

test("a second visit starts from the stored first screen, and the fresh one replaces it", async () => {
  const flags = { __useFsDataCache: true };
  const { page, finishLoading } = await openOlderPage({ flags, modules: [list("1", "old throws c held")] });
  finishLoading();
  await eventually(() => rowsOf(page)).toContain("old");

  servePage({ flags, modules: [list("1", "new mended c d")] });
  // With the fresh data held back, the reload can show nothing but the stored screen. It has "old"
  // and "c": the row between them throws, and "held" was beyond the first screen's budget.
  // "mended" then shows that a row which threw is drawn again with its new data.
  const release = marketplace.faults.hold("pagerecommendservice");
  await page.reload();
  await eventually(() => rowsOf(page)).toEqual(["old", "c"]);
  release();
  await eventually(() => rowsOf(page)).toEqual(["new", "mended", "c", "d"]);
});

// The document lists all three floors, and module 2 has no rows. With two modules per screen,
// module 3 comes with a later screen, and refreshing the list for it must not bring "Floor 2"
// back.
test("a floor that turns out empty on the fresh first screen doesn't come back with later ones", async () => {
  const { page, finishLoading } = await openOlderPage({
    flags: { __useFsDataCache: true },
    modulesPerScreen: 2,
    modules: [list("1", "a"), list("2", ""), list("3", "c")],
    document: { allUI: ["1", "2", "3"].map((id) => ({ elevator: `Floor ${id}`, elevatorid: id })) },
    code: `addEventListener("onRefreshAllUI", ({ detail }) => { window.floors = detail.allUI.map((one) => one.elevator); });`,
  });
  finishLoading();
  await lastScreenOf(page);
  await page.reload();
  await lastScreenOf(page);
  await eventually(() => rowsOf(page)).toEqual(["a", "c"]);
  expect(await page.evaluate("floors")).toEqual(["Floor 1", "Floor 3"]);
});

test("the fresh first screen brings its own titles and its own list of floors", async () => {
  // The effect depends on the text, so the module asks to hide its title again whenever fresh data
  // leaves it empty. Nothing asks to show a title: that the title returns for a module which now
  // has text is up to the page.
  const setup = {
    flags: { __useFsDataCache: true },
    // A module that hides its title while it has nothing to show.
    code: `addEventListener("onRefreshAllUI", ({ detail }) => { window.floors = detail.allUI.map((one) => one.elevator); });
      defineModule("goods", () => {
        const { h, useLayoutEffect } = rozadere.require("@orvq/vyxa-components/index");
        return ({ moduleId, data }) => {
          useLayoutEffect(() => {
            if (!data.text) dispatchEvent(new CustomEvent("hideFloorTitle", { detail: { moduleId } }));
          }, [data.text]);
          return h("p", { className: "row" }, data.text || "none");
        };
      });`,
  };
  const goods = (id: string, text: string, title: string): TestModule => [
    id,
    "goods",
    { text },
    titled(title),
  ];
  // `page` is declared below; that works because the function is first called after it has its
  // value.
  const titles = () => page.locator("[id^=pcom-floor-title]").allTextContents();
  const { page, finishLoading } = await openOlderPage({
    ...setup,
    modules: [goods("1", "a", "One"), goods("2", "", "Two"), goods("3", "c", "Three")],
  });
  finishLoading();
  await lastScreenOf(page);
  expect(await titles()).toEqual(["One", "Three"]);

  servePage({ ...setup, modules: [goods("1", "a", "Uno"), goods("2", "b", "Due"), goods("3", "", "Tre")] });
  await page.reload();
  await lastScreenOf(page);
  // Module 2 was empty and now has a text, so "Due" appears; module 3 went the other way and loses
  // its title, while its row stays with "none".
  expect(await rowsOf(page)).toEqual(["a", "b", "none"]);
  expect(await titles()).toEqual(["Uno", "Due"]);
  await eventually(() => page.evaluate("floors")).toEqual(["Uno", "Due"]);
});

test("takes over the server's markup", async () => {
  servePage({ modules: [list("1", "a")] });
  const page = await site.newPage({ device: "android" });
  // The first visit supplies the parts for the second: the document as served, and the markup that
  // the client drew from it.
  const served = await (await page.goto(testUrl))!.text();
  await eventually(() => rowsOf(page)).toEqual(["a"]);
  const markup = await page.locator(".mui-mosaiko-page").innerHTML();

  const rendered = `class="mui-mosaiko-page"><div class="client-ssr-page">${markup}<p>surplus</p></div>
    <script>window.serverRow = document.querySelector(".row")</script>`;
  // The replacement begins with the very attribute it replaces, so the element stays as it was and
  // gets the markup as its first content.
  const handle = () => html(served.replace('class="mui-mosaiko-page">', rendered));
  marketplace.addRoute({ host: "pages.lumeria.com", path: "/wow/test/upr", handle });
  await page.reload();
  await eventually(() => eventsOf(page)).toContain("onFirstScreenDomReady");
  // `serverRow` was taken before the client drew anything. If the page had drawn a row of its own
  // instead of keeping the server's, it would no longer be connected. The surplus paragraph must
  // be gone, so "a" is all the text left.
  expect(await page.evaluate(`[serverRow.isConnected, __isHydrating]`)).toEqual([true, true]);
  expect(await page.locator("main").innerText()).toBe("a");
});

// A ratio of 7500 where 750 units are usual makes ten px of each unit: the bottom bar's height of
// 12 becomes 120 px, which leaves 724 of the screen's 844 px for the list. The tab bar's height
// isn't a number and must not spoil the offset of 44 from the other parameter.
test("makes room for the app's bars, sizes titles in the page's unit, and passes scrolling on", async () => {
  const { page } = await openOlderPage(
    { modules: [list("1", "a", titled("One"))], flags: { __vyxa_adapter: { type: "px", ratio: 7500 } } },
    { query: "?hckj_phone_ear_height=44&hckj_tab_bar_height=abc" },
  );
  expect(await page.locator(".mui-mosaiko-module").boundingBox()).toMatchObject({
    y: expect.toSatisfy((y) => y >= 44),
  });
  const title = page.getByText("One");
  expect(await title.evaluate(({ style }) => [style.fontSize, style.lineHeight])).toEqual(["300px", "420px"]);
  await page.evaluate(() =>
    dispatchEvent(new CustomEvent("resetFixBottomHeight", { detail: { height: 12 } })),
  );
  await eventually(async () => (await page.locator("#recyclerview").boundingBox())?.height).toBe(844 - 120);
  // The listener is there before the list scrolls, and the test runs into its time limit if the
  // event doesn't come.
  await page.evaluate(`new Promise((resolve) => {
    addEventListener("onListEndReached", () => resolve());
    recyclerview.scrollTop = 2000;
  })`);
});
