/*
 * Gives the payment site's pages their common frame. sitePage takes a page's own texts and content
 * and returns a shell whose html() sets them between header and footer, with the tracker in the
 * head and the other scripts at the end of the body. The current path runs through the header,
 * where it marks the active link and tells the sign-in host where to return.
 */
import type { PageShell } from "../../../build/pages.ts";
import { signInHost } from "../../../src/shared/settings/account.ts";
import { paymentSiteHost } from "../../../src/shared/settings/payment.ts";
import { mallHomeHost } from "../../../src/shared/settings/sites.ts";
import styles from "../site.css?inline";

export const feesPath = "/fees";

/**
 * The three picked fields pass on to the shell unchanged. The others are used up by sitePage while
 * it builds the document.
 */
interface SitePage extends Pick<PageShell, "title" | "about" | "path"> {
  /**
   * Used in the document's title only; the visible h1 is part of the content.
   */
  heading: string;
  spmB: string;
  /** The script id of the behaviour tracker's build. */
  tracker: string;
  /**
   * Finished markup, inserted without escaping.
   */
  content: string;
}

/**
 * On /fees only the link to /fees gets aria-current. The paths are compared as whole strings, so a
 * trailing slash would break the match.
 */
const navLink = (path: string, current: string, seed: string, label: string) =>
  `<a href="${path}" seed="${seed}"${path === current ? ' aria-current="page"' : ""}>${label}</a>`;

/** The sign-in host leads back to the page. */
const accountUrl = (operation: string, path: string) =>
  `//${signInHost}/member/${operation}.jhtml?redirectURL=https://${paymentSiteHost}${path}`;

/**
 * Starts in the signed-out state. showMember finds the link and the span by id, writes the name
 * into the span's first b element and hides one of the two.
 */
const header = (path: string) => `<header data-aspm="c1"><div class="ui-row">
<a class="brand" href="/" data-aspm-click="d1">Coinvera</a>
<nav aria-label="主导航">${navLink("/", path, "nav-home", "首页")}${navLink(feesPath, path, "nav-fees", "收费标准")}
<a id="sign-in" class="ui-button" href="${accountUrl("login", path)}" seed="to-login">登录</a>
<span id="member" hidden><b></b><a href="${accountUrl("logout", path)}" seed="to-logout">退出</a></span></nav>
</div></header>`;

/**
 * The first link relies on the id of the questions section in the fees page's content.
 */
const footer = `<footer data-aspm="c9" data-aspm-expo><div class="ui-row"><span>© Coinvera</span>
<nav aria-label="更多"><a href="${feesPath}#questions" seed="foot-1">常见问题</a>
<a href="//${mallHomeHost}/" seed="foot-2">Lumeria 商城</a></nav></div></footer>`;

// The scripts follow the content, and each may fail to come: the page can be read without them.
export const sitePage = ({ heading, spmB, tracker, content, ...page }: SitePage): PageShell => ({
  ...page,
  host: paymentSiteHost,
  // The loader's configuration must stand before the tracker's script, which may run as soon as it
  // arrives. The start calls follow the bundle that they need, and check for each global so that a
  // failed download throws nothing.
  html: (tools) =>
    tools.document({
      title: `${heading} - Coinvera`,
      meta: { "data-aspm": "a18", "data-bizType": "paymentSite" },
      head: `<script>window._pathlo_loader_cfg={autoExpo:true}</script>
<script src="${tools.scripts(tracker)}" async crossorigin></script>`,
      styles,
      bodyAttributes: { "data-aspm": spmB },
      body: `${header(page.path)}<main>${content}</main>${footer}
<script src="${tools.scripts("seed-logger", "vezezoruzav")}" crossorigin></script>
<script>window.Tracker&&Tracker.start();window.Vezezoruzav&&Vezezoruzav.sow()</script>
<script src="${tools.scripts("payment-site")}" crossorigin></script>`,
    }),
});
