/*
 * Shows a signed-in visitor's cart as a full page, as JSONP lines for a panel and as a bare count,
 * and removes lines from it. Each handler first finds the nick of the request, then reads or
 * changes that nick's lines in the shared `Carts` state. The page and the panel share one
 * description of a line, which looks the item up in the `Catalog` at that moment, so a price shown
 * is the current one and not the one from when the item was added.
 */
import { mallCartHosts, marketplaceCartHost } from "../../../src/shared/settings/mall.ts";
import { phoneHosts } from "../../../src/shared/settings/top-bar.ts";
import {
  escapeHtml,
  file,
  formOf,
  html,
  jsonp,
  type Marketplace,
  redirect,
  type Service,
  type ServiceRequest,
  siteOf,
} from "../../server/api.ts";
import { nickOf } from "../account/sessions.ts";
import { toSignIn } from "../account/to-sign-in.ts";
import { Catalog } from "../items/catalog.ts";
import { yuan } from "../items/skip-data.ts";
import { servicesOf } from "../orders/purchase.ts";
import { type CartLine, Carts } from "./carts.ts";

/**
 * Each of these gets a GET and a POST route on the same path, because the form in a row has no
 * action and so posts back to the page it is on.
 */
const cartPages = [
  { host: mallCartHosts[0], path: "/cart/myCart.htm" },
  { host: marketplaceCartHost, path: "/cart.htm" },
  { host: phoneHosts.main, path: "/cart/index.html" },
  { host: phoneHosts.webApp, path: "/mlapp/cart.html" },
];

/** The cart as the mall and the marketplace show it. Other services reach the same lines through `carts.ts`. */
export const service: Service = {
  routes: [
    ...cartPages.flatMap((page) => [
      { ...page, method: "GET" as const, handle: showCart },
      { ...page, method: "POST" as const, handle: removeLine },
    ]),
    { host: marketplaceCartHost, path: "/trail_mini_cart.htm", handle: panelLines },
    {
      host: [mallCartHosts[0], marketplaceCartHost],
      path: "/top_cart_quantity.htm",
      handle(request, marketplace) {
        // A count of -1 means that nobody is signed in, which keeps that apart from an empty cart
        // with 0.
        const nick = nickOf(request, marketplace);
        return jsonp(request.query.callback, nick ? marketplace.state(Carts).count(nick) : -1);
      },
    },
  ],
};

async function showCart(request: ServiceRequest, marketplace: Marketplace) {
  const nick = nickOf(request, marketplace);
  if (!nick) return toSignIn(request, marketplace);
  const lines = marketplace.state(Carts).list(nick);
  const rows = lines.map((line) => row(line, marketplace.state(Catalog))).join("");
  const { body } = await file("./cart.html", import.meta.url);
  const empty = `<li>购物车还是空的。<a href="//www.${siteOf(request.url.host)}/">去逛逛</a></li>`;
  // The replacement is a function so that a `$` in a title or link is inserted as it is; in a
  // plain string, `$&` and the like would be expanded. Without lines, `rows` is "" and the hint
  // takes its place.
  return html(String(body).replace("<!-- lines -->", () => rows || empty));
}

function removeLine(request: ServiceRequest, marketplace: Marketplace) {
  const nick = nickOf(request, marketplace);
  // An item without SKUs posts an empty `skuId`, which matches the "" that its line in the cart
  // has.
  const { itemId = "", skuId } = formOf(request);
  if (nick) marketplace.state(Carts).remove(nick, { itemId, skuId });
  // Leads back to the cart page, which then shows what is left. The query of the posted URL is
  // dropped.
  return redirect(request.url.pathname);
}

/** For the panel of the marketplace's top bar. */
function panelLines(request: ServiceRequest, marketplace: Marketplace) {
  // A visitor who isn't signed in gets an empty list here, not the sign-in page.
  const lines = marketplace.state(Carts).list(nickOf(request, marketplace));
  const catalog = marketplace.state(Catalog);
  return jsonp(
    request.query.callback,
    lines.map((line) => `${describe(line, catalog)}<b>× ${line.amount}</b>`),
  );
}

function describe({ itemId, skuId, service }: CartLine, catalog: Catalog) {
  const offer = catalog.get(itemId);
  // A line can outlast its item in the catalog, or name one that was never there. It still gets a
  // row, so that it can be removed.
  if (!offer) return `<span>商品 ${escapeHtml(itemId)}</span>`;
  const { image, link, title } = offer.goods;
  // No variant matches when the SKU is "" or unknown. The line then shows the item's own image,
  // and neither a price nor services.
  const variant = offer.variants.find((each) => each.skuId === skuId);
  const services = variant ? servicesOf(offer, variant, service).map(({ name }) => name) : [];
  const choice = variant ? [variant.name, `¥${yuan(variant.cents)}`, ...services].join(" ") : "";
  return `<img src="${variant?.image ?? image}" alt=""><span><a href="${link}">${title}</a><small>${choice}</small></span>`;
}

/**
 * The hidden fields carry the item and SKU together, since that pair identifies a line: two SKUs
 * of one item are two rows, each with its own button.
 */
function row(line: CartLine, catalog: Catalog) {
  const { itemId, skuId, amount } = line;
  return `<li>${describe(line, catalog)}<b>× ${amount}</b><form method="post">
<input type="hidden" name="itemId" value="${escapeHtml(itemId)}">
<input type="hidden" name="skuId" value="${escapeHtml(skuId)}"><button>删除</button></form></li>`;
}
