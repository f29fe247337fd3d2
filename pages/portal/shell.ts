/*
 * Builds the public service portal's home page from two tables of texts. Both go through the same
 * list builder, and the result is complete but for the counters, whose places are marked by ids
 * for a script that runs later.
 */
import type { PageShell } from "../../build/pages.ts";
import { portalHost } from "../../src/shared/settings/content-pages.ts";
import styles from "./shell.css?inline";

const services = {
  消费投诉: "商品质量、价格与售后纠纷，七个工作日内答复。",
  政策咨询: "开店、纳税与用工政策，由主管部门解答。",
  违法举报: "虚假宣传与侵权假冒线索，举报人信息严格保密。",
  意见建议: "对公共服务的建议，每月汇总并公开回应。",
};

/**
 * Shown as a numbered list, so the order of the keys is the order of the procedure.
 */
const steps = {
  提交诉求: "拨打服务热线，或到就近的服务窗口登记。",
  平台受理: "一个工作日内审核，并转交承办单位。",
  限时办理: "承办单位调查处理，进度以短信告知。",
  回访评价: "办结后回访，不满意可申请再次办理。",
};

/**
 * Titles and texts go into the markup unescaped, so they must be plain text without markup
 * characters.
 */
const items = (entries: Record<string, string>) =>
  Object.entries(entries)
    .map(([title, text]) => `<li><h3>${title}</h3><p>${text}</p></li>`)
    .join("");

export const page: PageShell = {
  title: "Public service portal",
  about: "A portal's home page, whose two counters are filled in after it has loaded.",
  host: portalHost,
  path: "/",
  // Until numbers come, the first counter shows a dash and the line of the second stays hidden, so
  // that no sentence appears with a gap in it. The deferred script runs after parsing, when these
  // elements exist.
  html: (tools) =>
    tools.document({
      title: "Civiline 公共服务平台",
      styles,
      body: `<header><b>Civiline 公共服务平台</b><nav><a href="#services">受理范围</a><a href="#steps">办理流程</a></nav></header>
<main><section class="hero"><h1>您的诉求，件件有回音</h1>
<div class="counters"><p>累计访问<span id="platform_access_cnt">—</span>人次</p>
<p id="pcnt1">诉求受理<span>全天候</span>在线</p>
<p id="pcnt2" style="display:none">累计办理诉求<span id="platform_case_cnt"></span>件</p></div></section>
<section id="services"><h2>受理范围</h2><ul>${items(services)}</ul></section>
<section id="steps"><h2>办理流程</h2><ol>${items(steps)}</ol></section></main>
<footer>服务窗口：工作日 9:00–17:00 · 服务热线全天开通</footer>
<script defer src="${tools.scripts("jquery", "portal-counters")}"></script>`,
    }),
};
