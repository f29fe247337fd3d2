/*
 * Fills the top bar's login slot: members get a head and an account panel, guests get links to log
 * in and register. The elements are built at once, with a blank picture and a card that hasn't
 * loaded. The exported `render` later gives the picture its address, loads the card and records
 * the action. It works on the same picture and card objects that were placed in the panel, so
 * nothing is built again.
 */
import { type Content, element, fill } from "../../../shared/markup";
import { avatarHost } from "../../../shared/settings/top-bar";
import { secureScheme } from "../../../shared/settings/url-parts";
import { appendQuery } from "../../../shared/urls/query";
import { asString } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import type { PartRecord, TopBar } from "../kernel";
import { arrow, block, link } from "../menus/elements";
import { getNick, getTag } from "../util/cookies";
import { recordAction } from "../util/requests";
import { fromBarQuery, productionUrl, siteUrl } from "../util/urls";
import { createPrivilegeCard, levelBadge } from "./privilege-card";

const name = "fn-login-info";

/** Tags that aren't member levels. */
const tags = { withoutLevel: -1, newMember: 0, notActivated: 7 };

const spacePath = `/my_vendaro.htm?${fromBarQuery}`;
const blankImage = "data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==";

const avatarUrl = (size: number) =>
  `//${avatarHost}/avatar/getAvatar.do?userNick=${getNick(true)}&width=${size}&height=${size}&type=sns`;

const avatar = (size: number, src: string) =>
  element("img", { src, width: size, height: size, alt: `${getNick()}的头像` });

const line = (attributes: Record<string, string>, ...content: Content[]) =>
  element("p", attributes, ...content);

export function startLoginInfo(bar: TopBar) {
  const slot = bar.util.$(bar.isLogin ? "J_LoginInfo" : "J_LoginInfoHd");
  if (!slot) throw new Error("The bar has no login slot");
  const urls = accountUrls(bar);
  const picture = avatar(80, blankImage);
  const card = createPrivilegeCard();

  if (bar.isLogin) fill(slot, memberHead(bar), memberBody(urls.logoutUrl, picture, card));
  else fill(slot, link(urls.loginUrl, { class: "h" }, "亲，请登录"), " ", link(urls.regUrl, {}, "免费注册"));

  function render() {
    picture.src = avatarUrl(80);
    card.load();
    recordAction("/vndqvip.5.6");
    return true;
  }
  bar.set(name, { exports: { ...urls, render }, cbRender: "render" });
}

/**
 * `startLoginInfo` calls this before it sets its own record under the same name, so what is read
 * here are the page's settings.
 */
export function accountUrls(bar: TopBar) {
  // The page's settings, from `writeLoginInfo`.
  const { loginServer, loginUrl, logoutUrl, redirectUrl }: PartRecord = bar.get(name) ?? {};
  const server = siteUrl("login", "");
  const isLoginPage = /^[^?#]+\/member\/login\.jhtml$/i.test(location.href);
  // The login page isn't used as the address to return to, or a login would lead back to the form.
  // A `redirectUrl` from the settings takes precedence on any page.
  const back = `redirectURL=${encodeText(redirectUrl || (isLoginPage ? "" : location.href))}`;
  // For login and logout, a complete URL from the settings comes first, then the configured server
  // with the standard path, then the default site. The return address is appended in each case.
  return {
    loginUrl: appendQuery(
      asString(loginUrl) || `${loginServer || secureScheme + server}/member/login.jhtml?f=top`,
      back,
    ),
    logoutUrl: appendQuery(
      asString(logoutUrl) || `${loginServer || server}/member/logout.jhtml?f=top&out=true`,
      back,
    ),
    regUrl: `http:${siteUrl("register", "/member/new_register.jhtml?from=vndqtop&ex_info=&ex_sign=")}`,
  };
}

function badgeOfTag(path: string) {
  const tag = getTag();
  // The two tests are explicit because 0 is a valid tag: it gets a badge, while -1 and NaN give
  // false, which leaves the badge out.
  return tag !== tags.withoutLevel && !Number.isNaN(tag) && levelBadge(tag, path);
}

function memberHead({ isMobile }: TopBar) {
  // On mobile the avatar stands in the head without a link and has its address from the start,
  // unlike the panel's picture, which waits for `render`.
  const identity = isMobile
    ? [avatar(30, avatarUrl(30))]
    : [link(siteUrl("account", spacePath), { class: "login-info-nick" }, getNick()), badgeOfTag("/")];
  return block("menu-hd", ...identity, arrow("账号"));
}

function memberBody(logoutUrl: string, picture: Element, card: ReturnType<typeof createPrivilegeCard>) {
  const tag = getTag();
  // Tags 0 and -1 lead to the beginner's guide and also show the gift link further down. Tag 7
  // leads to activation. Any other value, NaN included, leads to the privileges page.
  const isNew = tag === tags.newMember || tag === tags.withoutLevel;
  const [powerPath, powerTitle] = isNew
    ? ["/newuser/guide.htm?ad_id=&am_id=1301066543d8134877ba&cm_id=&pm_id=", "新手购物入门教学"]
    : tag === tags.notActivated
      ? ["/vip_club.htm", "立刻激活我的身份"]
      : ["/privilege/privilege_detail.htm", "查看我的会员特权"];
  // These elements belong to the card and are placed in the panel below. Filling them now gives
  // them content before `render` calls `card.load`.
  fill(card.level, badgeOfTag("/growth_info.htm"));
  fill(card.count, powerTitle);

  const info = block(
    "user-info",
    line(
      { class: "user-operate" },
      link(siteUrl("member", "/member/fresh/account_security.htm"), {}, "账号管理"),
      element("span", { class: "site-nav-pipe", "aria-hidden": "true" }, "|"),
      link(logoutUrl, {}, "退出"),
    ),
    card.level,
    line({}, link(siteUrl("membership", powerPath), {}, card.count)),
    isNew && line({}, link(siteUrl("membership", "/newuser/newGift.htm"), {}, "快去领新人礼金!")),
  );
  const portrait = link(
    productionUrl("account", spacePath),
    { id: "J_UserAvatar", class: "user-avatar" },
    picture,
  );
  return block("menu-bd", block("menu-bd-panel", portrait, info, card.tip, card.medals));
}
