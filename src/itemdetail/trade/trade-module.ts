/*
 * Draws the cart and buy buttons and turns taps on them into purchases through the product model.
 * The constructor fixes the placement first, then subscribes to product data, binds taps and
 * decision checks, and sets the order steps on the product. Both cart and buy go through run to
 * product.buy, and the order steps take an order and hand it to the cart or buy helper. The
 * outcome comes back through a single callback, which may show a toast and then triggers an app
 * event.
 */
import type { App } from "../app/app";
import { callUpApp, fill, pageApp, record, toast } from "../kit";
import { stockOf } from "../model/bounds";
import { type BuyParams, buyType, cartType, type TradeResult } from "../model/buy-checks";
import type { ProductValues } from "../model/named-values";
import type { Order } from "../model/order";
import type { Product } from "../model/product";
import type { Params } from "../model/sku-types";
import { buttonRecord, type DecisionAction, drawButtons, storeRecord, type TradeType } from "./buttons";
import { buyNow } from "./buy";
import { addToCart, resumeCart } from "./cart";
import { confirmInApp, followOrderLink, type StepArguments, submitOrderForm } from "./order-pages";
import { orderParams } from "./order-parameters";
import { followRedirects } from "./redirect";
import { adjustForSpecialItems } from "./special-items";
import { bindTaps, storeButtonLogkey } from "./taps";

interface Placement {
  $el?: HTMLElement;
  type?: TradeType;
  toDecisionAction?: DecisionAction;
}

type Facts = Pick<ProductValues, "feature" | "skuMaps" | "tags" | "optionalApis">;

/** When the buyer has something to decide in the SKU panel first. */
const decisions: ((facts: Facts) => unknown)[] = [
  ({ feature }) => feature.showSku,
  ({ skuMaps, tags }) => skuMaps && !tags.isNABundleItem,
  ({ tags, optionalApis }) => tags.isDianZiMendian || optionalApis.appointUrl,
  ({ tags }) => tags.isOrvqcomMasterCard || tags.isContractPhoneItem,
  ({ tags }) => tags.isCarCascade,
  ({ tags }) => tags.isZhengChe,
];

/** The cart and buy buttons, and all that happens between a tap on them and the request that leaves the page. */
export default class TradeModule {
  readonly app: App;
  readonly product: Product;
  $el: HTMLElement;
  type: TradeType = "index";
  toDecisionAction: DecisionAction = "sku";

  /**
   * Placement comes before the bindings because they and the cart resumption at the end work with
   * the placed module. Without a type or decision action the field defaults "index" and "sku"
   * stand.
   */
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
    // Modules of other types leave this out. The result goes out as the same event as a tapped
    // cart request, but without the toast that run adds.
    if (this.type === "index") resumeCart(this.app, (result) => this.app.trigger("trade.cart", result));
  }

  /**
   * Placing comes first because render draws into $el and reads type. Taps, decision checks and
   * order steps are set up in the constructor and not repeated here.
   */
  update(placement: Placement) {
    this.place(placement);
    this.render();
    this.bindUI();
  }

  render() {
    const { product, type } = this;
    // Nothing is drawn until all three values are loaded and the inventory has answered. With no
    // SKU selected, the inventory is asked for with an undefined id.
    product.onLoad(["trade", "feTrade", "selectedSku"], (trade, feTrade, sku) =>
      product.onInventory(sku?.skuId, (inventory) => {
        // Both conditions must hold: enableClick with stock 0 gives the store button, while stock
        // 3, or stock 0 without enableClick, gives the normal trade buttons.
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
    // The lengths are compared because every looks only at the new buttons: one new button equal
    // to the first of two shown would pass. isEqualNode ignores listeners, so a button that
    // differs only in its handler does not replace the shown one.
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

  // The last step of a buy is one of these. Other teams' modules call or replace them.
  _submitForm(...step: StepArguments) {
    submitOrderForm(this, ...step);
  }

  _hrefForm(...step: StepArguments) {
    followOrderLink(...step);
  }

  buyInNative(params: Params, onFailure?: () => void) {
    confirmInApp(params, onFailure);
  }

  /** The page has several of these modules. The last one serves all. */
  private installOrderSteps() {
    const { app, product } = this;
    // An order that the caller already holds is used at once; otherwise the product takes a new
    // one.
    const withOrder = (taken: Order | undefined, go: (order: Order) => void) =>
      taken ? go(taken) : product.takeOrder(go, toast);
    // Passing undefined means that a new order is taken each time; the caller gets its parameters
    // and nothing is sent from here.
    product.prepareParam = (onDone) => withOrder(undefined, (order) => onDone(orderParams(order)));
    product._cartInPhone = (params, onDone) =>
      withOrder(params.order, (order) => addToCart(app, order, onDone));
    product._buyInPhone = (params) => withOrder(params.order, (order) => buyNow(this, order));
  }

  /**
   * The defaults are the current fields, so whatever a caller leaves out keeps its value.
   */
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
      // A falsy level shows no toast, but the event below is triggered either way.
      if (result.level) this.app.onToast((toast) => toast.show(result.message ?? ""));
      this.app.trigger(eventName, result);
    };
    // The target is the innermost element tapped, which may be a child of the button. A call
    // without an event gives undefined.
    const button = event?.target instanceof Element ? event.target : undefined;
    this.product.buy({ type, button, prepare, callback });
  }

  private bindUI() {
    adjustForSpecialItems(this);
  }

  private bindEvent() {
    bindTaps(this);
  }

  /**
   * Each decision is registered as a validator of its own, which answers once all four values have
   * loaded. The double negation turns results such as a URL or a map into the boolean that done
   * receives.
   */
  private needDecisionValidator() {
    const { product } = this;
    for (const isNeeded of decisions) {
      product.needDecisionValidator((done) =>
        product.onLoad(
          ["feature", "skuMaps", "tags", "optionalApis"],
          (feature, skuMaps, tags, optionalApis) =>
            done(!!isNeeded({ feature, skuMaps, tags, optionalApis })),
        ),
      );
    }
  }

  private redirect() {
    followRedirects(this.product);
  }
}
