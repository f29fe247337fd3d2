/*
 * Drives the tab bars of an import channel and a shop in a browser, and checks where taps lead,
 * how the history grows and what stored settings change. openChannel registers a route that
 * renders four pages with the same bar and then opens one of them; tap and describeTabs read the
 * outcome back. Route and faults live in the shared marketplace, while history and storage belong
 * to the opened page, so taps within a test build on each other. Held responses fix the order of
 * events where two taps race.
 */
import { expect, test } from "vitest";
import { html } from "../../../devserver/server/api.ts";
import { tabBarMarkup } from "../../../src/mallnav/tab-bars/markup.ts";
import type { TabBarId } from "../../../src/mallnav/tab-bars/variant.ts";
import { importHomePageId, importHomePath } from "../../../src/shared/settings/tab-bars.ts";
import { renderBarePage } from "../../support/bare-page.ts";
import {
  eventually,
  openMarketplace,
  type PageOptions,
  requested,
  type TestPage,
  userAgents,
} from "../../support/index.ts";

const { marketplace, newPage, gotoBarePage } = openMarketplace();

const website = "lmg-website-tabbar";
const shop = "lmg-shop-tabbar";
const host = "tabs.lumeria.com";
const cartHost = "cart.lumeria.com";
const flag = "__through_zy_index=true";
const paths = [importHomePath, "/sorts", "/cart", "/me"];
const icon = (name: string) => `//img.orvqcdn.com/tab-bar/${name}.svg`;
/**
 * The order matters: openChannel writes stored[0] under the first key, as the centre setting, and
 * stored[1] under the second, as the list for the other tabs.
 */
const keys = {
  [website]: ["importFY23_index_BOTTOM_BAR_SETTING", "importFY23_index_BOTTOM_BAR_OTHER_SETTING"],
  [shop]: ["FY24_7_CENTER_BAR_DATA", "FY24_7_OTHER_BAR_DATA"],
};

interface Channel extends PageOptions {
  path?: string;
  before?: string;
  /** The centre setting and the list of tab settings. */
  stored?: unknown[];
  /** The third tab is a centre tab. */
  hasCenter?: boolean;
  /** The third tab lies on a host of its own: as a page of the channel, or outside of it. */
  cart?: "own host" | "own window";
}

/** A channel of four pages, each with the bar. */
async function openChannel(
  id: TabBarId,
  { path = importHomePath, before = "", stored = [], hasCenter, cart, ...options }: Channel = {},
) {
  // A string is stored as it is, so that a test can plant broken JSON such as "[{". Other values
  // are encoded twice, first into the stored text and then into a string literal for the script.
  const store = stored.map(
    (value, index) =>
      `localStorage.${keys[id][index]} = ${JSON.stringify(typeof value === "string" ? value : JSON.stringify(value))};`,
  );
  // Without a cart option the links are bare paths. With one, each link names its host, and only
  // /cart gets the cart's host.
  const hrefOf = (path: string) => (cart ? `//${path === "/cart" ? cartHost : host}${path}` : path);
  marketplace.addRoute({
    host: [host, cartHost],
    path: "/*",
    async handle({ url }) {
      // Both hosts answer with the same four pages. The position in paths picks the active tab
      // and, plus one, the page id, so the first page has id 1, the same as ___$homepageId. Other
      // paths get no page from this route.
      const current = paths.indexOf(url.pathname);
      if (current < 0) return undefined;
      const tabs = paths.map((href, index) => ({
        title: `Tab ${index}`,
        href: index === 3 ? `${hrefOf(href)}#orders` : hrefOf(href),
        pageId: `${index + 1}`,
        icon: icon("home"),
        isActive: index === current,
        isCenter: hasCenter && index === 2,
        opensWindow: cart === "own window" && index === 2,
      }));
      // The test's own script comes last, so it can read or replace the globals and the stored
      // settings set ahead of it. It runs on each page of the channel, not just the first.
      const page = await renderBarePage(
        marketplace,
        {
          before: `___$shopId = 7; ___$homepageId = 1; ___$pageId = "${current + 1}"; ${store.join("")} ${before}`,
          body: ({
            scripts,
          }) => `<p id="import-footer-xinzhi" style="display:none;margin-bottom:9px"><img id="import-footer-img" data-src="${icon("cart")}"></p>
            ${tabBarMarkup(id, tabs)}<script src="${scripts(id)}"></script>`,
        },
        options.app,
      );
      return html(page);
    },
  });
  const page = await newPage(options);
  await page.goto(`http://${host}${path}`);
  return page;
}

