import { allGoods } from "../../../../devserver/fixtures/goods.ts";
import { Sessions } from "../../../../devserver/services/account/sessions.ts";
import { Carts } from "../../../../devserver/services/cart/carts.ts";
import { topBarContainer } from "../../../../src/mallnav/top-bar/page-bar.ts";
import { openMarketplace, type PageOptions, type TestPage } from "../../../support/index.ts";

export interface Bar extends PageOptions {
  url?: string;
  config?: object;
  cookies?: Record<string, string>;
  /** Signed in as "ann", with two lines in the cart. */
  isMember?: boolean;
  container?: string;
  /** Runs between the framework and the bar's script. */
  before?: string;
  /** Runs between the bar's script and `init`; `bar` is `VNDQ.Global`. */
  setup?: string;
}

export function openMarketplaceWithBar() {
  const support = openMarketplace();
  const { marketplace, newPage, gotoBarePage } = support;

  function fillCart(nick: string, count: number) {
    for (const { itemId } of allGoods.slice(0, count)) marketplace.state(Carts).add(nick, { itemId });
  }

  /** The bar alone, started. */
  async function openBar(options: Bar = {}) {
    const { url = "https://www.vendaro.com/bare", config = {}, isMember, cookies, ...rest } = options;
    const { container = topBarContainer, before = "", setup = "", ...pageOptions } = rest;
    const page = await newPage({ device: "desktop", ...pageOptions });
    if (isMember) {
      marketplace.state(Sessions).set("s", { nick: "ann" });
      fillCart("ann", 2);
    }
    const all = { ...(isMember && { _session_: "s", _l_g_: "1", _nk_: "ann" }), ...cookies };
    const domain = new URL(url).hostname.replace(/^\w+/, "");
    await page
      .context()
      .addCookies(Object.entries(all).map(([name, value]) => ({ name, value, domain, path: "/" })));
    await gotoBarePage(page, {
      url,
      waitUntil: "domcontentloaded",
      head: '<link rel="stylesheet" href="//g.orvqcdn.com/vndq/global/3.4.17/global.css">',
      before: `g_config = ${JSON.stringify(config)}`,
      scripts: ["tessel"],
      body: ({ scripts }) => `${container}<p id="content" style="margin-top:400px">content</p>
        <script>${before}</script><script src="${scripts("vndq-global")}"></script>
        <script>var bar = VNDQ.Global; ${setup}; bar.init()</script>`,
    });
    return page;
  }

  return { ...support, openBar, fillCart };
}

/** Opens a menu without the pointer's delay; true when it has opened. */
export const openMenu = (page: TestPage, selector: string) =>
  page.evaluate(`{
    const menu = document.querySelector(${JSON.stringify(selector)});
    bar.get("fn-core", "exports").menuOpen(menu);
    menu.classList.contains("menu-hover");
  }`);
