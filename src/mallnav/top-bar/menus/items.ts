import { type Content, element } from "../../../shared/markup";
import {
  categoryListHost,
  customerServiceHost,
  favoritesHost,
  footprintHost,
  influencerHost,
  searchHost,
  sellerTrainingHost,
  storiesHost,
  timelineHost,
} from "../../../shared/settings/top-bar";
import type { TopBar } from "../kernel";
import { pageConfig } from "../util/environment";
import { cartPageUrl, homeUrl, productionUrl, siteUrl } from "../util/urls";
import { arrow, block, cartLabel, icon, link } from "./elements";

export const suggestInputId = "J_GlobalSuggestInput";

const item = (className: string, spm: string, attributes: object, ...content: Content[]) =>
  element("li", { class: `menu ${className}`.trim(), "data-spm": spm, ...attributes }, ...content);

const head = (...content: Content[]) => block("menu-hd", ...content);

const emptyBody = (id?: string) => block("menu-bd", element("div", { id, class: "menu-bd-panel" }));

const linkList = (...links: Content[]) => block("menu-bd menu-list", block("menu-bd-panel", ...links));

const textLink = (url: unknown, text: string) => link(url, {}, text);

/** The bar's items by their keys. One that isn't for this visitor gives nothing. */
export const items: Record<string, (bar: TopBar) => HTMLElement | false> = {
  home: ({ isMobile }) =>
    item(
      "home",
      "1581860521",
      {},
      head(
        isMobile
          ? link(homeUrl("/"), { "aria-label": "Vendaro网首页" }, icon("home"))
          : link(homeUrl("/"), { class: "h" }, "Vendaro网首页"),
      ),
    ),

  loginInfo: ({ isLogin }) =>
    isLogin
      ? item("J_Menu login-info", "754894437", { id: "J_LoginInfo", "data-fn-name": "fn-login-info" })
      : item(
          "",
          "1997563269",
          { id: "J_LoginInfo" },
          element("div", { id: "J_LoginInfoHd", class: "menu-hd" }),
        ),

  notiqo: ({ isLogin }) => isLogin && messageCentre(),

  myVendaro({ isMobile }) {
    const accountUrl = siteUrl("account", "/my_vendaro.htm");
    const strollCount = element("strong", { class: "J_WandroCount wandro-count" });
    return item(
      "J_Menu my-vendaro",
      "1997525045",
      {},
      block("menu-hd J_MenuMyVendaro", textLink(accountUrl, "我的Vendaro"), arrow("我的Vendaro")),
      linkList(
        textLink(siteUrl("trade", "/trade/itemlist/list_bought_items.htm"), "已买到的宝贝"),
        textLink(`//${footprintHost}/newMyPath.htm`, "我的足迹"),
        textLink(`//${timelineHost}/hub/new_arrival.htm?scm=1046.1.7.1`, "我的上新"),
        link(productionUrl("stroll", "/?scm=2022.1.1.1"), {}, "Wandro", strollCount),
        textLink(`//${influencerHost}/`, "Vendaro达人"),
        textLink(`//${storiesHost}/`, "好物故事"),
        isMobile && link(accountUrl, { class: "site-nav-btn" }, "查看我的Vendaro"),
      ),
    );
  },

  miniCart: () =>
    item(
      "J_Menu menu-empty",
      "1997525049",
      { id: "J_MiniCart", "data-fn-name": "fn-mini-cart" },
      head(link(cartPageUrl, {}, ...cartLabel(element("strong", { class: "h" }))), arrow("购物车")),
      emptyBody(),
    ),

  favorite() {
    const shopsUrl = `//${favoritesHost}/shop_collect_list.htm`;
    return item(
      "J_Menu favorite",
      "1997525053",
      {},
      head(link(shopsUrl, {}, icon("favorite"), "收藏夹"), arrow("收藏夹")),
      linkList(
        textLink(`//${favoritesHost}/item_collect.htm`, "收藏的宝贝"),
        textLink(shopsUrl, "收藏的店铺"),
      ),
    );
  },

  guide: () =>
    item(
      "guide",
      "1997563209",
      {},
      head(textLink(`//${categoryListHost}/browse/cat-0.htm?vendaro_from=6`, "商品分类")),
    ),

  pipe: () => element("li", { class: "site-nav-pipe", "aria-hidden": "true" }, "|"),

  sellerCenter: () =>
    item(
      "J_Menu seller-center",
      "1997525073",
      {},
      head(textLink(siteUrl("seller", "/seller_admin.htm"), "卖家中心"), arrow("卖家中心")),
      linkList(
        textLink(productionUrl("seller", "/seller_admin.htm"), "免费开店"),
        textLink(siteUrl("trade", "/trade/itemlist/list_sold_items.htm"), "已卖出的宝贝"),
        textLink(siteUrl("selling", "/auction/goods/goods_on_sale.htm"), "出售中的宝贝"),
        textLink(siteUrl("serviceMarket", "/?tracelog=vndqdd"), "卖家服务市场"),
        textLink(`//${sellerTrainingHost}/`, "卖家培训中心"),
      ),
    ),

  mobile: () => item("mobile", "1997563273", {}, head(textLink(homeUrl("/m"), "手机逛Vendaro"))),

  service() {
    const url = pageConfig().supportLink || `//${customerServiceHost}/support/main/service_center.htm`;
    return item("service", "754895749", {}, head(textLink(url, "联系客服")));
  },

  siteMap: () =>
    item(
      "J_Menu site-map",
      "1997525077",
      { id: "J_SiteMap", "data-fn-name": "fn-site-map" },
      head(link(homeUrl("/sitemap.php?id=sitemap2"), {}, icon("site-map"), "网站导航"), arrow("网站导航")),
      emptyBody("J_SiteMapBd"),
    ),

  suggest() {
    const submit = element(
      "button",
      { type: "submit", class: "g-icon btn-search", "aria-label": "搜索" },
      "ő",
    );
    const field = element("input", {
      id: suggestInputId,
      name: "q",
      "aria-label": "搜索",
      placeholder: "搜索",
      accesskey: "s",
      autocomplete: "off",
    });
    const form = element("form", { action: `//${searchHost}/search`, target: "_top" }, submit, field);
    return element(
      "li",
      { class: "menu global-suggest", "data-fn-name": "fn-suggest" },
      block("search-panel", form),
    );
  },

  weekend: () => item("weekend", "1996803849", { id: "J_Weekend" }),
};

