/*
 * Runs the render step against a real document and checks where modules land, which elements
 * survive a new render and how window events move the drawer. Most tests go through `open`, which
 * fills a store, runs the step and returns the live row lists with a `show` that runs it again.
 * Pushing rows and calling `show` plays a further screen; passing another device plays a phone
 * being folded or unfolded. Layout is measured, so several expectations are real pixel positions,
 * and changes that arrive later are polled for.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { h, render } from "../../../platform/components";
import type { ModuleRow } from "../../../render/api";
import { abilityContext } from "../../engine/ability-context-for-tests";
import renderStep, { TabPageFloors, type TabPageHandle } from "../../entries/cross-border/render-step";
import olderStep from "../../entries/older/cross-border-render-step";
import { createModuleRows, crossBorderBlocks, type ModuleRows } from "../../row-splitting/module-rows";
import { toRgba } from "./drawer/styles";

let root: HTMLElement;
beforeEach(() => {
  root = document.body.appendChild(document.createElement("div"));
  root.id = "root";
});
afterEach(() => {
  // Unmounting comes before the element is removed, so that effects clean up and no window
  // listener of one test answers the events of the next.
  render(null, root);
  root.remove();
  vi.unstubAllGlobals();
});

const Name = ({ moduleId }: any) => <p>{moduleId}</p>;
/**
 * The rowData must be truthy even when empty, because `ModuleRowView` renders nothing without
 * data. Extra `info` fields end up in moduleInfo, where they can also replace the id.
 */
const row = (id: string, moduleClass: any = Name, info = {}): ModuleRow => ({
  rowId: `${id}-0`,
  rowIndex: 0,
  isFirstCell: true,
  splitResult: { rowData: {} },
  moduleInfo: { moduleId: id, fullName: "f", ...info },
  moduleClass,
});

/**
 * The configuration is given both as window.$mosaiko and as the page's customConfig, so code that
 * reads either one sees the same switches.
 */
function open(
  customConfig: object,
  lists: Partial<ModuleRows>,
  { device = "phone", step = renderStep } = {},
) {
  const context = abilityContext();
  const rows = { ...createModuleRows(crossBorderBlocks), ...lists };
  vi.stubGlobal("$mosaiko", { customConfig });
  context.store.set("moduleRows", rows);
  context.store.set("pageData.pageInfo", { customConfig: { ...customConfig } });
  // Uses the same context and row lists on each call, so state kept from an earlier call is still
  // there, unlike after a second `open`.
  function show(on = device) {
    context.store.set("env", { device: on });
    step.call(context, {});
  }
  show();
  return { rows, show };
}

const fire = (name: string, detail?: object) => window.dispatchEvent(new CustomEvent(name, { detail }));
const withDrawer = { useMultiRenderBlock: "1", useDrawerMode: true };

test.each([
  ["plain", {}, {}, ["recyclerview", "recyclerview", "recyclerview"]],
  ["blocks", { useMultiRenderBlock: 1 }, {}, ["body-container", "head-inner-container", "body-container"]],
  ["drawer", withDrawer, {}, ["drawer-header-container", "drawer-header-container", "drawer-container"]],
  ["older", withDrawer, { step: olderStep }, ["body-container", "head-inner-container", "body-container"]],
  ["PC", withDrawer, { device: "pc" }, ["recyclerview", "recyclerview", "recyclerview"]],
])("where header, head block and body stand: %s", (_, config, options, parents) => {
  open(config, { headerModList: [row("a")], headBlockModList: [row("b")], bodyModList: [row("c")] }, options);
  // An absent module gives undefined here and fails the comparison, so this also proves that all
  // three were rendered.
  expect(["a", "b", "c"].map((id) => document.getElementById(id)?.parentElement?.id)).toEqual(parents);
});

test("unfolding a phone tells a plain page's modules, and leaves them their elements: they count as seen once", () => {
  const Device = ({ device }: any) => <p>{device}</p>;
  const { show } = open({}, { headerModList: [row("a", Device)], bodyModList: [row("b", Device)] });
  // Kept from before the change, to compare the elements themselves and not just their text.
  const elements = [...root.querySelectorAll("p")];
  show("pc");
  expect([...root.querySelectorAll("p")]).toEqual(elements);
  // A detached element would give false instead of its text. The new text arrives because the
  // device is among the values on which `ModuleRowView` renders again.
  expect(elements.map(({ isConnected, textContent }) => isConnected && textContent)).toEqual(["pc", "pc"]);
});

