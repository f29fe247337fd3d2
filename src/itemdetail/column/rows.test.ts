/*
 * Checks the text that the column's modules leave in a bare element when they are given certain
 * documents. The table covers limits, missing data and nulls; two more tests need stubs, for the
 * recommendations' request and for the choice of a delivery place. Results are polled for, because
 * the modules draw once their documents arrive and not necessarily within the call.
 */
import { expect, test, vi } from "vitest";
import { Loader } from "../../loader/api";
import { makeApp, type Setup, sku2info, valueIn } from "../page-for-tests";
import { DeliveryChooser } from "../widgets/delivery-chooser";
import activity from "./activity";
import type { ContentModule } from "./content-module";
import parameters from "./parameters";
import promotions from "./promotions";
import questions from "./questions";
import recommendations from "./recommendations";
import reviews from "./reviews";
import shopCard from "./shop-card";

/**
 * Four promotions, so that the usual limit of two and a `showShopActivitySize` of three both
 * differ from showing them all.
 */
const shopProm = ["一", "二", "三", "四"].map((text) => ({ iconText: "满减", content: [text] }));
/**
 * Properties in the flat form, with names but no values, since the row shows just the names.
 */
const baseProps = (...keys: string[]) => ({ propsList: [{ baseProps: keys.map((key) => ({ key })) }] });
/**
 * The entry without `askText` must leave no trace: the expected text goes from 甲 straight to 丙,
 * and 丁 isn't shown.
 */
const modelList = [{ askText: "甲" }, {}, { askText: "丙" }, { askText: "丁" }];
const askAll = { linkUrl: "//ask.test", showNum: "3", modelList };
/**
 * Eight words against a limit of six tags, so "g" and "h" must be absent from the expected text.
 */
const keywords = [..."abcdefgh"].map((word) => ({ word, count: 1 }));
/**
 * One review of each shape. The first has a name that looks like markup and must come out as plain
 * text; the second has a `dateTime`, which must be shown instead of the "x" in `rateDate`.
 */
const rateList = [
  { userName: "<b>", rateContent: "好", rateDate: "2030-01-02 03:04" },
  { dateTime: "昨天", content: "行", rateDate: "x" },
];
/** Many servers write null for a list that they don't have. */
const withNull = (setup: unknown) => setup as Setup;

