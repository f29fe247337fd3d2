/*
 * Builds the demand page as strings: small helpers and constants make the form and the rules
 * dialog when the module loads, and `page.html` joins them once it is given the tools. The markup
 * holds no behaviour of its own. Scripts find their places in it by id and by `data-` attributes,
 * so a renamed id or field must be changed on both sides. What a visitor can read is there before
 * the one deferred script runs, and the send button stays disabled until then.
 */
import { escapeHtml } from "../../build/escape.ts";
import type { PageShell, PageTools } from "../../build/pages.ts";
import { reportStartFailure, watchForBlankPage } from "../../src/loader/shell.ts";
import { serviceMarketHost } from "../../src/shared/settings/content-pages.ts";
import { budgets, categories } from "./data-types.ts";
import styles from "./shell.css?inline";

/**
 * `name` becomes the input's id, its form name and the label's target, so it must be unique on the
 * page. All three arguments go in as they are: they must already be valid HTML, with the quotes in
 * `attributes` closed.
 */
const field = (name: string, label: string, attributes: string) =>
  `<div class="control-group"><label for="${name}">${label}</label>
<div class="controls"><input type="text" id="${name}" name="${name}" ${attributes}></div></div>`;

/**
 * A `label` element can belong to one control only, so a set of controls gets its accessible name
 * from `aria-label` on the group. The visible `span` isn't tied to them.
 */
const group = (label: string, controls: string) =>
  `<div class="control-group" role="group" aria-label="${label}"><span>${label}</span><div class="controls">${controls}</div></div>`;

/**
 * Takes its arguments in two steps so that the result can go straight into `map`; the index that
 * `map` also passes is ignored. The value is both what is sent and what is shown: `choice("radio",
 * "mode")("远程")` sends `mode=远程`.
 */
const choice = (type: "checkbox" | "radio", name: string) => (value: string) =>
  `<label class="${type}-pretty"><input type="${type}" name="${name}" value="${value}" data-rules="required"><span>${value}</span></label>`;

/**
 * Menu links are no form controls, so the hidden input carries the choice under the name `budget`.
 * It starts without a value, which `required` turns down until something is chosen.
 * `autocomplete="off"` keeps a browser from restoring an old value while the button again reads
 * 请选择预算.
 */
const budgetDropdown = `<div class="korb-dropdown select"><div class="dropdown-inner">
<button type="button" class="korb-btn" data-toggle="dropdown" aria-expanded="false"><i class="caret"></i><span>请选择预算</span></button>
<input type="hidden" autocomplete="off" name="budget" data-rules="required" data-empty-msg="请选择">
<ul class="korb-dropdown-menu" role="menu">${budgets
  .map((budget) => `<li role="none"><a role="menuitem" href="#" value="${budget}">${budget}</a></li>`)
  .join("")}</ul></div></div>`;

/**
 * The tree isn't a form control either, so a hidden input holds the area. The notice for a failed
 * load is in the markup from the start, hidden by its inline style. Its button needs
 * `type="button"`, since it stands inside the form and would otherwise submit it.
 */
const areaTree = `<span id="area-tree" data-toggle="tree" data-src="/api/areas" data-key="parent"></span>
<input type="hidden" autocomplete="off" name="area" data-rules="required" data-empty-msg="请选择">
<span id="area-notice" role="status" style="display:none">地区加载失败 <button type="button" class="korb-btn">重试</button></span>`;

/**
 * Rules are joined with `|`, so a title must be there and have 4 to 30 characters. The email has
 * no `required` and may stay empty, while the time starts at 10:00 and is filled in without any
 * action. The link to the rules stands outside the checkbox's label, so that a click on it doesn't
 * tick the box. As the only submit button is disabled, the Enter key can't send the form either.
 */
const form = `<form id="demand-form" class="korb-form">
${field("title", "需求标题", 'placeholder="例如：新品主图拍摄 20 张" data-rules="required|minlength=4|maxlength=30"')}
${group("服务类型", categories.map(choice("checkbox", "category")).join(""))}
${group("预算", budgetDropdown)}
${group("所在地区", areaTree)}
${group("服务方式", ["远程", "上门"].map(choice("radio", "mode")).join(""))}
${field("mobile", "手机号码", 'autocomplete="tel" data-rules="required|mobile"')}
${field("email", "邮箱（选填）", 'autocomplete="email" data-rules="email"')}
${field("time", "方便联系的时间", 'value="10:00" autocomplete="off" data-toggle="timepicker" data-rules="required|time"')}
<div class="control-group"><div class="controls">${choice("checkbox", "agreed")("我同意发布规则")}
<a href="#rules" data-toggle="modal" data-width="normal">查看规则</a></div></div>
<div class="control-group"><div class="controls"><button class="korb-btn btn-primary btn-large" disabled>发布需求</button></div></div>
</form>`;