/** Taps a tab, and gives the URL that it led to and the number of history entries behind it. */
async function tap(page: TestPage, title: string) {
  // The click may return before the URL changes, so the old one is kept to wait for a different
  // one. A tap that leaves the URL as it is would therefore time out.
  const from = page.url();
  await page.getByText(title).click();
  await page.waitForURL((url) => url.href !== from);
  // history.length would also count the entries ahead of the current one, so the position is taken
  // from Chromium's own protocol. Blank page, home page and /sorts put the current index at 2,
  // which gives 1 step back.
  const session = await page.context().newCDPSession(page);
  const { currentIndex } = await session.send("Page.getNavigationHistory");
  // The first entry is the blank page.
  return [page.url().replace(/^http:..[^/]+/, ""), currentIndex - 1];
}

/**
 * Gives each tab as its text, its href attribute and the bare names of its images, such as "Tab 1
 * /sorts home". A missing or empty href leaves two spaces in a row. Markup in a title would show
 * only if it had been kept as text.
 */
const describeTabs = (page: TestPage) =>
  page
    .locator(".tabbar-item")
    .evaluateAll((tabs) =>
      tabs.map((tab) =>
        [
          tab.textContent,
          tab.getAttribute("href"),
          ...Array.from(tab.querySelectorAll("img"), ({ src }) => src.replace(/.*\/|\.svg/g, "")),
        ].join(" "),
      ),
    );

/**
 * The 7 is the shop id that openChannel gives to the pages.
 */
const shopPair = "zvh_lmg_shopId=7";

// The taps of a case run in order on one page, and the number is how many entries then lie behind
// it. From the home page, Tab 1 adds an entry (1), Tab 3 takes that entry's place (still 1) and
// Tab 0 returns to the start (0). In the iPhone app the count stays at 0 from the first tap on.
// The case with $mosaiko checks the path because its script runs on all the channel's pages.
test.each<[string, TabBarId, Channel, [title: string, url: string, stepsBack: number][]]>([
  [
    "from the home page",
    website,
    {},
    [
      ["Tab 1", `/sorts?${flag}`, 1],
      ["Tab 3", `/me?${flag}#orders`, 1],
      ["Tab 0", importHomePath, 0],
    ],
  ],
  [
    "from another page",
    website,
    { path: "/sorts" },
    [
      ["Tab 2", "/cart", 0],
      ["Tab 0", importHomePath, 0],
    ],
  ],
  [
    "from where the app's icon leads",
    website,
    { path: "/sorts?zvh_from=icon" },
    [
      ["Tab 2", `/cart?${flag}`, 1],
      ["Tab 0", "/sorts?zvh_from=icon", 0],
    ],
  ],
  [
    "from where only the page's id tells the home page",
    website,
    { path: "/sorts", before: `if (location.pathname === "/sorts") $mosaiko = { id: ${importHomePageId} }` },
    [
      ["Tab 2", `/cart?${flag}`, 1],
      ["Tab 0", "/sorts", 0],
    ],
  ],
  [
    "from where a parameter only leads back home",
    website,
    { path: `/sorts?from=${encodeURIComponent(importHomePath)}` },
    [
      ["Tab 2", "/cart", 0],
      ["Tab 0", importHomePath, 0],
    ],
  ],
  [
    "where a tab lies on another host",
    website,
    { cart: "own host" },
    [
      ["Tab 2", `/cart?${flag}`, 1],
      ["Tab 3", `/me?${flag}#orders`, 1],
      ["Tab 0", importHomePath, 0],
    ],
  ],
  [
    "in the iPhone app",
    website,
    { device: "iphone", app: "app" },
    [
      ["Tab 1", `/sorts?${flag}`, 0],
      ["Tab 0", `${importHomePath}?${flag}`, 0],
    ],
  ],
  [
    "in a shop",
    shop,
    {},
    [
      ["Tab 1", `/sorts?${shopPair}&${flag}`, 1],
      ["Tab 0", importHomePath, 0],
    ],
  ],
])("the history stays short %s", async (_, id, channel, taps) => {
  const page = await openChannel(id, channel);
  for (const [title, ...expected] of taps) expect(await tap(page, title)).toEqual(expected);
  expect(page.errors).toEqual([]);
});

