/*
 * Renders the channel's PC modules into one container and checks the elements found there. The
 * container hangs in the document because the header's test measures heights, which takes an
 * environment with real layout. Tests that include the footer wait for a microtask before looking,
 * as its groups arrive through a state update after mounting.
 */
import { afterEach, expect, test } from "vitest";
import { h, render, type VNode } from "../../../platform/components";
import Banner from "./banner";
import CategoryPanel from "./category-panel";
import FloatingBar from "./floating-bar";
import Footer from "./footer";
import Header from "./header";
import { iconCharacter } from "./parts";

const container = document.body.appendChild(document.createElement("div"));
// Unmounting after each test also runs the effects' clean-up, such as taking off the floating
// bar's scroll listener.
afterEach(() => render(null, container));

const show = (tree: VNode) => render(tree, container);
const all = (selector: string) => [...container.querySelectorAll<HTMLElement>(selector)];
/**
 * Repeats the same object, not copies of it.
 */
const many = <Item,>(count: number, item: Item) => Array.from({ length: count }, () => item);

test("a closed column opens from its button, and four entries take the height of five", () => {
  // Six links, so that the limit of three shows below.
  const category = { navKey: many(6, { title: "a" }) };
  show(
    <div>
      <style>{"dl{height:80px} .J_hk_cat.hover{display:block!important}"}</style>
      <Header
        data={{
          makeups: category,
          foods: category,
          babys: category,
          dLife: category,
          clothes: { navKey: [] },
        }}
      />
    </div>,
  );
  // The second entry checks that the heights are set just once; stretching again would make 100
  // into 125.
  for (const _ of [1, 2]) all(".J_hk_cat_btn")[0]!.dispatchEvent(new Event("mouseenter"));
  expect(all("dl").map(({ offsetHeight }) => offsetHeight)).toEqual(many(4, 100));
  // Three of the six links remain, and without any `_nav` data no entry has a flyout.
  expect([all("dl:first-child a").length, all(".double").length]).toEqual([3, 0]);
  all(".J_hk_cat")[0]!.dispatchEvent(new Event("mouseleave"));
  expect(all(".hover")).toEqual([]);
});

test("the own shop's theme follows a URL that names it anywhere", () => {
  const themeOf = (hash: string) => {
    location.hash = hash;
    show(<Header data={{ config: { themeId: "green" } }} />);
    return all(".lmr-hk-wrap")[0]!.className;
  };
  // The second call also clears the hash, so later tests don't get the own shop's theme.
  expect([themeOf("/jinkou/act/zhiyingdezuvad"), themeOf("")]).toEqual([
    "lmr-hk-wrap zhiying",
    "lmr-hk-wrap green",
  ]);
});

// 58880 is E600 in hexadecimal, so the first two rows name one character. The last three give
// nothing: no match, a number above the highest code point, and the text "undefined".
test.each([
  ["58880", "\uE600"],
  ["xE600", "\uE600"],
  ["<b>", ""],
  ["99999999", ""],
  [undefined, ""],
])("the icon %s is %j", (reference, character) => {
  expect(iconCharacter(reference)).toBe(character);
});

// A single slide keeps its dot but has no swiper and so no arrows.
test.each([
  [0, 0, 0],
  [1, 1, 0],
  [2, 2, 2],
])("a banner of %i slides has %i dots and %i arrows, and its shop box", (slides, dots, arrows) => {
  show(<Banner data={{ bannerSlider: many(slides, {}) }} />);
  expect([".dot", "[class^=arrow]", ".shop-box"].map((selector) => all(selector).length)).toEqual([
    dots,
    arrows,
    1,
  ]);
});

// Eight brands make a page: 7 fill none, 15 fill one, which needs no swiper, and 16 fill two.
test.each([
  [7, 0, 0],
  [15, 8, 0],
  [16, 16, 1],
])("of %i brands a panel shows %i, in %i swipers", (brands, shown, swipers) => {
  // The flag stands on the first word alone, while the link checked below is the second's: it must
  // lead to the own shop too, with its encoded word unchanged.
  const hotList = [{ query: "a", isZhiying: true }, { query: "%B2%E8" }];
  show(<CategoryPanel data={{ hotList, itemList: [{}], brandList: many(brands, {}) }} />);
  expect([".brand", ".h2-swiper", ".cell"].map((selector) => all(selector).length)).toEqual([
    shown,
    swipers,
    2,
  ]);
  expect(all(".hot-words a")[1]!.getAttribute("href")).toMatch(
    /^\/\/list\.lumeria\.com\/.*q=%B2%E8&lmrhwzy=1/,
  );
});

test("a gap in a list costs nothing but itself", async () => {
  // The cast gets a null past the types, which don't allow for gaps.
  const gap = null as unknown as object;
  const links = [gap, { title: "link" }];
  const hotList = [gap, { query: "word" }];
  const brandList = [gap, ...many(8, { brandDesc: "brand" })];
  show(
    <div>
      <Header data={{ foods: { navKey: links }, foods_nav: [gap, { secondNav: links }] }} />
      <Banner data={{ bannerSlider: [gap, {}] }} />
      <CategoryPanel data={{ hotList, itemList: [gap, { itemTitle: "item" }], brandList }} />
      <FloatingBar data={{ floors: [gap, { text: "floor" }] }} />
      <Footer data={{ linkConfig: [gap, { title: "group", links }] }} />
    </div>,
  );
  await Promise.resolve();
  const found = ["dl a", ".dot", ".hot-words a", ".cell-title", ".brand", ".floor", ".link"].map(
    (selector) => all(selector).length,
  );
  // The two links are a quick link and one in the flyout; the two dots belong to the banner and to
  // the single page of brands. The second cell title is the empty cell that fills up the grid.
  expect(found).toEqual([2, 2, 1, 2, 8, 1, 1]);
});

test("modules without content show nothing, and don't throw", async () => {
  // The header is pinned because its button would bring text of its own. The panel has a title but
  // no brands, and each footer group lacks either links or a title.
  show(
    <div>
      <Header data={{ config: { notNeedNavTitle: true } }} />
      <CategoryPanel data={{ config: { title: "Title" }, hotList: [{}], itemList: [{}], brandList: [] }} />
      <Footer data={{ linkConfig: [{ title: "No links" }, { links: [{ title: "No title" }] }] }} />
    </div>,
  );
  await Promise.resolve();
  expect(container.textContent).toBe("");
});
