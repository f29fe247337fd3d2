/*
 * Shows an order for confirmation, places it, and shows the result. The query is the only
 * description of an order until it is placed: `readOrder` checks it and works out the bill on the
 * GET and again on the POST, so a change of stock or coupon in between counts. `place` then stores
 * the order under a new number, and the placed page reads it back from the shared `Orders` state.
 * Sign-in comes first, because coupons and orders belong to a nick.
 */
import { mallHomeHost } from "../../../src/shared/settings/sites.ts";
import { asRecord, asString } from "../../../src/shared/values/objects.ts";
import { parseJson } from "../../../src/shared/values/parse-json.ts";
import { escapeHtml, type Marketplace, redirect, type ServiceRequest, siteOf } from "../../server/api.ts";
import { nickOf } from "../account/sessions.ts";
import { fullName, savedAddresses } from "../areas/areas.ts";
import { Catalog } from "../items/catalog.ts";
import { sellerOf } from "../items/detail-data.ts";
import { smallPage } from "../items/small-page.ts";
import { billOf, checkPurchase, Refusal } from "./purchase.ts";
import { Coupons, type Order, Orders } from "./state.ts";

export const placedOrderPath = "/order/placed.htm";

const firstOrderNumber = 4_200_000_001;

/** Shows the order that the query describes; a POST to the same URL places it. */
export function orderPage(request: ServiceRequest, marketplace: Marketplace) {
  const nick = nickOf(request, marketplace);
  if (!nick) return toSignIn(request, marketplace);
  try {
    const order = readOrder(request, marketplace, nick);
    // Placing ends in a redirect, so reloading the result page does not place the order a second
    // time. Nothing is awaited between the checks in `readOrder` and the changes in `place`, so no
    // other request can take the stock in between.
    if (request.method === "POST") return redirect(`${placedOrderPath}?id=${place(order, marketplace)}`);
    return smallPage(
      "确认订单",
      `${describe(order)}<form method="post"><button class="button">提交订单</button></form>`,
    );
  } catch (error) {
    // Only a `Refusal` carries a message meant for the buyer; other errors go on to the server.
    if (!(error instanceof Refusal)) throw error;
    const back = '<button class="button" onclick="history.back()">返回</button>';
    return smallPage("无法下单", `<section role="alert">${error.message}</section>${back}`, 400);
  }
}

export function placedOrderPage(request: ServiceRequest, marketplace: Marketplace) {
  const { id = "" } = request.query;
  const order = marketplace.state(Orders).get(id);
  // An unknown number and another buyer's order get the same answer. Below this line `id` is known
  // to be a number that `place` gave out.
  if (!order || order.nick !== nickOf(request, marketplace)) return undefined;
  const number = `<section><h2>订单已提交</h2><small>订单号 ${id}</small></section>`;
  return smallPage(
    "下单成功",
    `${number}${describe(order)}<a class="button" href="//${mallHomeHost}/">继续逛逛</a>`,
  );
}

function toSignIn({ url }: ServiceRequest, marketplace: Marketplace) {
  // The whole address, query included, has to survive signing in, since the query is the order. It
  // is encoded below so that its own "&" does not end `redirectURL`.
  const back = marketplace.localNames ? marketplace.urlOf(url.host, url.pathname + url.search) : url.href;
  return redirect(
    marketplace.urlOf(`login.m.${siteOf(url.host)}`, `/login.htm?redirectURL=${encodeURIComponent(back)}`),
  );
}

function readOrder({ query }: ServiceRequest, marketplace: Marketplace, nick: string): Order {
  // The app sends the extra parameters among the others.
  const { addressId, installmentNum } = { ...query, ...asRecord(parseJson(query.exParams)) };
  // An `addressId` that matches no saved address is not refused: the area then comes from
  // `divisionCode` and the street stays empty.
  const saved = savedAddresses.find((address) => address.addressId === addressId);
  // `areaId` stands after the spread so that it wins over a parameter of the same name.
  const purchase = checkPurchase(marketplace.state(Catalog), {
    ...query,
    areaId: saved?.areaId ?? query.divisionCode,
  });
  const { goods, saleStart = 0, installments } = purchase.offer;
  if (Date.now() < saleStart) throw new Refusal("商品还没有开售");
  // Counts are compared as text, because the query holds text; the plan's figures become numbers
  // only in the order.
  const plan = installments?.find(({ count }) => String(count) === asString(installmentNum));
  if (installmentNum && !plan) throw new Refusal("该商品不支持所选的分期");
  return {
    ...purchase,
    nick,
    address: `${fullName(purchase.areaId)} ${saved?.street ?? ""}`,
    bill: billOf(purchase, marketplace.state(Coupons).has(`${nick} ${goods.itemId}`)),
    installment: plan && { count: Number(plan.count), ratio: Number(plan.ratio) },
  };
}

function place(order: Order, marketplace: Marketplace) {
  const orders = marketplace.state(Orders);
  // Numbers follow from how many orders there are: after two, the next is 4200000003. Removing
  // entries from `Orders` would make a number come up twice.
  const id = String(firstOrderNumber + orders.size);
  orders.set(id, order);
  // A stock of null is not counted, so there is nothing to subtract. Otherwise this changes the
  // catalog's own variant, which later checks read.
  if (order.variant.stock !== null) order.variant.stock -= order.amount;
  marketplace.state(Coupons).delete(`${order.nick} ${order.offer.goods.itemId}`);
  return id;
}

/**
 * The sign goes before the currency: -500 cents becomes "-¥5.00".
 */
const money = (cents: number) => `${cents < 0 ? "-" : ""}¥${(Math.abs(cents) / 100).toFixed(2)}`;
const row = (label: string, value: string, className = "") =>
  `<div class="${className}"><dt>${label}</dt><dd>${value}</dd></div>`;

function describe({ offer, variant, amount, nick, address, bill, installment }: Order) {
  const totalCents = bill.reduce((sum, [, cents]) => sum + cents, 0);
  // Rounded down to whole cents: 10000 cents at ratio 0 over 3 periods shows 3333, "¥33.33 × 3期".
  // Without a plan this is undefined and the row is left out.
  const perPeriod = installment && Math.floor((totalCents * (1 + installment.ratio)) / installment.count);
  return `<section><h2>${escapeHtml(nick)}</h2><p>${address}</p></section>
<section><h2>${sellerOf(offer).shopName}</h2>
<div class="goods"><img src="${variant.image ?? offer.goods.image}" alt="">
<div><a href="${offer.goods.link}">${offer.goods.title}</a><p><small>${variant.name}</small></p></div>
<p>${money(variant.cents)}<br><small>× ${amount}</small></p></div></section>
<section><dl>
${bill.map(([label, cents]) => row(label, money(cents))).join("")}
${row("合计", money(totalCents), "total")}
${perPeriod ? row("分期付款", `${money(perPeriod)} × ${installment.count}期`) : ""}
</dl></section>`;
}