test("a double tap on the home tab leads to the home page, and not out of the channel", async () => {
  // So that the browser has no copy, which would be there before the second tap.
  const uncached = { response: {} };
  marketplace.faults.set(importHomePath, uncached);
  const page = await openChannel(website);
  await tap(page, "Tab 1");
  // With the home page held back, both clicks reach the page that is still showing. Only the home
  // page and then the blank page lie behind it, so two steps back would leave the channel.
  const release = marketplace.faults.hold(importHomePath, uncached);
  await page.getByText("Tab 0").dblclick();
  release();
  await eventually(() => page.url()).toBe(`http://${host}${importHomePath}`);
});

test("whoever goes back to the home tab while another page is on its way stays on the home page", async () => {
  const page = await openChannel(website);
  const release = marketplace.faults.hold("/sorts");
  // Both positions are measured beforehand, so that the second click can follow at once while
  // /sorts is still held back.
  const [home, sorts] = await Promise.all([0, 1].map((tab) => page.getByText(`Tab ${tab}`).boundingBox()));
  // A locator's click would wait for the page.
  for (const { x, y } of [sorts!, home!]) await page.mouse.click(x + 5, y + 5);
  // The first request came from opening the channel. The second shows that the tap on the home tab
  // started a navigation of its own, and only then may /sorts answer.
  await eventually(() => requested(page, importHomePath)).toHaveLength(2);
  release();
  expect(page.url()).toBe(`http://${host}${importHomePath}`);
});

test.each<[TabBarId, from: string]>([
  [website, "https://www.vendaro.com/"],
  [website, `http://${cartHost}/cart`],
  [shop, "https://www.vendaro.com/"],
  [shop, `http://${cartHost}/cart`],
])("%s: on a page that was opened from %s, the home tab leads home, and not back there", async (id, from) => {
  const page = await openChannel(id, { path: "/sorts", cart: "own window" });
  await page.goto(from);
  await page.goto(`http://${host}/me?${flag}`, { referer: `${from}?${flag}` });
  // The entries are the blank page, /sorts, the foreign page and /me, at indexes 0 to 3. A result
  // of 2 means index 3, so the home page took the place of /me; going back to the foreign page
  // would give 1.
  expect((await tap(page, "Tab 0"))[1]).toBe(2);
  expect(new URL(page.url()).pathname).toBe(importHomePath);
});

test("with Ctrl a tab opens in a browser tab of its own", async () => {
  const page = await openChannel(website);
  // The wait begins before the click, since a tab opened earlier would go unnoticed. It isn't
  // awaited here, because nothing has opened yet.
  const opened = page.context().waitForEvent("page");
  await page.getByText("Tab 1").click({ modifiers: ["Control"] });
  expect([(await opened).url(), page.url()].map((url) => url.split(host)[1])).toEqual([
    "/sorts",
    importHomePath,
  ]);
});

const center = { href: "/sale", title: "<b>Sale</b>", normalIcon: icon("discover") };
/**
 * As the expected results show, tabIndex counts from 1: the entry with 0 changes nothing, 1 is Tab
 * 0 and 2 is Tab 1. Tab 0 is active and takes activeIcon, while Tab 1 prefers gifIcon to
 * normalIcon. The javascript: link must never reach a tab, though the title beside it is used in a
 * shop.
 */
const others = [
  { tabIndex: 0, normalIcon: icon("cart") },
  {
    tabIndex: 1,
    normalIcon: icon("cart"),
    activeIcon: icon("home-active"),
    gifIcon: icon("cart"),
    href: "/new",
  },
  {
    tabIndex: 2,
    normalIcon: icon("cart"),
    gifIcon: icon("account"),
    href: "javascript:alert(1)",
    title: "Sorts",
  },
];
const untouched = [
  `Tab 0 ${importHomePath} home`,
  "Tab 1 /sorts home",
  "Tab 2 /cart home",
  "Tab 3 /me#orders home",
];
const sale = "<b>Sale</b> /sale discover";