test("a container says where it stands; a row that throws costs only itself", async () => {
  // Has the module id of the first row but a row id of its own, so it joins that module's
  // container although "b" stands between them. JSON.parse("") throws while it renders.
  const broken = { ...row("a", () => JSON.parse("")), rowId: "a-1" };
  open(
    { enableModAutoExp: "true" },
    { bodyModList: [row("a"), row("b", Name, { ignoreExp: true }), broken] },
  );
  await Promise.resolve();
  const describe = (one: Element) => [
    one.textContent,
    one.getAttribute("gokey"),
    one.hasAttribute("data-mod-autoexp"),
  ];
  // Two containers for three rows: the broken one adds no text to "a" and takes nothing from it.
  // The first module's index is written as an empty value, the second's as 1, and ignoreExp
  // removes the exposure attribute.
  expect(Array.from(root.querySelectorAll(".mui-mosaiko-module"), describe)).toEqual([
    ["a", "floorIndex=&type=cell&renderBlock=body", true],
    ["b", "floorIndex=1&type=cell&renderBlock=body", false],
  ]);
});

test("the head block's height follows its modules' word", () => {
  open({ useMultiRenderBlock: true }, { headBlockModList: [row("a")] });
  const { style } = document.getElementById("head-container")!;
  // Resetting first makes the height "auto", so the pixel value checked afterwards can only come
  // from the update event.
  fire("resetHeadBlockHeight");
  expect(style.height).toBe("auto");
  fire("updateHeadBlockHeight");
  expect(style.height).toBe(`${document.getElementById("head-inner-container")?.offsetHeight}px`);
});

// In the second case card 0 brings the left column to 600 and cards 1 to 3 bring the right one to
// 600, after which card 4 goes left. The third case shows that heights which are missing, no
// number or 0 still alternate the cards, as equal heights do.
test.each([
  [
    [300, 300, 300, 300],
    [0, 2],
  ],
  [
    [600, 200, 200, 200, 200],
    [0, 4],
  ],
  [
    [undefined, "x", 0],
    [0, 2],
  ],
  [
    [100, 500, 100, 100],
    [2, 3],
  ],
])("of cards as high as %j, %j go left", (heights, left) => {
  // The id is the card's index, which `Name` prints, so the text in the left column can be read
  // back as indexes.
  const cards = heights.map((moduleHeight, index) => ({ ...row(`${index}`), moduleHeight }));
  open({ useCardFlow: 1 }, { cardModList: cards });
  const inLeftColumn = root.querySelectorAll(".card-flow-item:first-child p");
  expect(Array.from(inLeftColumn, ({ textContent }) => Number(textContent))).toEqual(left);
});

test("a card flow's footer gets the right column", async () => {
  // The column is an element and exists only after a first render, so the footer must bear its
  // absence and the test has to poll.
  const Footer = ({ rightContainer }: any) => <i>{rightContainer?.dataset.spm}</i>;
  open({ useCardFlow: 1, useHybridFeeds: 1 }, { cardFooterModList: [row("f", Footer, { spm: "s" })] });
  // The footer stands in the first column and prints the data-spm of the right one, which is the
  // footer module's own "s".
  await expect.poll(() => root.querySelector(".card-flow-item")?.textContent).toBe("s");
});

test("a hybrid feed gets the cards, also those of later screens", () => {
  // The list is printed in the order in which the feed gets the cards.
  const Feed = ({ embedMods }: any) => <i>{embedMods.map((card: any) => card.ModPosition).join()}</i>;
  const card = (id: string, position?: string) => row(id, Name, { data: { $attr: { position } } });
  const { rows, show } = open(
    { useHybridFeeds: 1 },
    {
      cardModList: [card("a", "2"), card("b")],
      cardFooterModList: [row("f", Object.assign(Feed, { moduleType: "HYBRID_FEEDS" }))],
    },
  );
  // Pushed into the list that the store already holds. The feed renders again because
  // `ModuleRowView` watches the number of embedded cards.
  rows.cardModList?.push(card("c", "x"), card("d"));
  show();
  // Card "a" keeps its position 2. The others have none or, like "c", one that is no number, and
  // are numbered 0, 1 and 2 among themselves.
  expect(root.textContent).toBe("2,0,1,2");
});