// Each row gives a module, the page's setup and the whole text expected, where an empty text means
// that the module draws nothing. The text is compared in full, so an additional label or separator
// fails the row too.
test.each<[ContentModule, Setup, string]>([
  [promotions, { skip: { price: { shopProm } } }, "促销满减一满减二"],
  [
    promotions,
    { skip: { price: { shopProm }, item: { showShopActivitySize: 3 } } },
    "促销满减一满减二满减三",
  ],
  [promotions, { skip: { price: { shopProm } }, detail: { seller: { shopType: "C" } } }, ""],
  [
    promotions,
    { skip: { resource: { shopProm } }, detail: { seller: { shopType: "C" } } },
    "促销满减一满减二",
  ],
  [
    activity,
    { skip: { resource: { entrances: { oldForNew: { text: "换新", link: "javascript:1" } } } } },
    "活动换新",
  ],
  [activity, { skip: { resource: { entrances: { oldForNew: {} } } } }, ""],
  [parameters, { detail: { props: { groupProps: [{ 组: [{ 甲: "1" }, { 乙: "2" }] }] } } }, "参数甲 乙..."],
  [parameters, { detail: { props: baseProps("甲", "乙") } }, "参数甲 乙"],
  [parameters, withNull({ detail: { props: { ...baseProps("甲"), groupProps: null } } }), "参数甲"],
  [parameters, withNull({ detail: { props: { groupProps: [{ 组: null, 别: [{ 甲: "1" }] }] } } }), "参数甲"],
  [
    promotions,
    withNull({ skip: { price: { shopProm: [{ iconText: "满减", content: null }] } } }),
    "促销满减",
  ],
  [
    reviews,
    withNull({ detail: { rate: { totalCount: 1, tags: null, rateList: null } } }),
    "商品评价 (1)查看全部",
  ],
  [
    reviews,
    withNull({
      detail: {
        rate: {
          totalCount: 1,
          tags: [
            { tag: null, count: 1 },
            { tag: "好", count: null },
          ],
        },
      },
    }),
    "商品评价 (1)查看全部好",
  ],
  [
    shopCard,
    withNull({ detail: { seller: { shopName: "店", shopUrl: "//shop.test", evaluates: null } } }),
    "店进入店铺",
  ],
  [shopCard, { detail: { seller: { shopUrl: "//shop.test" } } }, "进入店铺"],
  [parameters, { detail: { props: baseProps("甲", "乙", "丙") } }, "参数甲 乙..."],
  [questions, { skip: { vertical: { askAll } }, userAgent: "OrvqApp(LMR" }, "问大家查看全部问甲问丙"],
  [questions, { skip: { vertical: { askAll } }, scene: "miniBuy" }, ""],
  [reviews, { detail: { rate: { totalCount: 0, rateList } } }, ""],
  [
    reviews,
    { detail: { rate: { totalCount: 2, fuzzyRateCount: "1万+", keywords, rateList } } },
    "商品评价 (1万+)查看全部a(1)b(1)c(1)d(1)e(1)f(1)<b>好2030-01-02行昨天",
  ],
])("%o with %j shows %j", async (draw, setup, text) => {
  const target = document.createElement("div");
  draw(target, {}, makeApp(setup).app);
  await expect.poll(() => target.textContent).toBe(text);
  // The entrance 换新 has a `javascript:` link: its text must appear, but the address must not reach
  // an element.
  expect(target.querySelector("[href^=javascript]")).toBeNull();
});

test("a gap in the recommended items costs only its own place", async () => {
  // Starts from an empty store, so that nothing kept by an earlier test can take the place of the
  // stubbed answer.
  localStorage.clear();
  const target = document.createElement("div");
  const { app } = makeApp();
  const loader = new Loader();
  // The gap comes first, so a module that stopped at it would lose the tea as well.
  const list = [null, { title: "茶", price: 3 }];
  // The loader gets a factory for the module; the module itself is the inner function, which
  // answers like `fetch`, with a `json` method.
  loader.add("mui/fetch/jsonp", () => async () => ({ json: async () => ({ list }) }));
  vi.stubGlobal("rozadere", loader);
  recommendations(target, {}, app);
  await expect.poll(() => target.textContent).toBe("看了又看茶¥3");
});

test("a place has the name that the server gives it, or else the one that it was chosen by", async () => {
  const { app, product } = makeApp({ scene: "live" });
  // Stands in for the address panel: opening it reports a choice at once, with a code and the
  // names of the areas.
  const on = (_: string, onChange: (area: object) => void) => ({
    reset() {},
    open: () => onChange({ code: 330100, areaNames: ["浙江", "杭州市"] }),
  });
  vi.spyOn(app, "onAddress").mockImplementation((use) => use({ on } as any));
  // Both rounds use the same product, so the second also shows that the name from the first is
  // replaced. A server that names the place wins with "杭州"; one that doesn't leaves the chosen
  // areas, joined by a space.
  for (const [delivery, name] of [
    [{ to: "杭州" }, "杭州"],
    [{}, "浙江 杭州市"],
  ]) {
    // The service delivers the document as JSON text inside `apiStack.value`, hence the
    // `stringify`.
    const value = JSON.stringify({ skuCore: { sku2info }, delivery });
    vi.stubGlobal("lib", {
      gatx: { request: async () => ({ data: { ModuleDatas: { apiStack: { value } } } }) },
    });
    // The stub of `lib` has to be in place by now, because the choice made here leads to the
    // request.
    DeliveryChooser.of(product).open();
    await expect.poll(() => valueIn(product, "delivery")?.to).toBe(name);
  }
});
