/*
 * Builds a console page from two tables of fixed data: `apps` becomes table rows and `products`
 * becomes lists by family, both when `html` is called. Icons are only references to symbols by id,
 * and nothing is drawn for them until such symbols are in the document. All text is in the markup,
 * so it can be read before the deferred scripts run.
 */
import type { PageShell } from "../../build/pages.ts";
import { consoleAccountHost, consoleHomeHost } from "../../src/shared/settings/content-pages.ts";
import styles from "./shell.css?inline";

/**
 * Hidden from screen readers, as the text beside each icon already says what it stands for. An id
 * without a matching symbol leaves an empty space and raises no error.
 */
const icon = (id: string) => `<svg aria-hidden="true"><use xlink:href="#${id}"/></svg>`;

/**
 * Each row holds name, icon id, platform, active users and new users, in the order in which
 * `appRow` takes them apart. `as const` keeps the rows tuples of fixed length. The numbers are
 * strings, already grouped by thousands.
 */
const apps = [
  ["鲜果到家", "icon-a-native_huaban1", "原生应用", "128,406", "3,912"],
  ["鲜果到家小程序", "icon-a-coinveraxiaochengxu_huaban1", "小程序", "46,220", "1,577"],
  ["果园消消乐", "icon-logo_kuaiyouxi-wudi", "快游戏", "18,935", "864"],
  ["会员活动页", "icon-logo_H5", "H5", "9,071", "2,308"],
] as const;

/**
 * The inner keys are the ends of icon ids, so renaming one changes its icon: `push` is drawn with
 * `stlz-push`. Families and products appear in the order written here.
 */
const products = {
  统计分析: {
    "app-analytics": "移动统计",
    "web-analytics": "网站统计",
    "mini-analytics": "小程序统计",
    "game-analytics": "游戏统计",
    "push-analytics": "推送分析",
  },
  质量与安全: {
    "app-monitor": "应用性能监控",
    "web-monitor": "网页性能监控",
    verification: "智能认证",
    workbench: "开发者工作台",
  },
  用户增长: {
    push: "消息推送",
    "deep-link": "智能超链",
    share: "社会化分享",
    recommendation: "智能推荐",
    "text-messages": "短信服务",
  },
  数据服务: {
    "customer-data": "客户数据平台",
    "data-services": "数据开放平台",
    "data-bank": "数据银行",
    finance: "金融风控",
  },
  营销: { "ad-tracking": "广告监测", "outdoor-media": "户外媒体", marketing: "营销自动化" },
};

const appRow = ([name, iconId, platform, active, added]: (typeof apps)[number]) =>
  `<tr><th scope="row">${name}</th><td>${icon(iconId)}${platform}</td><td>${active}</td><td>${added}</td></tr>`;

/**
 * Takes one entry of `products`. For 营销 it gives a heading and three items, the first with the
 * icon `stlz-ad-tracking` and the text 广告监测.
 */
const family = ([title, members]: [string, Record<string, string>]) =>
  `<div><h3>${title}</h3><ul>${Object.entries(members)
    .map(([id, name]) => `<li>${icon(`stlz-${id}`)}${name}</li>`)
    .join("")}</ul></div>`;

export const page: PageShell = {
  title: "Statlynx console",
  about: "A developer console with the customer-care widget, the certification check and both icon sprites.",
  host: consoleHomeHost,
  path: "/",
  device: "desktop",
  samples: { Certified: "?account=demo", "Not yet certified": "?account=newcomer" },
  // The `account` of the samples isn't read here: both get the same markup, and any difference has
  // to come from the scripts.
  html: (tools) =>
    tools.document({
      title: "工作台 - Statlynx",
      viewport: "width=1120",
      styles,
      body: `<header><b>${icon("icon-logo")}Statlynx</b>
<a href="//${consoleAccountHost}/info">${icon("icon-a-yonghu_huaban1")}账号中心</a></header>
<main><h1>工作台</h1>
<section><h2>我的应用</h2><table>
<thead><tr><th>应用</th><th>平台</th><th>昨日活跃用户</th><th>昨日新增用户</th></tr></thead>
<tbody>${apps.map(appRow).join("")}</tbody></table></section>
<section><h2>全部产品</h2><div class="families">${Object.entries(products).map(family).join("")}</div></section>
</main>
<script defer src="${tools.scripts("icon-sprite", "logo-sprite", "console-page")}"></script>`,
    }),
};
