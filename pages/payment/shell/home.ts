/*
 * Builds the content of the payment site's home page: an opening block, the service cards and the
 * safety promises. It is a constant string, made when the module loads, which the shell passes to
 * sitePage.
 */
import { feesPath } from "./layout.ts";

/**
 * Each id must also be the id of a tariff, because the card links to that row of the fees table.
 */
const services = [
  { id: "transfer", sign: "转", name: "转账给好友", text: "输入手机号即可转账，即时到账，不收服务费。" },
  { id: "withdraw", sign: "提", name: "提现到银行卡", text: "支持两百多家银行，最快两小时内到账。" },
  { id: "merchant", sign: "收", name: "商家收款", text: "一个收款码，线上线下通用，次日自动结算。" },
  { id: "abroad", sign: "汇", name: "跨境汇款", text: "汇率提前锁定，每一步进度都查得到。" },
];

const promises = [
  ["担保交易", "确认收货之前，货款由 Coinvera 保管。"],
  ["实时风控", "每一笔付款都经过核验，异常交易即时拦截。"],
  ["被盗全赔", "账户资金被盗，核实后全额赔付。"],
];

/**
 * The card for transfer leads to /fees#transfer and carries service=transfer as its parameter. The
 * sign is decoration, so it is hidden from screen readers.
 */
const serviceCard = ({ id, sign, name, text }: (typeof services)[number]) =>
  `<a class="ui-card" href="${feesPath}#${id}" data-aspm-expo data-aspm-param="service=${id}">
<span class="sign" aria-hidden="true">${sign}</span><h3>${name}</h3><p>${text}</p></a>`;

/**
 * The receipt is a drawing made of text. It is hidden from screen readers, which would otherwise
 * read out a payment that never took place.
 */
export const homeContent = `<section class="hero" data-aspm="c2" data-aspm-expo><div class="ui-row"><div>
<h1>安心支付，简单生活</h1><p>购物、转账、收款，一个账户就够了。每一笔费用，事先都写得清清楚楚。</p>
<a class="ui-button" href="${feesPath}" seed="see-fees" data-aspm-click="d1">查看收费标准</a></div>
<div class="receipt" aria-hidden="true"><span class="sign">✓</span>支付成功<b>¥128.00</b><small>Lumeria 商城 · 担保交易</small></div>
</div></section>
<section id="services" class="ui-block" data-aspm="c3" data-aspm-expo><h2>我们的服务</h2>
<div class="ui-grid">${services.map(serviceCard).join("")}</div></section>
<section id="safety" class="ui-block" data-aspm="c4" data-aspm-expo><h2>资金安全</h2>
<div class="ui-grid">${promises.map(([name, text]) => `<div class="ui-card"><h3>${name}</h3><p>${text}</p></div>`).join("")}</div></section>`;
