/*
 * Writes the markup of the business site's pages from the catalog's goods and texts. Each view
 * gets a `Visit` and returns what goes inside `main`, built from shared pieces such as the hero,
 * the product list and the app links; `header` is written separately for every page. Classes and
 * `data-` attributes on the links say what a tap should open in the app, while `href` holds the
 * way without it. What comes from the visitor, such as the search word, is escaped here.
 */
import { b2bMobileHost, b2bSaleHost } from "../../../src/shared/settings/b2b.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";
import { escapeHtml, type ServiceRequest } from "../../server/api.ts";
import { storeLinkFor } from "../tradelyn-app/stores.ts";
import { type Product, products, siteTexts } from "./catalog.ts";

export interface Visit {
  request: ServiceRequest;
  lang: keyof typeof siteTexts;
  /**
   * Missing for a guest, whom the header then greets with a general text.
   */
  member?: string;
}

/** The markup of `main`; nothing where there is no such page. */
export type View = (visit: Visit) => string | undefined;

const site = `//${b2bMobileHost}`;

/** A tap opens the app. Where neither script has taken it over, it is a link to the phone's store. */
function appAction(label: string, attributes: string, { request }: Visit, look = "action") {
  const store = `//${storeLinkFor(request).join("")}`;
  return `<a class="${look} new-download-app" href="${store}" ${attributes}>${label}</a>`;
}

const photo = ({ image }: Product) =>
  `<img class="photo" src="${imageUrl("goods", image)}" width="400" height="400" alt="">`;

/**
 * The first `$` is the currency sign itself. `bdi` isolates the range, so that the Arabic page
 * doesn't turn its two prices round.
 */
const terms = ({ price, minOrderKg }: Product, { lang }: Visit) => `
<p class="price"><bdi>$${price}</bdi></p>
<p class="quiet">${siteTexts[lang].minOrder}: ${minOrderKg} ${siteTexts[lang].kg}</p>`;

/** A tap tries the app, and goes on to the web page without it. */
const listItem = (product: Product, visit: Visit) => `
<li><a class="new-download-app" href="${site}${product.path}" data-ck="list_awaken" data-page="detailById"
  data-schema-params="id=${product.id}" data-try-wakeup="true">
${photo(product)}<p>${product.name[visit.lang]}</p>${terms(product, visit)}
</a></li>`;

const productList = (list: Product[], visit: Visit) =>
  `<ul class="products">${list.map((product) => listItem(product, visit)).join("")}</ul>`;

const recommended = (list: Product[], visit: Visit) =>
  `<h2 class="heading">${siteTexts[visit.lang].recommended}</h2>${productList(list, visit)}`;

const hero = (title: string, text: string, visit: Visit) => `
<section class="hero">
<h1>${title}</h1><p>${text}</p>
${appAction(siteTexts[visit.lang].getApp, 'data-ck="hero_get_app" data-page="home"', visit)}
</section>`;

export const home: View = (visit) =>
  hero(siteTexts[visit.lang].hero, siteTexts[visit.lang].heroText, visit) + recommended(products, visit);

/**
 * Takes the rows with index 2 to 5: coffee, honey, walnuts and black tea.
 */
export const deals: View = (visit) =>
  hero(siteTexts[visit.lang].dealsTitle, siteTexts[visit.lang].dealsText, visit) +
  recommended(products.slice(2, 6), visit);

export const search: View = (visit) => {
  const { SearchText: word = "" } = visit.request.query;
  const { results, noResults } = siteTexts[visit.lang];
  // Compares with both names whatever the page's language, ignoring case: "TEA" finds the green
  // tea, the black tea and the tea cakes. An empty word is part of every name and so lists
  // everything.
  const found = products.filter(({ name }) =>
    `${name.en} ${name.ar}`.toLowerCase().includes(word.toLowerCase()),
  );
  // The word may run in the other direction than the page, so `bdi` keeps it from disturbing the
  // quotation marks.
  const heading = `<h1 class="heading results">${results} “<bdi>${escapeHtml(word)}</bdi>”</h1>`;
  if (found.length) return heading + productList(found, visit);
  return `${heading}<p class="card">${noResults}</p>${productList(products.slice(0, 4), visit)}`;
};

export const product: View = (visit) => {
  // The id alone decides; the name at the end of the path isn't compared. An unknown id gives
  // undefined, and `pageRoute` then sends no page.
  const shown = products.find(({ id }) => id === visit.request.params.id);
  if (!shown) return undefined;
  const { supplier, chat, order } = siteTexts[visit.lang];
  // The recommendations leave out the shown product before they are cut to four, so there are four
  // even if it is among the first.
  return `${photo(shown)}
<section class="card"><h1>${shown.name[visit.lang]}</h1>${terms(shown, visit)}<p class="quiet">${supplier}</p></section>
<div class="actions">
${appAction(chat, `data-ck="detail_chat" data-page="chat" data-schema-params="productId=${shown.id}"`, visit)}
${appAction(order, `data-ck="detail_order" data-page="detailById" data-schema-params="id=${shown.id}"`, visit, "action main")}
</div>
${recommended(products.filter((other) => other !== shown).slice(0, 4), visit)}`;
};

export const messages: View = ({ lang }) => {
  const texts = siteTexts[lang];
  // Index 0 is falsy, so the first conversation starts open and the others closed.
  const conversations = texts.conversations.map(
    ([from, text], index) =>
      `<details class="card"${index ? "" : " open"}><summary>${from}</summary><p>${text}</p></details>`,
  );
  // The button starts hidden and stays so until a script shows it. It carries the texts for
  // success and failure in the page's language.
  return `<div id="inbox">
<div id="notice"></div>
<h1 class="heading">${texts.messages}</h1>
${conversations.join("")}
<div class="actions">
<button id="notify" class="action" data-done="${texts.notifyDone}" data-failed="${texts.notifyFailed}" hidden>${texts.notify}</button>
</div>
</div>`;
};

export function header({ request: { url, query }, lang, member }: Visit) {
  const texts = siteTexts[lang];
  // Marks the current page by path alone, without the host, which works as long as the three paths
  // differ.
  const link = (label: string, host: string, path: string) =>
    `<a href="//${host}${path}"${url.pathname === path ? ' aria-current="page"' : ""}>${label}</a>`;
  return `<header class="site-header">
<div class="site-bar"><a class="site-name" href="${site}/">Tradelyn</a><span id="member">${escapeHtml(member ?? texts.guest)}</span></div>
<form class="search" role="search" action="${site}/trade/search">
<input type="search" name="SearchText" value="${escapeHtml(query.SearchText ?? "")}" placeholder="${texts.searchLabel}" aria-label="${texts.searchLabel}">
<button>${texts.search}</button>
</form>
<nav class="site-nav">
${link(texts.home, b2bMobileHost, "/")}
${link(texts.deals, b2bSaleHost, "/harvest")}
${link(texts.messages, b2bMobileHost, "/pxoHistory")}
</nav>
</header>`;
}
