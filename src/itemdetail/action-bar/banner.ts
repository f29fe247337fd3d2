/*
 * Keeps at most one strip on the bar and chooses its content anew whenever the trade, the time,
 * the item's state or the offers change. The choice ends in `show`, which replaces the old strip.
 * Taps are handled by one listener on the container, which turns the button's `eventId` into an
 * action such as opening a chooser or calling up the app.
 */
import {
  addPackage,
  callUpApp,
  element,
  inPaymentMiniProgram,
  link,
  newWindow,
  onTap,
  record,
  requireModules,
  stopEvent,
  withMiniProgram,
} from "../kit";
import type { Tip } from "../model/documents";
import type { Product } from "../model/product";
import { DeliveryChooser } from "../widgets/delivery-chooser";
import { StoreChooser } from "./store-chooser";

const twoDigits = (value: number) => String(value).padStart(2, "0");

/** The strip above the bar: when the sale starts, a hint of the server or a module, or the way to the app. */
export default class ActionBarBanner {
  /**
   * Looked up once, at construction, so the bar has to be in the document by then. Without it,
   * strips are attached to nothing and no taps are listened for.
   */
  private container = document.getElementById("s-actionBar-container");
  private store: StoreChooser;

  constructor(readonly product: Product) {
    this.store = new StoreChooser(product);
    this.init();
    this.initEvent();
  }

  /** "06月18日 09:00", in local time. */
  formatDate(epochMs: number) {
    const date = new Date(epochMs);
    const day = `${twoDigits(date.getMonth() + 1)}月${twoDigits(date.getDate())}日`;
    return `${day} ${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
  }

  private init() {
    const sources = ["trade", "feTrade", "systemTime", "disabledItem", "entrances"] as const;
    this.product.onChange(sources, (trade, feTrade, now, disabledItem, { coinvera2vnroBanner: offer }) => {
      // Fields of `feTrade` win over those of `trade`, so a hint set by a module replaces the
      // server's.
      const { waitForStart, startTime, hintBanner } = { ...trade, ...feTrade };
      // Waiting for the start shuts out the hint and the offer, even once the start has passed. A
      // missing `startTime` becomes NaN, for which the comparison is false, so no date is shown.
      if (waitForStart) {
        const start = Number(startTime);
        if (now < start) this.show({ class: "preSale", text: `${this.formatDate(start)}开售 敬请期待` });
      } else if (hintBanner && !disabledItem) this.show(hintBanner);
      else if (offer?.text) {
        this.show({
          class: "priceTip",
          text: offer.text,
          buttonText: "去Vendaro购买",
          eventId: "go_vendaro",
        });
        record("/vndqmini-coinvera.callup.exp-callup", "EXP", "spmc=promo");
      } else this.show();
    });
  }

  private show(tip?: Tip) {
    // The old strip goes first, so repeated changes don't stack strips up, and calling without a
    // tip just clears it.
    document.getElementById("J_ExtraTip")?.remove();
    if (!tip) return;
    const { text, buttonText, url, eventId, bgColor = "" } = tip;
    const action = buttonText && link(url ?? "", { eventId, ...newWindow }, buttonText);
    const strip = element("div", { id: "J_ExtraTip", class: `extraTip ${tip.class ?? ""}` }, text, action);
    strip.style.background = bgColor;
    this.container?.append(strip);
  }

  private initEvent() {
    // The choosers are reached inside the callbacks, so `DeliveryChooser.of` isn't called before a
    // tap, and `fun` is read from the hint that is current at that moment.
    const actions = new Map([
      ["open_area_chooser", () => DeliveryChooser.of(this.product).open()],
      ["open_store_chooser", () => this.store.open()],
      ["go_vendaro", goToMarketplaceApp],
      ["go_fun", () => this.product.onLoad("feTrade", ({ hintBanner }) => hintBanner?.fun?.())],
    ]);
    if (!this.container) return;
    // Listening on the container rather than on the link lets the handler outlive the strips,
    // which are replaced.
    onTap(this.container, "#J_ExtraTip a[eventId]", (event, tapped) => {
      const action = actions.get(tapped.getAttribute("eventId") ?? "");
      // An unknown `eventId` returns before the event is stopped, so a link with a plain `url`
      // still works as a link.
      if (!action) return;
      stopEvent(event);
      action();
    });
  }
}

function goToMarketplaceApp() {
  if (!inPaymentMiniProgram()) return callUpApp();
  withMiniProgram((my) => {
    if (!my) return;
    // The package is added before the request for its module, so that the loader knows it by then.
    addPackage("mvndq/coinvera-app-utils", "1.1.6");
    requireModules(["mvndq/coinvera-app-utils/index"], (utils: { callupVendaro(options: object): void }) =>
      utils.callupVendaro({ h5Url: location.href, visaType: "detail", isLogin: false, spmc: "promo" }),
    );
  });
}
