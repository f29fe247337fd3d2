import type { App } from "../app/app";
import { callUpApp, fill, pageApp, record, toast } from "../kit";
import { stockOf } from "../model/bounds";
import { type BuyParams, buyType, cartType, type TradeResult } from "../model/buy-checks";
import type { Tags } from "../model/documents";
import type { Order } from "../model/order";
import type { Product } from "../model/product";
import { buttonRecord, type DecisionAction, drawButtons, storeRecord, type TradeType } from "./buttons";
import { buyNow } from "./buy";
import { addToCart, resumeCart } from "./cart";
import { confirmInApp, followOrderLink, submitOrderForm } from "./order-pages";
import { orderParams } from "./order-parameters";
import { followRedirects } from "./redirect";
import { adjustForSpecialItems } from "./special-items";
import { bindTaps, storeButtonLogkey } from "./taps";

interface Placement {
  $el?: HTMLElement;
  type?: TradeType;
  toDecisionAction?: DecisionAction;
}

/** Tags of items that are never bought without a look at the SKU panel: pickup, phone contracts, cars. */
const decisionTags: (keyof Tags)[] = [
  "isDianZiMendian",
  "isOrvqcomMasterCard",
  "isContractPhoneItem",
  "isCarCascade",
  "isZhengChe",
];

/** The cart and buy buttons, and all that happens between a tap on them and the request that leaves the page. */
export default class TradeModule {
  readonly app: App;
  readonly product: Product;
  $el: HTMLElement;
  type: TradeType = "index";
  toDecisionAction: DecisionAction = "sku";

  constructor(options: Placement & { $el: HTMLElement; app?: App; product?: Product }) {
    this.app = options.app ?? pageApp();
    this.product = options.product ?? this.app.product;
    this.$el = options.$el;
    this.place(options);
    this.product.onChange(["trade", "feTrade", "tags", "selectedSku"], () => this.render());
    this.bindUI();
    this.bindEvent();
    this.needDecisionValidator();
    this.redirect();
    this.installOrderSteps();
    if (this.type === "index") resumeCart(this.app, (result) => this.app.trigger("trade.cart", result));
  }

  update(placement: Placement) {
    this.place(placement);
    this.render();
    this.bindUI();
  }

  render() {
    const { product, type } = this;
    product.onLoad(["trade", "feTrade", "selectedSku"], (trade, feTrade, sku) =>
      product.onInventory(sku?.skuId, (inventory) => {
        if (inventory.enableClick && stockOf(inventory) <= 0) {
          this.draw(drawButtons(storeRecord(inventory), type, "store"));
          record(storeButtonLogkey("exposure"), "EXP");
        } else this.draw(drawButtons(buttonRecord(trade, feTrade), type, this.toDecisionAction));
      }),
    );
  }

  /** Buttons that are as they were stay, so that the focus can come back to them from a cover. */
  private draw(buttons: HTMLElement[]) {
    const shown = Array.from(this.$el.children);
    if (
      buttons.length !== shown.length ||
      !buttons.every((button, index) => shown[index]?.isEqualNode(button))
    )
      fill(this.$el, ...buttons);
  }

  cart(event?: Event) {
    this.run(cartType, "trade.cart", event);
  }

  buy(event?: Event, prepare?: BuyParams["prepare"]) {
    this.run(buyType, "trade.buy", event, prepare);
  }

  toApp() {
    callUpApp();
  }

  /** Action modules of other teams still call it. */
  toUrl() {}

  // The last steps of a buy, by the names that others call them by.
  readonly _submitForm = submitOrderForm;
  readonly _hrefForm = followOrderLink;
  readonly buyInNative = confirmInApp;

  /** The page has several of these modules, and one way to order: what is installed already stays. */
  private installOrderSteps() {
    const { app, product } = this;
    const withOrder = (taken: Order | undefined, go: (order: Order) => void) =>
      taken ? go(taken) : product.takeOrder(go, toast);
    product.prepareParam ??= (onDone) => withOrder(undefined, (order) => onDone(orderParams(order)));
    product._cartInPhone ??= (params, onDone) =>
      withOrder(params.order, (order) => addToCart(app, order, onDone));
    product._buyInPhone ??= (params) => withOrder(params.order, (order) => buyNow(app, order));
  }

  private place({ $el = this.$el, type = this.type, toDecisionAction = this.toDecisionAction }: Placement) {
    Object.assign(this, { $el, type, toDecisionAction });
  }

  private run(
    type: number,
    eventName: "trade.cart" | "trade.buy",
    event?: Event,
    prepare?: BuyParams["prepare"],
  ) {
    const callback = (result: TradeResult) => {
      if (result.level) this.app.onToast((toast) => toast.show(result.message ?? ""));
      this.app.trigger(eventName, result);
    };
    const button = event?.target instanceof Element ? event.target : undefined;
    this.product.buy({ type, button, prepare, callback });
  }

  private bindUI() {
    adjustForSpecialItems(this);
  }

  private bindEvent() {
    bindTaps(this);
  }

  private needDecisionValidator() {
    const { product } = this;
    product.needDecisionValidator((done) =>
      product.onLoad(
        ["feature", "skuMaps", "tags", "optionalApis"],
        ({ showSku }, skus, tags, { appointUrl }) => {
          const hasChoice = skus && !tags.isNABundleItem;
          done(!!(showSku || hasChoice || appointUrl) || decisionTags.some((tag) => tags[tag]));
        },
      ),
    );
    // The page itself shows the price of one piece, without services.
    product.needDecisionValidator((done) =>
      product.onLoad(
        ["amount", "limitInfo", "servicePrice", "currentInstallment"],
        (amount, { unitBuy }, services, plan) =>
          done(amount * unitBuy > 1 || Number(services.value) > 0 || !!plan.count),
      ),
    );
  }

  private redirect() {
    followRedirects(this.product);
  }
}
