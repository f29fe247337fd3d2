/*
 * Builds the content of the fees page: the tariff table, a calculator and the common questions.
 * The table and the calculator's options are both made from `tariffs`, the list with which the
 * site's script also works out fees.
 */
import { asYuan, type Tariff, tariffs } from "../tariffs.ts";

const questions = [
  ["购物付款收费吗？", "不收费。在 Vendaro 和 Lumeria 购物时，买家只需支付商品价格。"],
  ["退款时服务费会退回吗？", "会。服务费按退款金额的比例，随货款一起原路退回。"],
  ["超过到账时间还没收到怎么办？", "节假日可能顺延。银行退回的款项会连同服务费回到你的余额。"],
];

/**
 * A rate of 6 per mille reads 0.6%, and a minimum of 10 cents reads ¥0.10; a zero gives 免费 or a
 * dash. The row's id is the target of the home page's service links.
 */
const tariffRow = ({ id, name, perMille, minFeeCents, arrival }: Tariff) =>
  `<tr id="${id}"><th scope="row">${name}</th><td>${perMille ? `${perMille / 10}%` : "免费"}</td>
<td>${minFeeCents ? asYuan(minFeeCents) : "—"}</td><td>${arrival}</td></tr>`;

/**
 * Numbers start at 1, so the first question is question-1 and d1. Reordering the questions
 * renumbers them.
 */
const question = ([title, answer]: string[], index: number) =>
  `<details class="ui-card"><summary seed="question-${index + 1}" data-aspm-click="d${index + 1}">${title}</summary><p>${answer}</p></details>`;

/**
 * The options must keep the order of `tariffs`, since the script finds the tariff by the selected
 * index. The fieldset starts disabled, and the script enables it once its listener is in place.
 */
export const feesContent = `<section class="ui-block" data-aspm="c2" data-aspm-expo><h1>收费标准</h1>
<div class="ui-card"><table><thead><tr>${["服务", "费率", "单笔最低", "到账时间"].map((name) => `<th scope="col">${name}</th>`).join("")}</tr></thead>
<tbody>${tariffs.map(tariffRow).join("")}</tbody></table></div></section>
<section class="ui-block" data-aspm="c3" data-aspm-expo><h2 id="calculator-title">算一算</h2>
<fieldset id="calculator" class="ui-card" aria-labelledby="calculator-title" disabled>
<label>服务<select name="service" data-aspm-click="d1">${tariffs.map(({ name }) => `<option>${name}</option>`).join("")}</select></label>
<label>金额（元）<input name="amount" type="number" inputmode="decimal" min="0.01" max="1000000" step="0.01" value="1000" required data-aspm-click="d2"></label>
<output>计算器尚未加载，请参考上表。</output></fieldset></section>
<section id="questions" class="ui-block" data-aspm="c4" data-aspm-expo><h2>常见问题</h2>${questions.map(question).join("")}</section>`;
