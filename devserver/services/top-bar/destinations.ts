// Somewhere for the links and frames of bars, headers and footers to lead.
import { marketplaceHomeHosts } from "../../../src/shared/settings/mall.ts";
import { intranetDomain } from "../../../src/shared/settings/sites.ts";
import * as settings from "../../../src/shared/settings/top-bar.ts";
import { questionsHost } from "../../../src/shared/settings/verification.ts";
import {
  escapeHtml,
  html,
  type Marketplace,
  type Route,
  redirect,
  type ServiceRequest,
} from "../../server/api.ts";
import { nickOf } from "../account/sessions.ts";
import { toSignIn } from "../account/to-sign-in.ts";
import { Carts } from "../cart/carts.ts";
import { smallPage } from "../items/small-page.ts";
import { Members } from "../mall/members.ts";
import { hostsOf } from "./hosts.ts";

const { phoneHosts } = settings;
const [homeHost] = marketplaceHomeHosts;
const homeLink = `<a class="button" href="//${homeHost}/">返回首页</a>`;

const otherSites: [title: string, host: Route["host"], path?: string][] = [
  ["会员中心", hostsOf("member", "membership")],
  ["Prestiv", settings.premiumHost],
  ["交易", hostsOf("trade")],
  ["我的订单", phoneHosts.webApp, "/mlapp/olist.html"],
  ["卖家中心", [...hostsOf("seller", "selling", "serviceMarket"), settings.sellerTrainingHost]],
  ["Wandro", hostsOf("stroll")],
  ["我的足迹", settings.footprintHost],
  ["我的上新", settings.timelineHost],
  ["Vendaro达人", settings.influencerHost],
  ["好物故事", settings.storiesHost],
  ["收藏夹", settings.favoritesHost],
  ["客服中心", settings.customerServiceHost],
  ["问答", questionsHost],
  ["Orvanta", `www.${intranetDomain}`, "/"],
  ["网站导航", homeHost, "/sitemap.php"],
];

/** For a frame: a card in the middle of a transparent page. */
const card = (title: string, words: string) => () =>
  html(`<!doctype html><html lang="zh-CN"><meta charset="utf-8"><title>${title}</title>
<body style="display:grid;font:15px/1.6 system-ui,sans-serif;height:100vh;margin:0;place-content:center">
<main style="background:#fff;border-radius:12px;padding:8px 40px"><h1 style="font-size:20px">${title}</h1><p>${words}</p></main>`);

/**
 * The address is worked out per request, since `urlOf` belongs to the marketplace that is handed
 * to the handler.
 */
const toPhoneHome: Route["handle"] = (_, marketplace) => redirect(marketplace.urlOf(phoneHosts.main, "/"));

export const destinationRoutes: Route[] = [
  { host: hostsOf("account"), path: "/my_vendaro.htm", handle: accountPage },
  { host: phoneHosts.main, path: "/myvendaro/index.html", handle: accountPage },
  { host: phoneHosts.main, path: "/mini/myvendaro/index.html", handle: accountPage },
  { host: homeHost, path: "/m", handle: toPhoneHome },
  { host: [phoneHosts.newHome, phoneHosts.webApp], path: "/", handle: toPhoneHome },
  {
    // Here any name gets in, so registering is signing in.
    host: hostsOf("register"),
    path: "/member/new_register.jhtml",
    // The copy of the request has the home page as its URL, so `toSignIn` sees that address and
    // not the registration page. The rest of the request is kept.
    handle: (request, marketplace) =>
      toSignIn({ ...request, url: new URL(`http://${homeHost}`) }, marketplace),
  },
  {
    host: hostsOf("register"),
    path: "/member/changeNick2B.jhtml",
    handle: card("请修改会员名", "你的会员名已有人使用，修改后才能继续购物。"),
  },
  {
    host: hostsOf("rules"),
    path: "/rulefaces/summon.htm",
    handle: card("卖家规则通知", "你的店铺有一条违规记录待处理。"),
  },
  {
    host: [homeHost, settings.preReleaseContentHost],
    path: "/market/app/site-nav-banner.php",
    handle: card("Vendaro 平板客户端", "大屏逛得更尽兴"),
  },
  ...otherSites.map(([title, host, path = "/*"]) => ({
    host,
    path,
    // These pages differ in their title alone; the link home keeps a visitor from being stranded
    // on them.
    handle: () => smallPage(title, `<section>本机环境没有这个站点的内容。</section>${homeLink}`),
  })),
];

/**
 * Shows a signed-in visitor's points, unread messages and cart count, read at each request from
 * the state that the mall and the cart use. A visitor without a nick is handed to the sign-in with
 * the request unchanged, unlike in registering, so the URL there is still this page's.
 */
function accountPage(request: ServiceRequest, marketplace: Marketplace) {
  const nick = nickOf(request, marketplace);
  if (!nick) return toSignIn(request, marketplace);
  const { points, unreadMessages } = marketplace.state(Members).of(nick);
  // The keys are the labels that the visitor reads, in this order; a further fact needs just
  // another entry here.
  const facts = { 积分: points, 新消息: unreadMessages, 购物车: marketplace.state(Carts).count(nick) };
  const rows = Object.entries(facts).map(([name, value]) => `<div><dt>${name}</dt><dd>${value}</dd></div>`);
  // The page is served on desktop and phone hosts. On the phone's main host the host inside the
  // ready-made link is swapped, so the visitor stays on the phone site; elsewhere the link is used
  // as it is.
  const home = request.url.host === phoneHosts.main ? homeLink.replace(homeHost, phoneHosts.main) : homeLink;
  return smallPage(
    "我的Vendaro",
    `<section><h2>${escapeHtml(nick)}</h2><dl>${rows.join("")}</dl></section>${home}`,
  );
}