/** The message centre's script finds these elements by their classes, and fills them. */
function messageCentre() {
  const logo = element(
    "span",
    { class: "J_Notiqo_Logo notiqo_logo_area" },
    element("span", { class: "J_Notiqo_Logo_Loading notiqo_logo_loading" }),
    icon("messages", { style: "display:none" }, "J_Notiqo_Logo_Icon notiqo_logo_icon"),
    element("span", { class: "J_Notiqo_Logo_Text notiqo_logo_text" }, "消息"),
    element("strong", { class: "J_Notiqo_Logo_Unread notiqo_logo_unread" }),
  );
  const menu = element(
    "div",
    { class: "J_Menu menu", "data-fn-name": "fn-notiqo" },
    block("menu-hd J_Notiqo_Basic notiqo_basic", logo, arrow("消息")),
    block("menu-bd", block("menu-bd-panel J_Notiqo_Panel_Apps notiqo_panel_apps")),
  );
  const panels = block(
    "J_Notiqo_Panels notiqo_panels",
    block("J_Notiqo_Panel_Detail notiqo_panel_detail"),
    block("J_Notiqo_Panel_history notiqo_panel_history"),
    block("J_Notiqo_Panel_Strong notiqo_panel_strong"),
    block("J_Notiqo_Panel_Setting notiqo_panel_setting"),
  );
  return element("li", { id: "J_Notiqo", class: "notiqo", "data-spm": "1997563201" }, menu, panels);
}
