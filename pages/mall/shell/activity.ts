/*
 * Puts together a campaign page whose parts are tied to modules by `data-mod-name`, with a floor's
 * settings beside it in `data-config`. The strings for top, banner, floors and footer are made
 * once, on load, and `html` sets them between the config script in the head and the framework
 * scripts at the end.
 */
import type { PageShell } from "../../../build/pages.ts";
import { mallActivityHost } from "../../../src/shared/settings/mall.ts";
import { secureScheme } from "../../../src/shared/settings/url-parts.ts";
import { image } from "../../shared/floor-parts.ts";
import { activityPath, urls } from "../../shared/mall-links.ts";
import styles from "../styles/activity.css?inline";
import { floorHeading, floorPlaceholder, floors, frameworkScripts } from "./parts.ts";

/** Until the scripts know the page's whole URL. The sign-in would lead to the front page otherwise. */
const signInUrl = `${urls.login}?redirectURL=${encodeURIComponent(secureScheme + urls.activity)}`;

const memberBar = "mui/mosaiko-member-bar/index";
const goodsFloor = "mui/mosaiko-goods-floor/index";
/**
 * Not in the seed, unlike the two above: its code comes in the page's last script, together with
 * the framework.
 */
const headBanner = "mui/mosaiko-act-headbanner";

/**
 * The member bar's module looks for `.greeting` and `.cart` in this strip and does nothing if
 * either is missing. It remembers the greeting written here and puts it back when the visitor
 * isn't signed in.
 */
const top = `<nav id="J_TSiteNav" aria-label="网站导航" data-mod-name="${memberBar}"><div class="page-width">
<p class="greeting until-known">喵，欢迎来Lumeria<a class="sn-login" href="${signInUrl}">请登录</a></p>
<a class="cart" href="${urls.cart}">购物车</a></div></nav>
<header id="header"><div class="page-width">
<a class="logo" href="${urls.home}">Lumeria</a>
<button type="button" id="J_CitySelector">杭州</button>
<a id="J_Search" href="${urls.search}">搜索年货</a>
<button type="button" id="J_Category">分类</button>
<button type="button" id="J_GlobalNav">导航</button>
</div></header>`;

/**
 * One part of the clock: `hand("h", "时")` gives an empty element of class `clock-h`, followed by
 * 时.
 */
const hand = (name: string, unit: string) => `<b class="clock-${name}"></b>${unit}`;

/**
 * The browser doesn't run a script of type `text/template`, so this one only holds the countdown's
 * text. `serverFacts` finds it by `J_xtpl` and sets the sale's time on it. The days appear only if
 * `isGTDay` holds.
 */
const banner = `<section class="banner" data-mod-name="${headBanner}">${image("scenes/festival")}
<div class="page-width"><h1>周五产地集市</h1><p>每周五 20:00 开抢 · 满199减50</p>
<div class="J_count_bx"><div class="inner" role="timer"></div>
<script type="text/template" class="J_xtpl">距开抢{{#if isGTDay}}${hand("d", "天")}{{/if}}${hand("h", "时")}${hand("m", "分")}${hand("s", "秒")}</script>
</div></div></section>`;

/**
 * The attribute stands in single quotes because JSON brings double ones, so a fragment's name must
 * not contain a single quote.
 */
const content = `<nav id="navigator" aria-label="楼层">${floors.map(({ id, title }) => `<a href="#${id}">${title}</a>`).join("")}</nav>
${floors
  .map(
    ({ id, title, fragment }) =>
      `<section id="${id}" class="floor page-width" data-mod-name="${goodsFloor}" data-config='${JSON.stringify({ fragment })}'>
${floorHeading(title)}<div class="floor-content">${floorPlaceholder(title)}</div></section>`,
  )
  .join("\n")}`;

const footer = `<footer class="page-footer"><p>
<a id="J_FooterUser" href="${signInUrl}">登录</a><a id="J_FooterUserAction" class="hidden" href="${urls.register}">注册</a><a href="${urls.home}">Lumeria首页</a>
</p><p>© Lumeria</p></footer>`;

// The shell is a static file, so it works out what a server would write: the device, and the next sale.
// The epoch began on a Thursday, 36 hours before a Friday's 20:00 in UTC+8.
const serverFacts = `if (/Android/.test(navigator.userAgent)) document.getElementById("mallPage").className = "mui-global-detector-android";
(function (hourMs) {
  var weekMs = 7 * 24 * hourMs, firstSale = 36 * hourMs;
  var nextSale = new Date(firstSale + Math.ceil((Date.now() - firstSale) / weekMs) * weekMs);
  document.querySelector(".J_xtpl").setAttribute("data-sysSetTime", nextSale.toISOString());
})(3600000);`;

export const activityPage: PageShell = {
  title: "Mall campaign",
  about:
    "A page on TESSEL: global modules, page modules started by data-mod-name, and a banner that counts down.",
  host: mallActivityHost,
  path: activityPath,
  samples: { "As visitors get it": "", "With every sample drawn": "?local-debug=1&cvq-debug" },
  html(tools) {
    // `startTime` isn't among these fields, as it has to be the moment of the visit. The head's
    // script adds it in the browser.
    const config = {
      devId: "m",
      openPushWindow: true,
      openBacktop: true,
      seed: tools.seed([memberBar, goodsFloor]),
    };
    // `serverFacts` runs after the banner's markup, which it changes, and before the banner's
    // module. At 100 hours after the epoch it works out (100 - 36) / 168, rounds that up to 1 and
    // writes 36 + 168 = 204 hours. Exactly at a sale's start it writes that very moment.
    return tools.document({
      title: "周五产地集市 - Lumeria",
      meta: { "data-spm": "a223b" },
      bodyAttributes: { "data-spm": "7742558" },
      styles,
      head: `<script>g_config = ${tools.inline(config)}; g_config.startTime = Date.now();</script>`,
      body: `<script id="vndq-beacon-statora" src="${tools.scripts("tallyx")}" exparams="category=&amp;userid=&amp;statora" async></script>
<div id="mallPage">
${top}
<main>${banner}
${content}</main>
${footer}
</div>
<script>${serverFacts}</script>
<script src="${tools.scripts(...frameworkScripts, headBanner)}"></script>`,
    });
  },
};