test("a tab's page appends the floors of further screens, once", async () => {
  const handle: { current: TabPageHandle | null } = { current: null };
  const bodyModList = [row("a")];
  const show = (moduleRows: object) =>
    render(<TabPageFloors moduleRows={moduleRows} resultValue={{}} ref={handle} />, root);
  const floors = () => root.textContent;
  show({ bodyModList });
  // The component keeps the row lists of its first render, so a row reaches it by being pushed
  // into the same array; the new wrapper object passed next is ignored.
  bodyModList.push(row("b"));
  show({ bodyModList });
  expect(floors()).toBe("ab");

  const added = [row("c"), row("d")];
  // Repeats the two rows already shown. They are the same objects, so the Set in `append` drops
  // them; equal copies would appear twice.
  handle.current!.updateData({ bodyModList: [...bodyModList, ...added], footerModList: [row("f")] });
  await expect.poll(floors).toBe("abcdf");
  // New props no longer matter once the state has its own lists, so "c" and "d" are not added
  // again.
  show({ bodyModList: added });
  expect(floors()).toBe("abcdf");
});

test("modules steer the drawer by events", async () => {
  open(withDrawer, { bodyModList: [row("a")] });
  // Lets the drawer be as low as its content, so that the first request below finds too little in
  // it.
  document.getElementById("drawer-container")!.style.minHeight = "0";
  const states: unknown[] = [];
  const listen = ({ detail }: WindowEventMap["drawerStatus"]) => states.push(Object.values(detail));
  window.addEventListener("drawerStatus", listen);
  // The first request is refused and leaves both values false. Forcing sets both to true, and the
  // inner request to close cannot undo that; only the last event, which lifts the force, closes
  // the drawer.
  for (const [name, detail] of [
    // There is too little in it to ask for that.
    ["toggleDrawerByInner", { isExpanded: true }],
    ["toggleDrawer", { forceExpanded: true }],
    ["toggleDrawerByInner", { isExpanded: false }],
    ["toggleDrawer", { forceExpanded: false, isExpanded: false }],
  ] as const) {
    fire(name, detail);
    // The answer comes as a drawerStatus event during this call, so one state is recorded after
    // each step.
    fire("getDrawerStatus");
  }
  window.removeEventListener("drawerStatus", listen);
  expect(states).toEqual([
    [false, false],
    [true, true],
    [true, true],
    [false, false],
  ]);
  fire("hideDrawerContainer");
  await expect.poll(() => root.querySelector(".drawerContainer")).toBeNull();
});

test("the drawer is as it was on a phone that was unfolded for a while; another page's starts anew", () => {
  const openPage = () => open({ ...withDrawer, showIndicator: "1" }, { bodyModList: [row("a")] });
  // Undefined means that no element has the attribute, as on a PC or once the drawer is hidden;
  // "false" means a drawer that is there but closed.
  const expanded = () => root.querySelector("[aria-expanded]")?.getAttribute("aria-expanded");
  const { show } = openPage();
  function unfoldForAWhile() {
    show("pc");
    expect(expanded()).toBeUndefined();
    show("phone");
  }
  fire("toggleDrawer", { isExpanded: true });
  unfoldForAWhile();
  expect(expanded()).toBe("true");
  // Hiding must also outlast the unfolding: without a drawer before, none may come back with the
  // phone layout.
  fire("hideDrawerContainer");
  unfoldForAWhile();
  expect(expanded()).toBeUndefined();

  // Unmounts the first page, so the second starts with a new context and none of the component
  // state of the first.
  render(null, root);
  openPage();
  expect(expanded()).toBe("false");
});

test("a short open drawer rises with a further screen, and follows the viewport", async () => {
  const Floor = () => <p style={{ height: "200px", margin: 0 }} />;
  vi.stubGlobal("innerHeight", 800);
  const { rows, show } = open(withDrawer, { bodyModList: [row("a", Floor)] });
  const top = () => root.querySelector<HTMLElement>(".drawerContainer")?.style.top;
  fire("updateHeaderPlaceHolderHeight", { height: 50 });
  fire("toggleDrawer", { isExpanded: true });
  // The open drawer is as high as its content: 800 - 200 = 600. A second floor of 200 gives 800 -
  // 400 = 400, and a viewport of 700 then gives 700 - 400 = 300.
  await expect.poll(top).toBe("600px");
  rows.bodyModList.push(row("b", Floor));
  show();
  await expect.poll(top).toBe("400px");
  vi.stubGlobal("innerHeight", 700);
  fire("resize");
  await expect.poll(top).toBe("300px");

  vi.stubGlobal("innerWidth", 1800);
  // The higher header now sets the limit: collapsed, the drawer may rise to 200px and no further.
  fire("updateHeaderPlaceHolderHeight", { height: 200 });
  fire("toggleDrawer", { isExpanded: false });
  await expect.poll(top, { message: "collapsed, it never covers the header" }).toBe("200px");
});

