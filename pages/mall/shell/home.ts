/*
 * Puts together the mall's desktop front page: site bar, search, categories, aisles and floors,
 * all with links that need no script. The seed from `pageSeed` goes into the page with `g_config`
 * and also to `planCombos`, which names the module scripts to write into the markup. At the end of
 * the body come the libraries, then those scripts, then a line that requires the page's module and
 * calls the function it gets.
 */
import type { PageShell, PageTools } from "../../../build/pages.ts";
import { mallPackages, planCombos } from "../../../src/loader/api.ts";
import { mallHomeHosts } from "../../../src/shared/settings/mall.ts";
import { image } from "../../shared/floor-parts.ts";
import { searchUrl, urls } from "../../shared/mall-links.ts";
import styles from "../styles/home.css?inline";
import { floorHeading, floorPlaceholder, floors, searchLinks } from "./parts.ts";
import { siteNav } from "./site-nav.ts";

/**
 * Has to match the id in the mall's published table; the seed, the script plan and the final
 * `require` all go by it.
 */
const pageModule = "@orvq/pmod-mall-home/index";
// The search bar and the side bar are written for the framework, so it runs on the loader here.
const libraries = ["rozadere", "tessel", "tessel-layer", "page-seed", "tallyx"];

/**
 * One row makes one list item, and each word in it links to a search for that word.
 */
const categories = [
  ["时令水果", "脐橙", "草莓"],
  ["肉禽蛋奶", "牛腱", "鲜奶"],
  ["海鲜水产", "大闸蟹", "盐田虾"],
  ["新鲜蔬菜", "青菜", "花菇"],
  ["粮油调味", "大米", "花生油"],
  ["速食面点", "蒸饺", "汤圆"],
  ["茶叶酒水", "龙井", "黄酒"],
  ["休闲零食", "坚果", "蛋卷"],
  ["年货礼盒", "点心", "鲜果"],
];

/**
 * The key names a picture under `goods/`, and the value is both title and search words: `crab`
 * shows `goods/crab` and leads to a search for 湖鲜海味.
 */
const aisles = {
  cherry: "进口鲜果",
  crab: "湖鲜海味",
  hotpot: "围炉火锅",
  "green-tea": "山场好茶",
  "nut-jar": "坚果炒货",
  "pastry-box": "糕点礼盒",
};

const header = `<header class="masthead page-width">
<div id="mallLogo"><h1><a href="${urls.home}">Lumeria</a></h1></div>
<div id="mallSearch"><form role="search" action="${urls.search}">
<label for="mq">搜索商品</label>
<input id="mq" name="q" placeholder="搜索 Lumeria 商品、品牌、店铺" aria-label="搜索商品" autocomplete="off"><button>搜索</button>
</form></div></header>`;

/**
 * The page's module finds floors by `data-fragment` and takes the `mui-global-fragment-load` class
 * off those it fills itself. It goes through them in document order and stops at the first that
 * lies too far below the window, so they have to stand in the markup from top to bottom.
 */
const main = `<main class="page-width">
<div class="showcase">
<section class="categories"><h2>商品分类</h2><ul>${categories.map((words) => `<li>${searchLinks(words)}</li>`).join("")}</ul></section>
<a class="hero" href="${urls.activity}">${image("scenes/festival")}<strong>周五产地集市</strong><span>每周五 20:00 开抢 · 满199减50</span></a>
</div>
<ul class="aisles">${Object.entries(aisles)
  .map(([name, title]) => `<li><a href="${searchUrl(title)}">${image(`goods/${name}`)}${title}</a></li>`)
  .join("")}</ul>
${floors
  .map(
    ({ id, title, fragment }) => `<section class="floor" id="floor-${id}">${floorHeading(title)}
<div class="floor-content mui-global-fragment-load" data-fragment="${fragment}">${floorPlaceholder(title)}</div></section>`,
  )
  .join("\n")}
</main>
<footer class="page-footer"><p>${searchLinks(["品质保障", "七天退换", "帮助中心", "商家入驻"])}</p><p>© Lumeria</p></footer>`;

/** The page's own modules, and the other teams' that the bar starts when the seed names them. */
function pageSeed(tools: PageTools) {
  const seed = tools.seed([pageModule]);
  const registry = mallPackages();
  // Pairs of package name and registry entry, ready for `Object.fromEntries`.
  const outside = ["searchbar", "mallbar", "view-port-listen"].map((name) => [
    `mui/${name}`,
    registry[`mui/${name}`],
  ]);
  // Copies with additions, so the seed from the tools stays as it was. The outside packages come
  // last and win over an entry of the same name.
  return {
    ...seed,
    packages: { ...seed.packages, ...Object.fromEntries(outside) },
    modules: { ...seed.modules, "mui/searchbar/instance/default": {}, "mui/mallbar/index": {} },
  };
}

export const homePage: PageShell = {
  title: "Mall front page",
  about:
    "The mall's PC bar on our loader: greeting, points, cart count, menus, hot queries, floors that load in view.",
  host: mallHomeHosts[0],
  path: "/",
  device: "desktop",
  html(tools) {
    const seed = pageSeed(tools);
    const config = { pageId: "mallfp", bizId: "mallfp", sysId: "main", devId: "pc", needSubNav: true, seed };
    // Planned from the very seed that the page gets, so that the files in the markup fit what the
    // loader is told about.
    const moduleScripts = planCombos(seed, [pageModule]).scripts.map(
      (url) => `<script src="${url}"></script>`,
    );
    // Without the loader, the last script does nothing instead of failing, and the page stays
    // usable through its links.
    return tools.document({
      title: "Lumeria - 好物从产地来",
      viewport: "width=1024",
      meta: { "data-spm": "875" },
      bodyAttributes: { "data-spm": "7931836" },
      styles,
      head: `<script>g_config = ${tools.inline(config)};</script>`,
      body: `${siteNav}
${header}
${main}
<script src="${tools.scripts(...libraries)}"></script>
${moduleScripts.join("\n")}
<script>if (window.rozadere) require("${pageModule}", function (start) { start(); });</script>`,
    });
  },
};
