// What the bar's login area shows.
import { element } from "../../../shared/markup";
import { mallHomeHosts, marketplaceLoginHosts, memberCentreHosts } from "../../../shared/settings/mall";
import { safeUrl } from "../../../shared/urls/safe-url";
import { asRecord, asString } from "../../../shared/values/objects";
import type { SiteNavConfig } from "../common/account-urls";
import { isDaily, serviceUrl } from "../common/environment";
import { isInternational, pageConfig } from "../common/page-config";
import type { UserInfo } from "../common/state";
import tool from "./entries/tool";

const homeTitle = "Lumeria首页";

/** The bar may stand in a frame. */
const link = (className: string, href: string | undefined, ...content: (Node | string)[]) =>
  element("a", { class: className, href: safeUrl(href), target: "_top" }, ...content);

/**
 * Returns the element it was given, so it can wrap one in the middle of an expression.
 */
const titled = (made: HTMLElement, title: string) => Object.assign(made, { title });

const logoutLink = (href: string) => Object.assign(link("sn-logout", href, "退出"), { id: "J_Logout" });

/** What stands before the login area: a brand site's logo, the way back home, or nothing. */
export function homeLogo() {
  // The settings are read at each call, so a change made before the login area is written again
  // takes effect.
  const { brandSiteInfo, showSiteNavLogo } = pageConfig();
  const { brandSiteUrl, brandSiteName } = asRecord(brandSiteInfo);
  const homeUrl = serviceUrl(mallHomeHosts, "/");
  // Both the address and the name are needed. A brand site's logo comes before the plain link
  // home, whatever `showSiteNavLogo` says.
  if (brandSiteUrl && brandSiteName) {
    const name = asString(brandSiteName);
    return element(
      "p",
      { id: "simple-logo", class: "sn-simple-logo" },
      element("a", { class: "sn-simple-logo-link", href: homeUrl, title: homeTitle }, homeTitle),
      element("a", { class: "sn-simple-logo-shop", href: safeUrl(brandSiteUrl), title: name }, name),
    );
  }
  // Site-nav's `init` sets this on all pages but the front page. There, unless the page sets it
  // itself, the caller gets `undefined` and inserts nothing.
  if (!showSiteNavLogo) return undefined;
  return element(
    "p",
    { class: "sn-back-home" },
    element("i", { class: "mui-global-iconfont", "aria-hidden": "true" }, "\u{F012B}"),
    element("a", { href: homeUrl }, homeTitle),
  );
}

/**
 * The pieces are returned loose, for `fill` to put into the login area. The way out leads to the
 * marketplace's login hosts, unlike the one in `greeting`, which comes from the toolkit.
 */
export const subAccountGreeting = (nick: string) => [
  "您好，",
  element("span", { class: "sn-user-nick" }, nick),
  logoutLink(serviceUrl(marketplaceLoginHosts, "/member/logout.jhtml")),
];

/**
 * Shown when the login status says that nobody is signed in. International pages get no link for
 * registering.
 */
export function invitation({ registerServer }: SiteNavConfig) {
  const loginLink = link("sn-login", tool.getLoginUrl(), "请登录");
  if (isInternational()) return [element("em", {}, "喵，欢迎来Lumeria Global"), loginLink];
  // The register address must have no query of its own, because the mark for the daily environment
  // is added with a question mark.
  const registerUrl = registerServer + (isDaily() ? "?isDaily=1" : "");
  return [element("em", {}, "喵，欢迎来Lumeria"), loginLink, link("sn-register", registerUrl, "免费注册")];
}

/** What depends on the member's details is hidden until they come. */
export function greeting({ displayNick = "" }: UserInfo, { spaceServer }: SiteNavConfig) {
  const centre = isDaily() ? serviceUrl(memberCentreHosts) : spaceServer;
  // In the daily environment this gives the host followed by `/vip/index.htm?t=` and the time in
  // milliseconds; elsewhere the time follows `spaceServer` directly. The changing number makes the
  // address differ from one greeting to the next.
  const centreUrl = `${centre}${isDaily() ? "/vip/index.htm" : ""}?t=${Date.now()}`;
  const nickLink = link("j_Username j_UserNick sn-user-nick", centreUrl);
  // It is escaped already.
  nickLink.innerHTML = displayNick;
  // The title is taken from the link's text after its markup has been set, so a name stored as
  // `A&amp;B` gets the title `A&B`. Setting the title from `displayNick` would show the escapes.
  return [
    element(
      "span",
      { class: "sn-welcome-info" },
      "Hi，",
      titled(nickLink, nickLink.text),
      link("j_Identity sn-identity hidden", undefined),
      titled(link("j_MemberLevel sn-member-level hidden", centreUrl), "会员中心"),
      link(
        "j_Point sn-point hidden",
        `${centre}/point/all?from=top&scm=1027.1.1.4`,
        "积分",
        element("em", { class: "j_PointValue sn-point-value" }, 0),
      ),
    ),
    messageGroup(centre),
    messageBox(),
    element("span", { class: "sn-welcome-info" }, logoutLink(tool.getLogoutUrl())),
  ];
}

/**
 * Stays hidden until `showMemberDetails` has a usable count. The 0 is only a placeholder, and the
 * link's address is replaced when there is a new message with an address of its own.
 */
const messageGroup = (centre: string) =>
  element(
    "span",
    { class: "j_Message hidden sn-message-cont" },
    element(
      "span",
      { class: "j_MessageCont" },
      link(
        "j_MessageText sn-all-msg menu-hd",
        `${centre}/message/lumeriaer?spm=3.1000473.0.4.equqSK&from=messagebox&scm=1027.1.1.5`,
        "消息",
        element("em", { class: "j_MessageNum sn-msg-num" }, 0),
      ),
    ),
  );

const messageBox = () =>
  element(
    "span",
    // Pages know it under this spelling.
    { class: "sn-msg-box j_MesssageBox hidden" },
    element("i", { class: "sn-msg-hd" }),
    element(
      "span",
      { class: "sn-msg-bd" },
      element("a", { class: "j_MessageTitle sn-msg-title", href: "#" }, "加入积分聚乐部"),
      element("b", { class: "j_CloseMessage sn-msg-close" }, "×"),
    ),
  );
