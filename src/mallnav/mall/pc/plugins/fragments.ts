// The pieces of the page that are fetched only when the visitor comes near them.
import { element } from "../../../../shared/markup";
import { isInternational, pageConfig } from "../../common/page-config";
import events from "../entries/event";
import tool from "../entries/tool";

const openingEvents = "mouseenter click focusin";
const viewportListener = "mui/view-port-listen/index";
const viewportMarginPx = 200;

interface LazyFragment {
  /** Its name in the group "lmrbase". */
  name: string;
  trigger: Element | null;
  /** Gets a new element with the fragment in it. */
  target: Element | null;
  tag?: "div" | "ul";
}

/** Each opening asks until the fragment has come: nothing is heard of a failure. */
function loadOnFirstOpening({ name, trigger, target, tag = "div" }: LazyFragment) {
  const content = element(tag);
  const load = () =>
    tool.requestFragment(`lmrbase/${name}`, (innerHTML) => {
      events.detach(trigger, openingEvents, load);
      if (innerHTML) target?.append(Object.assign(content, { innerHTML }));
    });
  events.on(trigger, openingEvents, load);
  // The move or key press that has started the plugins may have gone to this very element.
  if (trigger?.matches(":hover") || trigger?.contains(document.activeElement)) load();
}

export function addQrCode() {
  const item = document.querySelector(".sn-mobile");
  loadOnFirstOpening({ name: "global_qrcode", trigger: item, target: item });
}

export function addSubNavigation() {
  const logo = document.getElementById("mallLogo");
  if (!pageConfig().needSubNav || !logo) return;
  const list = element("div", { class: "mui-global-nav-list" });
  const navigation = element(
    "div",
    { "data-spm": "a2227i4", class: "mui-global-sub-nav" },
    element("h2", { tabindex: 0 }, "更多", element("i")),
    list,
    element("b", { class: "mui-global-kill-line" }),
  );
  logo.append(element("div", {}, navigation));
  loadOnFirstOpening({ name: "hd_sub_nav", trigger: navigation, target: list, tag: "ul" });
}

export function fillMenus(bar: HTMLElement) {
  const fill = (menu: string, name: string) =>
    loadOnFirstOpening({
      name,
      trigger: bar.querySelector(menu),
      target: document.querySelector(`${menu}-lazy`),
    });
  const domesticSiteMap = pageConfig().isSellerSite ? "sn_seller_sitemap" : "sn_sitemap";
  fill(".sn-seller", isInternational() ? "sn_hk_seller_support" : "sn_seller_support");
  fill(".sn-sitemap", isInternational() ? "sn_hk_sitemap" : domesticSiteMap);
}

type ViewportListener = new (options: {
  listenItems: HTMLElement[];
  /** `this` is the items that have come into view. */
  listenCallback(this: ArrayLike<HTMLElement>): void;
  diff: { top: number; bottom: number };
}) => object;

export function loadFragmentsInView() {
  const listenItems = [...document.querySelectorAll<HTMLElement>(".mui-global-fragment-load")];
  if (!listenItems.length) return;
  window.rozadere?.use(viewportListener, (Listener: ViewportListener) => {
    const listener = new Listener({
      listenItems,
      diff: { top: viewportMarginPx, bottom: viewportMarginPx },
      listenCallback() {
        for (const item of Array.from(this)) {
          tool.requestFragment(item.dataset.fragment, (html) => {
            if (html) item.innerHTML = html;
          });
        }
      },
    });
    tool.instanceHandler(viewportListener, listener);
  });
}
