/*
 * Lets the buyer pick a delivery place and has the product queried anew for it. `open` waits for
 * the product's "feature" data, whose `newAddress` decides between the saved addresses and the
 * plain areas; the saved addresses can lead on to the areas. Either chooser is made when first
 * needed and kept for later openings. Both choices end in `moveTo`, which runs the query, brings
 * the page's labels in line with the delivery data and reports the outcome by a toast.
 */
import { findAll, isSet, pageApp, toast, waitForModule } from "../kit";
import type { Product } from "../model/product";
import type { Id } from "../model/sku-types";
import type AddressChooser from "./address-chooser";
import type AreaChooser from "./area-chooser";

export const confirmChange = () => toast("地址切换成功");
export const reportFailedChange = () => toast("地址切换失败，请稍后再试");

/**
 * Without a name the labels keep their text.
 */
function showPlace(name?: string) {
  if (name) for (const label of findAll(document, ".deliveryTo span")) label.textContent = name;
}

let shared: DeliveryChooser | undefined;

/** Lets the buyer say where the item is to go, and fetches its prices and stock for that place. */
export class DeliveryChooser {
  private area?: AreaChooser;
  private uadd?: AddressChooser;

  /** The page has one, whichever row or strip opens it. */
  static of(product: Product) {
    shared ??= new DeliveryChooser(product);
    return shared;
  }

  private constructor(private product: Product) {}

  open() {
    this.product.onLoad("feature", ({ newAddress }) =>
      isSet(newAddress) ? this.openAddresses() : this.openAreas(),
    );
  }

  private openAreas() {
    if (this.area) {
      this.area.reset();
      return this.area.open();
    }
    pageApp().onAddress((chooser) => {
      // A second tap may come before the chooser does. The callback that finds `area` already set
      // then adds no second listener, so one choice starts one query.
      this.area ??= chooser.on("areaChange", ({ code, areaNames }) => {
        this.uadd?.close();
        const name = areaNames.join(" ");
        // Shown before the query has an answer. `moveTo` later writes what the delivery data
        // names, after a failed query too.
        showPlace(name);
        this.moveTo({ areaId: code }, name);
      });
      this.area.open();
    });
  }

  /** The buyer's saved addresses, with the areas behind them. */
  private openAddresses() {
    if (this.uadd) return this.uadd.open();
    waitForModule("detail-m/widgets/uaddress/index", (Chooser) => {
      // As with the areas, a late second callback reuses the chooser instead of connecting
      // another.
      this.uadd ??= this.connect(new Chooser({ title: "配送至" }));
      this.uadd.open();
    });
  }

  private connect(chooser: AddressChooser) {
    const { product } = this;
    product.onChange("delivery", ({ completedTo, to }) => {
      if (completedTo || to) chooser.currentAddress = completedTo || to;
    });
    chooser.on("areaSelect", () => this.openAreas());
    return chooser.on("select", ({ areaId, addressId, fullAddress }) =>
      this.moveTo({ areaId, addressId }, fullAddress),
    );
  }

  private moveTo(place: { areaId: Id; addressId?: Id }, name: string) {
    const { product } = this;
    const then = (report: () => void) => () => {
      product.onLoad("delivery", ({ completedTo, to }) => showPlace(completedTo || to));
      report();
    };
    const onChanged = () => {
      // Servers may not name a place that they don't serve.
      product.update("delivery", { load: (delivery, set) => set({ ...delivery, to: delivery.to || name }) });
      confirmChange();
    };
    product.querySkip(place, then(onChanged), then(reportFailedChange));
  }
}
