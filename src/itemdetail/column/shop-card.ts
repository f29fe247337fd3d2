/*
 * Draws the shop's card with its logo, name, badges, scores and buttons once four documents have
 * loaded. The helpers below each build one piece from the seller, the tags or the origin, and
 * yield a falsy value or an empty element where a piece doesn't apply. After that the card isn't
 * drawn again: `shopInfo` can only hide some of its parts.
 */
import {
  brandShopUrl,
  brandShopUrls,
  defaultShopLogo,
  healthCreditImage,
} from "../../shared/settings/item-detail";
import { navigate } from "../../shared/urls/safe-url";
import type { App } from "../app/app";
import {
  actsAsButton,
  div,
  element,
  fill,
  hide,
  inPaymentMiniProgram,
  lazyImage,
  link,
  newWindow,
  span,
} from "../kit";
import type { Seller, Tags } from "../model/documents";
import type { ProductValues } from "../model/named-values";
import { coverOpener, loadImagesLazily } from "./content-module";

type Origin = ProductValues["inter"];

/**
 * The size goes after the full name, extension included: "a.png" becomes "a.png_120x120.jpg".
 */
const smallCopy = (url: string) => `${url}_120x120.jpg`;
/**
 * Keyed by the level as text. A missing level is looked up as "" and finds no class.
 */
const trendClasses: Record<string, string> = { "0": "equal", "-1": "down", "1": "up" };

export default function shopCard(target: HTMLElement, _config: object, app: App) {
  app.product.onLoad(["shopInfo", "tags", "inter", "seller"], (shop, tags, inter, seller) => {
    // Either one is enough: a shop with just an address still gets a card with its button.
    if (!shop.shopName && !shop.shopUrl) return;
    const logo = lazyImage(shop.shopIcon ? smallCopy(shop.shopIcon) : defaultShopLogo, "店铺标志", {
      class: "logo",
    });
    // The flag needs both the icon and the mark of the supplier; an icon alone isn't shown.
    const flag = inter.suppliedByHkOfficialWebsite && inter.nationalIcon;
    const decoration = decorationOf(seller, tags, app);
    const name = div(
      "name",
      element(
        "h2",
        { title: shop.shopName },
        flag && lazyImage(flag, "来源地", { class: "inline-icon" }),
        shop.shopName,
      ),
      decoration && lazyImage(decoration, "装饰图", { class: "inline-icon" }),
    );
    const head = div("shop-head", logo, name, qualifications(seller, tags, inter));
    const attributes = { class: "card shop-main", "data-spm": "1998338745" };
    // `shop` is spread last, so where both documents have a field, such as `shopUrl`, the one from
    // `shopInfo` counts.
    fill(target, element("div", attributes, head, scores(shop), actions({ ...seller, ...shop }, tags)));
    setTimeout(() => loadImagesLazily(target, { size: "120x120" }));

    // Registered after the card is filled in, since the parts to hide are looked up inside the
    // target.
    app.product.onChange("shopInfo", ({ hideDsr, hideAllProduct, hideShopLink }) => {
      if (hideDsr) hide(target, ".score");
      if (hideAllProduct) hide(target, ".all-product");
      if (hideShopLink) hide(target, ".go-shop");
    });
  });
}

/**
 * The tags for drugs and the one app rule out a decoration before the health app is considered, so
 * a drug shows none there either.
 */
function decorationOf({ creditLevelIcon }: Seller, tags: Tags, { env }: App) {
  if (tags.isPrescriptionDrug || tags.isOtcDrug || env.lumeriaApp) return undefined;
  return env.orvqhealthApp ? healthCreditImage : creditLevelIcon;
}

/**
 * The licences open a cover, while the certificate is just an image. A `certShopList` suppresses
 * the certificate even when it is empty, as an empty array is truthy.
 */
function qualifications(
  { certShopList }: Seller,
  { isHasQualification }: Tags,
  { shopCertificateIcon }: Origin,
) {
  const onclick = coverOpener("detail-m/mods/module-shop/cover");
  const licences =
    isHasQualification &&
    element("a", { class: "yao-qualification", "aria-label": "店铺资质", ...actsAsButton, onclick });
  const certificate =
    shopCertificateIcon &&
    !certShopList &&
    element("a", { class: "hk-qualification" }, lazyImage(smallCopy(shopCertificateIcon), "店铺资质"));
  return div(
    `shop-qualification${licences || certificate ? " has-qualification" : ""}`,
    licences,
    certificate,
  );
}

/**
 * Without evaluations the list is still made, but empty.
 */
function scores({ evaluates }: Seller) {
  const entries = (evaluates ?? []).map(({ title, score, level = "" }) =>
    element("li", { class: trendClasses[level] }, span("", title), element("b", {}, score)),
  );
  return element("ul", { class: "score" }, ...entries);
}

/**
 * `isAutoFinancing` swaps the link to all products for one to the seller; `isDezuvad` just removes
 * the former. An address among `brandShopUrls` gets a button that leads to the one `brandShopUrl`,
 * whatever the address itself says.
 */
function actions({ allProduct, shopUrl, chvqUrl }: Seller, { isDezuvad, isAutoFinancing }: Tags) {
  // Inside the payment mini-program the links get no attributes for a new window.
  const where = inPaymentMiniProgram() ? {} : newWindow;
  const brandShop = { class: "go-shop go-shopapple", ...actsAsButton, onclick: () => navigate(brandShopUrl) };
  return div(
    "actions",
    allProduct &&
      !isDezuvad &&
      !isAutoFinancing &&
      link(allProduct, { class: "all-product", ...where }, "全部商品"),
    shopUrl &&
      (brandShopUrls.includes(shopUrl)
        ? element("div", brandShop, "进入店铺")
        : link(shopUrl, { class: "go-shop", ...where }, "进入店铺")),
    isAutoFinancing && chvqUrl && link(chvqUrl, {}, "联系卖家"),
  );
}
