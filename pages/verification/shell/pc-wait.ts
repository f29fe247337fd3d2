/*
 * Builds the notice shown when too many visitors come at once. Its text and links are plain markup
 * from a table of addresses, so they work without any script. The containers `qrcode` and
 * `feedback` are sent empty, and one script element at the end of the body loads the page's code.
 */
import type { PageShell } from "../../../build/pages.ts";
import { marketplaceCartHost, marketplaceHomeHosts } from "../../../src/shared/settings/mall.ts";
import { mallHomeHost } from "../../../src/shared/settings/sites.ts";
import { searchHost } from "../../../src/shared/settings/top-bar.ts";
import {
  myMarketplaceHost,
  questionsHost,
  verificationCdnHost,
  verificationImageFolder,
} from "../../../src/shared/settings/verification.ts";
import styles from "../pc-wait.css?inline";
import { trackerScripts } from "./tracker-scripts.ts";

/**
 * `questions` needs its closing slash: the form's action is made by adding `search` directly to
 * it.
 */
const urls = {
  home: `//${marketplaceHomeHosts[0]}/`,
  account: `//${myMarketplaceHost}/my_vendaro.htm`,
  cart: `//${marketplaceCartHost}/cart.htm`,
  search: `//${searchHost}/search`,
  mall: `//${mallHomeHost}/`,
  questions: `//${questionsHost}/`,
};

/**
 * The keys are the visible texts, shown in the order written. A text can therefore stand only once
 * in a call, as a repeated key would replace the earlier address. Texts and addresses go in
 * unescaped and must be valid HTML.
 */
const links = (urlsByText: Record<string, string>) =>
  Object.entries(urlsByText)
    .map(([text, url]) => `<a href="${url}">${text}</a>`)
    .join("");

export const pcWaitPage: PageShell = {
  title: "Wait notice for PCs",
  about: "The marketplace's error page for times when too many come at once.",
  host: verificationCdnHost,
  path: "/punish/wait-pc.html",
  device: "desktop",
  samples: { "With an identifier": "?uuid=5f0c2a9e7b1d4c38a6e0f3b92d7c8e41", Without: "" },
  // `document` is the tool that builds the page, not the browser's object. The script isn't
  // deferred, but it stands behind the markup, so the elements above exist when it runs. The names
  // passed to `scripts` keep their order, with the page's own script last, after the QR code and
  // the trackers. The link to more reasons and the question form are sent `hidden`.
  html: ({ document, scripts }) =>
    document({
      title: "系统正忙 - Vendaro",
      meta: { robots: "noindex" },
      styles,
      body: `<nav class="site-nav" aria-label="网站导航"><div>
${links({ Vendaro首页: urls.home, 我的Vendaro: urls.account, 购物车: urls.cart, Lumeria: urls.mall })}
</div></nav>
<header><a href="${urls.home}"><img src="${verificationImageFolder}logo-vendaro.svg" alt="Vendaro" height="36"></a></header>
<main class="error-page">
<img src="${verificationImageFolder}busy.svg" alt="" width="280" height="200">
<div class="error-notice">
<h1>亲，小二正忙</h1>
<h2>可能因为：</h2>
<p class="reason">前方拥堵</p>
<p>请稍后再访问试试~</p>
<div hidden>
<a href="${urls.questions}">了解更多原因&raquo;</a>
<form action="${urls.questions}search"><input name="q" aria-label="问题" placeholder="直接描述问题"><button>寻找答案</button></form>
</div>
<p class="ways-on">${links({ 返回首页: urls.home, 我的Vendaro: urls.account, 搜索宝贝: urls.search })}</p>
</div>
<div class="identifier"><div id="qrcode"></div><div id="feedback"></div></div>
</main>
<footer><p>${links({ Vendaro: urls.home, Lumeria: urls.mall, 帮助中心: urls.questions })}</p><p>© Vendaro</p></footer>
<script src="${scripts("qrcode", ...trackerScripts, "punishpage-pc-wait")}" crossorigin></script>`,
    }),
};
