import Model from "../store/model";
import { inventoryOf } from "./bounds";
import type { SkuValues } from "./named-values";
import { isFullyChosen, matching, sameId, splitAtFirst } from "./sku-pairs";
import type { Choice, Id, Inventory, Sku } from "./sku-types";

/** 1: the value can be chosen. 0: its SKUs are all sold out. -1: no SKU has it. */
export type Availability = 1 | 0 | -1;

/** Each operation also takes a pair "pid:vid" in the place of its first two arguments. */
function toPair(pid: Id, vid?: Id | null): [pid: string, vid?: string] {
  const [property, value = vid] = splitAtFirst(pid, ":");
  return value === undefined || value === null || value === "" ? [property] : [property, String(value)];
}

/** A model in which a buyer chooses property values until one SKU is left. */
export abstract class SkuModel<Values extends SkuValues> extends Model<Values> {
  /** The same store, as far as this class knows its names. */
  private store = this as Model<SkuValues>;

  constructor() {
    super();
    const { store } = this;
    store.add("selectedSkuList", {
      load: (deliver) => store.onChange("selectedSkuProp", (choice) => this.onSkuList(choice, deliver)),
    });
    store.add("selectedSku", {
      load: (deliver) =>
        store.onChange("selectedSkuList", (skus) =>
          store.onLoad("selectedSkuProp", (choice) => {
            const only = skus?.length === 1 ? skus[0] : undefined;
            deliver(only && isFullyChosen(only, choice) ? only : null);
          }),
        ),
    });
    store
      .definitions()
      .follow("currentInventory", ["selectedSku", "sku2info"], (sku, inventories) =>
        sku ? inventoryOf(inventories, sku.skuId) : {},
      );
  }

  /** Whether anything with all these values can be bought. An item without SKUs gives no result. */
  protected abstract onAvailability(choice: Choice, callback: (availability: Availability) => void): void;

  canSelectSkuProp(
    pid: Id,
    vid: Id | null | undefined,
    callback: (availability: Availability) => void,
    { ignoreSelection = false } = {},
  ) {
    const [property, value] = toPair(pid, vid);
    if (value === undefined) return callback(0);
    this.store.onLoad("selectedSkuProp", (selection) => {
      const choice = ignoreSelection ? {} : selection;
      if (sameId(choice[property], value)) callback(1);
      else this.onAvailability({ ...choice, [property]: value }, callback);
    });
  }

  /** With `makeRoom`, which is never called, a value that doesn't fit the other choices clears them. */
  selectSkuProp(pid: Id, vid?: Id | null, makeRoom?: () => void) {
    const [property, value] = toPair(pid, vid);
    if (value === undefined) return;
    this.canSelectSkuProp(property, value, (availability) =>
      this.store.onLoad("selectedSkuProp", (choice) => {
        if (availability === 1)
          this.store.update("selectedSkuProp", { value: { ...choice, [property]: value } });
        else if (makeRoom) {
          const retry = () => this.selectSkuProp(property, value);
          for (const other of Object.keys(choice)) this.deselectSkuProp(other, null, retry);
        }
      }),
    );
  }

  deselectSkuProp(pid: Id, vid?: Id | null, onDone?: () => void) {
    const [property, value] = toPair(pid, vid);
    this.store.update("selectedSkuProp", {
      load(choice, set) {
        if (value === undefined || sameId(choice[property], value)) delete choice[property];
        set(choice);
        onDone?.();
      },
    });
  }

  onSkuList(choice: Choice | null, callback: (skus: Sku[] | null) => void) {
    this.store.onLoad("skuMaps", (skus) => callback(choice && skus ? skus.filter(matching(choice)) : null));
  }

  onInventory(skuId: Id | null | undefined, callback: (inventory: Inventory) => void) {
    this.store.onLoad("sku2info", (inventories) => callback(skuId ? inventoryOf(inventories, skuId) : {}));
  }
}