/**
 * The id is the target of two links, one in the form and one in the header's menu, and the page
 * script listens for `show` and `hide` on the same element. `tabindex="-1"` lets scripts move the
 * focus into the dialog without adding a stop for the Tab key.
 */
const rulesDialog = `<div id="rules" class="korb-modal hide fade" tabindex="-1" role="dialog" aria-labelledby="rules-title">
<div class="modal-dialog"><div class="modal-content">
<div class="modal-header"><button type="button" class="korb-close" data-dismiss="modal" aria-label="关闭">×</button>
<h2 id="rules-title" class="modal-title">发布规则</h2></div>
<div class="modal-body"><ol><li>需求应当真实、明确，不得包含违法或侵权内容。</li>
<li>您的联系方式仅提供给参与报价的认证服务商。</li><li>选定服务商之前，您可以随时撤回需求。</li></ol></div>
<div class="modal-footer"><button type="button" class="korb-btn btn-primary btn-large" data-ok="modal">知道了</button></div>
</div></div></div>`;

/**
 * Puts a copy in the place of a style sheet that hangs. One that a script has added holds up neither what follows nor
 * the page's script.
 */
const stopWaitingForStyles = `setTimeout(function () {
  var link = document.querySelector("link[rel=stylesheet]");
  if (link && !link.sheet) link.replaceWith(link.cloneNode());
}, 5000);`;

/** In the head, a style sheet that hangs would keep even the error notice from being painted. */
const kitStyles = ({
  styles,
}: PageTools) => `<script>${watchForBlankPage("main")}${stopWaitingForStyles}</script>
<link rel="stylesheet" href="${styles("@orvq/korb/index.css")}">`;

/** Without the script there is no list, and the form can't be sent. */
const giveUp = escapeHtml(`document.getElementById("root").textContent = ""; ${reportStartFailure}`);

export const page: PageShell = {
  title: "Service market",
  about: "Merchants post what they need done: the widget kit's form controls, paged list and dialogs.",
  host: serviceMarketHost,
  path: "/demands",
  device: "desktop",
  // The style sheet opens the body's root rather than the head, and the script stands outside the
  // root, so emptying the root on failure doesn't remove the element whose handler is running.
  // `giveUp` contains double quotes and sits in a double-quoted attribute, which is why it was
  // escaped. In the bundle, jQuery and the kit must come before the page's script, which uses both
  // as soon as it runs.
  html: (tools) =>
    tools.document({
      title: "需求大厅 - Vendaro 服务市场",
      viewport: "width=1240",
      styles,
      body: `<div id="root">${kitStyles(tools)}
<header><div><h1>服务市场 · 需求大厅</h1>
<div class="korb-dropdown"><button type="button" class="korb-btn" data-toggle="dropdown" data-trigger="hover" aria-expanded="false"><i class="caret"></i>帮助</button>
<ul class="korb-dropdown-menu" role="menu"><li role="none"><a role="menuitem" href="#rules" data-toggle="modal" data-width="normal">发布规则</a></li></ul></div></div></header>
<main><div id="escrow-notice" class="korb-msg remember hide"><button type="button" class="korb-close" data-dismiss="msgs" aria-label="不再提示">×</button>
<div class="msg-con">平台担保交易：验收满意后再付款。请勿与服务商私下转账。</div><i class="msg-icon"></i></div>
<section><h2>发布需求</h2>${form}</section>
<section><h2>最新需求</h2><label class="checkbox-pretty filter"><input type="checkbox" id="own-only" autocomplete="off"><span>只看我发布的</span></label>
<ul id="demands"><li class="notice">正在加载…如果一直没有内容，请刷新页面</li></ul><nav id="pages" aria-label="分页"></nav></section></main>
${rulesDialog}</div>
<script defer src="${tools.scripts("jquery", "korb", "service-market-page")}" onerror="${giveUp}"></script>`,
    }),
};