// Where the bar has no centre tab, the stored one is inserted before Tab 2 and makes five tabs;
// with hasCenter it replaces the third, and four remain. In the corrupt case even the valid centre
// setting must have no effect.
test.each<[string, TabBarId, Channel, (string | undefined)[]]>([
  [
    "icons and a new centre tab",
    website,
    { stored: [center, others] },
    [`Tab 0 ${importHomePath} home-active`, "Tab 1 /sorts account", sale, ...untouched.slice(2)],
  ],
  [
    "a shop's links and labels too",
    shop,
    { stored: [center, others], hasCenter: true },
    ["Tab 0  home-active", "Sorts /sorts account", sale, untouched[3]],
  ],
  ["no centre tab without a link", website, { stored: [{ ...center, href: "" }] }, untouched],
  ["nothing when one is corrupt", website, { stored: [center, "[{"] }, untouched],
])("stored settings give %s", async (name, id, channel, expected) => {
  const page = await openChannel(id, channel);
  await eventually(() => describeTabs(page)).toEqual(expected);
  // A corrupt entry empties the storage, the valid entry included. Otherwise all that was stored
  // stays.
  expect(await page.evaluate("localStorage.length")).toBe(
    name.endsWith("corrupt") ? 0 : channel.stored?.length,
  );
});

test.each<[string, Channel, boolean]>([
  ["an activity layer on the home page", { stored: [{ ...center, isActLayer: "true" }] }, false],
  ["a new window in the app", { stored: [{ ...center, isPushWindow: true }], app: "app" }, false],
  ["a new window in a browser", { stored: [{ ...center, isPushWindow: true }] }, true],
])("a centre tab for %s", async (_, channel, navigates) => {
  // Records where a navigation would lead and cancels it, so the page survives to be asked. If
  // none was started, window.target stays undefined.
  const before =
    "navigation.onnavigate = (event) => { window.target = event.destination.url; event.preventDefault() }";
  const page = await openChannel(website, { ...channel, hasCenter: true, before });
  await page.locator("[data-center-act]").dispatchEvent("click");
  expect(await page.evaluate("window.target")).toBe(navigates ? `http://${host}/sale` : undefined);
});

test("a mini-program's host opens the tab, and the footer comes late", async () => {
  const before =
    "___$isMiniApp = true; my = { navigateTo: (page) => { window.opened = page } }; localStorage.isWebpSupport = true";
  const page = await openChannel(website, { path: "/sorts#zvh_client=coinvera", before, clock: "paused" });
  await page.evaluate('document.body.className = "pmod-mosaiko-jinkou-bottom-bar"');
  await page.getByText("Tab 2").click();
  expect(await page.evaluate("opened")).toEqual({ url: `/cart?${flag}` });
  const image = page.locator("#import-footer-img");
  // The clock is paused, so the footer's image still has only its data-src. After 4000 ms the src
  // is that address plus a size and WebP suffix, and the footer is shown without its margin.
  expect(await image.getAttribute("src")).toBeNull();
  await page.clock.runFor(4000);
  expect(await image.getAttribute("src")).toBe(`${icon("cart")}_760x760Q80s50.jpg_.webp`);
  expect(await page.locator("#import-footer-xinzhi").getAttribute("style")).toBe(
    "display: block; margin-bottom: 0px;",
  );
});

test("a shop tells the progressive container of the change of page", async () => {
  const before = `__tavrix_environment__ = {};
    tavrix = { gavello: { pageDisappear: () => console.log("hidden"), pageAppear: () => console.log("shown") } }`;
  const page = await openChannel(shop, { before });
  await tap(page, "Tab 1");
  // The exact list also shows that opening the channel reports nothing by itself, and that hiding
  // comes before showing.
  expect(page.logs).toEqual(["hidden", "shown"]);
});

test("in the iPhone app, the import channel's back button leads to the bar's first tab", async () => {
  const page = await newPage({
    device: "iphone",
    userAgent: `${userAgents.iphone} OrvqApp(VNDQ/10.0.0)`,
  });
  // The stub of require hands its callback a module whose default does nothing, at once and
  // whatever is asked for. The flag stands inside the fragment here, not in the query.
  await gotoBarePage(page, {
    url: `http://${host}/bare#/orders?${flag}`,
    before: "require = (_, run) => run({ default() {} })",
    body: `<div class="pmod-mosaiko-jinkou-header"><button id="gobackBtn">Back</button></div>
      <div class="pmod-mosaiko-jinkou-bottom-bar"><a class="item" href="#home">Home</a></div>`,
    scripts: ["import-header"],
  });
  // The click is repeated until the URL changes, as the button may not have its handler yet at the
  // first try.
  await eventually(async () => {
    await page.click("#gobackBtn");
    return page.url();
  }).toContain("/bare#home");
});
