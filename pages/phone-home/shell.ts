// The front pages of the marketplace and of the mall on phones. Both carry the smart banner.
import type { PageShell, PageTools } from "../../build/pages.ts";
import {
  mallMobileHost,
  marketplaceDownloadUrl,
  marketplaceMobileHomePath,
  marketplaceMobileHost,
} from "../../src/shared/settings/app-wake.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import { phoneHosts, searchHost } from "../../src/shared/settings/top-bar.ts";
import { pageLocation as campaign } from "../channel-marketplace/location.ts";
import { image, urls as mallUrls } from "../mall/shell/parts.ts";
import styles from "./shell.css?inline";

/**
 * The same id stands in this page's table of published modules; the two must change together.
 */
const homeModule = "@orvq/pmod-phone-home/index";

/**
 * Keys are drawings under goods/, and values are both label and search words.
 */
const categories = { orange: "水果", beef: "肉禽", rice: "粮油", milk: "乳品", walnuts: "坚果" };
const themes = {
  hotpot: ["火锅", "天冷就要围一炉"],
  strawberry: ["草莓", "今天摘，明天到"],
  dumplings: ["早餐", "十分钟端上桌"],
  honey: ["蜂蜜", "一年只收这一季"],
  sausages: ["腊味", "柏枝慢熏的年味"],
  apple: ["苹果", "霜打过的冰糖心"],
};

/**
 * What differs between the two sites within the document they share. The spmA value goes into the
 * page's meta data.
 */
const sites = {
  Vendaro: { spmA: "a215s", search: `//${searchHost}/search`, cart: `//${phoneHosts.main}/cart/index.html` },
  Lumeria: { spmA: "a1z60", search: mallUrls.search, cart: mallUrls.cart },
};

/**
 * The icon's name serves twice for an app tab: as the drawing under tab-bar/ and as the
 * data-ui-key that the click handler passes to the app.
 */
const tab = (icon: string, title: string) => `${image(`tab-bar/${icon}`)}${title}`;
/** Until the page's code has come, and when it doesn't, such a tab leads to the app's download. */
const appTab = (icon: string, title: string) =>
  `<a href="${marketplaceDownloadUrl}" data-ui-key="${icon}">${tab(icon, title)}</a>`;

/**
 * The empty href stands for the page's own address, so pressing the home tab loads the page again.
 * The cart is an ordinary link, which works without the app.
 */
const tabBar = `<nav class="tabs" aria-label="底部导航">
<a href="" aria-current="page">${tab("home", "首页")}</a>${appTab("discover", "逛逛")}
<a href="${sites.Vendaro.cart}">${tab("cart", "购物车")}</a>${appTab("account", "我的")}
</nav>`;

/**
 * Builds the document that both sites share. `ending` is markup placed after the main content, and
 * it is there that the pages part: one brings the tab bar and the module loader, the other just
 * its scripts.
 */
function homeDocument(tools: PageTools, site: keyof typeof sites, ending: string) {
  const { spmA, search } = sites[site];
  // The name is what gets searched for, and the content is what gets shown. Left out, the content
  // is the name itself, as for the categories.
  const link = (drawing: string, name = "", content = name) =>
    `<a href="${search}?q=${encodeURIComponent(name)}">${image(`goods/${drawing}`)}${content}</a>`;
  const categoryLinks = Object.entries(categories).map(([drawing, name]) => link(drawing, name));
  // The entry for hotpot searches for 火锅 alone, and shows it in bold above its slogan.
  const themeLinks = Object.entries(themes).map(([drawing, [name, slogan]]) =>
    link(drawing, name, `<b>${name}</b><span>${slogan}</span>`),
  );
  // The class is the site's name in lower case, vendaro or lumeria, so one stylesheet can tell the
  // two apart.
  return tools.document({
    title: `${site} - 手机版`,
    meta: { "data-spm": spmA },
    bodyAttributes: { class: site.toLowerCase(), "data-spm": "7406091" },
    preconnect: [imageHost],
    styles,
    body: `<header><h1>${site}</h1>
<form role="search" action="${search}"><input type="search" name="q" aria-label="搜索商品" placeholder="赣南脐橙"><button>搜索</button></form>
</header>
<main>
<a class="campaign" href="//${campaign.host}${campaign.path}">${image("scenes/festival")}<b>暖冬食集</b><span>年货从产地来</span></a>
<nav class="categories" aria-label="分类">${categoryLinks.join("")}</nav>
<h2>当季好物</h2>
<div class="themes">${themeLinks.join("")}</div>
</main>
${ending}`,
  });
}

/**
 * The second sample's query is read by the home module, which takes the banner's type from it.
 */
export const pages: Record<string, PageShell> = {
  "marketplace-phone-home": {
    title: "Marketplace on phones",
    about:
      "The smart banner with its throttles, and tabs that call the app. Open it with a phone's user agent.",
    host: marketplaceMobileHost,
    path: marketplaceMobileHomePath,
    device: "phone",
    samples: { "With the banner": "", "With the floating logo": "?banner=logo" },
    // The loader's script blocks parsing, so the inline script finds it ready or learns that it
    // failed. The seed has to be configured before the module is required. If the loader is
    // missing, nothing throws, and the app tabs remain links to the download.
    html: (tools) =>
      homeDocument(
        tools,
        "Vendaro",
        `${tabBar}
<script src="${tools.scripts("rozadere", "tallyx")}"></script>
<script>
if (window.rozadere) {
  require.config(${tools.inline(tools.seed([homeModule]))});
  require([${tools.inline(homeModule)}]);
}
</script>`,
      ),
  },
  "mall-phone-home": {
    title: "Mall on phones",
    about:
      "Starts the smart banner's loader by itself, without throttles. Open it with a phone's user agent.",
    host: mallMobileHost,
    path: "/",
    device: "phone",
    // No tab bar and no module here: the two scripts come in one request and need no inline call
    // to start them.
    html: (tools) =>
      homeDocument(
        tools,
        "Lumeria",
        `<script src="${tools.scripts("tallyx", "mall-smartbanner")}"></script>`,
      ),
  },
};
