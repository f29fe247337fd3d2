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

const [homeHost] = marketplaceHomeHosts;

const links = (hosts: Record<string, string>) =>
  Object.entries(hosts)
    .map(([text, host]) => `<a href="//${host}/">${text}</a>`)
    .join("");

export const pcWaitPage: PageShell = {
  title: "Wait notice for PCs",
  about: "The marketplace's error page for times when too many come at once.",
  host: verificationCdnHost,
  path: "/punish/wait-pc.html",
  device: "desktop",
  samples: { "With an identifier": "?uuid=5f0c2a9e7b1d4c38a6e0f3b92d7c8e41", Without: "" },
  html: ({ document, scripts }) =>
    document({
      title: "系统正忙 - Vendaro",
      meta: { robots: "noindex" },
      styles,
      body: `<nav class="site-nav" aria-label="网站导航"><div>
${links({ Vendaro首页: homeHost, 我的Vendaro: myMarketplaceHost, 购物车: marketplaceCartHost, Lumeria: mallHomeHost })}
</div></nav>
<header><a href="//${homeHost}/"><img src="${verificationImageFolder}logo-vendaro.svg" alt="Vendaro" height="36"></a></header>
<main class="error-page">
<img src="${verificationImageFolder}busy.svg" alt="" width="280" height="200">
<div class="error-notice">
<h1>亲，小二正忙</h1>
<h2>可能因为：</h2>
<p class="reason">前方拥堵</p>
<p>请稍后再访问试试~</p>
<div hidden>
<a href="//${questionsHost}/">了解更多原因&raquo;</a>
<form action="//${questionsHost}/search"><input name="q" aria-label="问题" placeholder="直接描述问题"><button>寻找答案</button></form>
</div>
<p class="ways-on">${links({ 返回首页: homeHost, 我的Vendaro: myMarketplaceHost, 搜索宝贝: searchHost })}</p>
</div>
<div class="identifier"><div id="qrcode"></div><div id="feedback"></div></div>
</main>
<footer><p>${links({ Vendaro: homeHost, Lumeria: mallHomeHost, 帮助中心: questionsHost })}</p><p>© Vendaro</p></footer>
<script src="${scripts("qrcode", ...trackerScripts, "punishpage-pc-wait")}" crossorigin></script>`,
    }),
};
