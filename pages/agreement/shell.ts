/*
 * Renders a privacy policy as a static page, with the hidden material for a reminder about its
 * latest revision. The chapters become headings and paragraphs when the document is built. The
 * values for the agreement script stand in hidden fields, and the reminder's text in a hidden
 * block.
 */
import type { PageShell } from "../../build/pages.ts";
import { agreementsHost } from "../../src/shared/settings/content-pages.ts";
import styles from "./shell.css?inline";

/**
 * The id goes into the path and a hidden field, the revision into the visible line and another
 * field; taking them from here keeps the places in step. The reminder's text is written out in the
 * body and has to be changed by hand.
 */
const agreement = { id: "12750", revision: "2.3", title: "Vendaro 隐私政策" };

/** The outline counts from 0, so the introduction comes first. */
const chapters = {
  引言: [
    "我们深知个人信息对您的重要性。本政策说明我们在您使用 Vendaro 的产品与服务时如何收集、使用、保存和共享您的个人信息，以及您可以如何管理这些信息。",
    "请在使用服务前仔细阅读本政策。如有疑问，您可以通过文末的方式与我们联系。",
  ],
  我们收集的信息: [
    "注册账号时，您需要提供手机号码并设置密码。下单时，您需要提供收货人的姓名、地址和联系电话，以便商家发货。",
    "为保障账号与交易安全，我们会记录设备型号、操作系统版本、网络类型和操作日志。位置、相机与相册权限仅在您主动使用相应功能时申请。",
  ],
  我们如何使用信息: [
    "我们使用这些信息完成交易、提供售后服务、识别异常登录，并改进我们的产品。",
    "我们可能根据您的浏览与购买记录推荐商品。您可以随时在隐私设置中关闭个性化推荐，关闭后不影响其他功能。",
  ],
  信息的共享与披露: [
    "我们仅向商家、物流与支付机构提供完成订单所必需的信息，并要求其按照约定的目的处理。",
    "除法律法规另有规定外，未经您单独同意，我们不会公开披露您的个人信息。",
  ],
  信息的保存与保护: [
    "交易记录自交易完成之日起保存三年；浏览记录保存六个月，到期后删除或作匿名化处理。",
    "我们采用加密传输、访问控制和安全审计保护您的信息。发生安全事件时，我们会及时告知您事件的影响与处置措施。",
  ],
  您的权利: [
    "您可以查阅、复制、更正和删除您的个人信息，撤回已经作出的同意，或注销账号。我们将在十五个工作日内处理您的请求。",
    "未满十四周岁的用户，应当在监护人同意后使用我们的服务。",
  ],
  政策更新与联系方式: [
    "本政策发生重大变更时，我们会在页面上显著提示。未经您明确同意，我们不会削减您依据本政策享有的权利。",
    "您可以通过在线客服联系我们的个人信息保护负责人。",
  ],
};

/**
 * The index is the key's place in chapters: 引言 gets chapter-0, 我们收集的信息 chapter-1. Object.entries
 * keeps the written order for such keys, but a key like "2" would jump to the front.
 */
const chapter = ([title, paragraphs]: [string, string[]], index: number) =>
  `<h2 class="setasthetitle" id="chapter-${index}">${title}</h2><p>${paragraphs.join("</p><p>")}</p>`;

export const page: PageShell = {
  title: "Agreement",
  about: "A privacy policy with its outline, and a reminder that shows once for each revision.",
  host: agreementsHost,
  path: `/legal-agreement/${agreement.id}.html`,
  samples: { "With the reminder": "?renderpopup=y", Without: "?renderpopup=n" },
  // The script comes last, so the hidden fields and the reminder are already parsed when it runs.
  html: (tools) =>
    tools.document({
      title: agreement.title,
      styles,
      body: `<main class="agr-content"><h1>${agreement.title}</h1><p class="revision">版本 ${agreement.revision}</p>
${Object.entries(chapters).map(chapter).join("\n")}</main>
<input type="hidden" id="needRemind" value="y">
<input type="hidden" id="revisionNum" value="${agreement.revision}">
<input type="hidden" id="agreementId" value="${agreement.id}">
<div id="remindContentDiv" hidden><h2>隐私政策已更新</h2>
<p>本次更新<b>缩短了浏览记录的保存期限</b>，并补充了关闭个性化推荐的方式，请您留意。</p></div>
<script src="${tools.scripts("agreement")}"></script>`,
    }),
};