test("where the browser's bars cover part of the viewport height, the drawer ends above them, and opens", async () => {
  // Read before the stub replaces it. Only the script's value shrinks; CSS viewport units still
  // measure the full height, as they do behind a browser's bars.
  const visiblePx = innerHeight - 80;
  vi.stubGlobal("innerHeight", visiblePx);
  const Tall = () => <p style={{ height: "3000px", margin: 0 }} />;
  open(withDrawer, { headerModList: [row("h", Tall)], bodyModList: [row("a", Tall)] });
  const head = document.getElementById("drawer-header-container")!;
  head.scrollTop = head.scrollHeight;
  // The browser sends its own scroll event later, so this one tells the listeners of the new
  // position before the touch begins.
  head.dispatchEvent(new Event("scroll"));
  // A mouse event under a touch name carries clientY itself. Going from 300 to 100 is an upward
  // swipe of 200px with the head already at its end, which opens the drawer.
  head.dispatchEvent(new MouseEvent("touchstart", { clientY: 300 }));
  head.dispatchEvent(new MouseEvent("touchend", { clientY: 100 }));
  const drawer = root.querySelector<HTMLElement>(".drawerContainer")!;
  await expect.poll(() => drawer.style.top).toBe("1rem");
  await expect.poll(() => drawer.offsetTop + drawer.offsetHeight).toBe(visiblePx);
});

test("the server's floor waits for its module's code, and those below it keep their elements", () => {
  const floor = (id: string) => `<div id="${id}" class="mui-mosaiko-module"><p>server's ${id}</p></div>`;
  root.innerHTML = `<div id="recyclerview">${["a", "b", "c", "d"].map(floor).join("")}</div>`;
  // The server's element, compared at the end to prove that no step replaced it.
  const last = document.getElementById("d");
  const context = abilityContext();
  context.store.set("env.device", "pc");
  context.store.set(
    "pageData.modules",
    ["a", "b", "c", "d"].map((id) => ({ moduleId: id, fullName: id })),
  );
  // Each letter is a module: `ids` are those whose code has arrived, `rows` those that have rows.
  // They differ only where a module with code has lost its row.
  function showWithCodeOf(ids: string, rows = ids) {
    context.store.set("moduleDefineMap", Object.fromEntries(Array.from(ids, (id) => [id, Name])));
    const bodyModList = Array.from(rows, (id) => row(id));
    context.store.set("moduleRows", { ...createModuleRows({}), bodyModList });
    renderStep.call(context, {});
    return Array.from(root.querySelectorAll("p"), ({ textContent }) => textContent);
  }
  expect(showWithCodeOf("ad")).toEqual(["a", "server's b", "server's c", "d"]);
  // The same call again: floors that still wait must survive a repeated render too.
  expect(showWithCodeOf("ad")).toEqual(["a", "server's b", "server's c", "d"]);
  expect(showWithCodeOf("abd")).toEqual(["a", "b", "server's c", "d"]);
  // With its code present, "b" without a row is gone, while "c" still waits and must keep the
  // server's text although its neighbour above has vanished.
  expect(showWithCodeOf("abd", "ad"), "the floor above it has gone").toEqual(["a", "server's c", "d"]);
  expect(showWithCodeOf("abcd")).toEqual(["a", "b", "c", "d"]);
  expect(document.getElementById("d")).toBe(last);
});

test("colours with an opacity", () => {
  // Short hex digits are doubled, so F becomes FF, or 255; 12, ab and 3c are 18, 171 and 60. The
  // opacity defaults to 1, and a colour that is not hex comes back unchanged.
  expect([toRgba("#FFF", 0), toRgba("#12ab3c"), toRgba("red")]).toEqual([
    "rgba(255, 255, 255, 0)",
    "rgba(18, 171, 60, 1)",
    "red",
  ]);
});
