/*
 * Shows the saved addresses in a cover and reports the buyer's choice as an event. Each open shows
 * the cover at once, requests the list afresh and then replaces the loading notice with addresses,
 * an empty notice or a failure notice. Picking an address triggers select with the whole address,
 * and the footer button triggers areaSelect.
 */
import { button, div, element, fill, gateway, mallTtid, readFailure, retryNotice, span } from "../kit";
import type { Id } from "../model/sku-types";
import Cover from "./cover";

export interface Address {
  addressId: Id;
  areaId: Id;
  /** Who receives it. */
  name: string;
  fullAddress: string;
}

/** The buyer's saved addresses, and the way to any other area. */
export default class AddressChooser extends Cover<{ select: [Address]; areaSelect: [] }> {
  private current: HTMLElement;
  private list = element("div");

  constructor({ title }: { title: string }) {
    // Made before super, which takes it as the footer; its listener is added once the instance
    // exists.
    const otherArea = button({ class: "primary" }, "选择其他地区");
    super({ title, className: "tall chooser", hasFooter: true, contentFooter: otherArea });
    otherArea.addEventListener("click", () => this.trigger("areaSelect"));
    this.current = element("p", { class: "current-address" });
    this.body.append(this.current, this.list);
  }

  set currentAddress(address: string | undefined) {
    fill(this.current, span("l", "当前"), address);
  }

  async open() {
    this.show();
    fill(this.list, div("notice", "加载中…"));
    try {
      const request = { api: "gatx.lumeria.detail.addresslist", v: "1.0", ecode: 1, ttid: mallTtid };
      const { data } = await gateway().H5Request<{ addresses?: Address[] }>(request);
      // A response without data or addresses counts as an empty list, not as a failure.
      const entries = data?.addresses?.map((address) => this.entry(address)) ?? [];
      fill(this.list, entries.length ? element("ul", {}, ...entries) : div("notice", "还没有收货地址"));
    } catch (failure) {
      const retry = retryNotice("地址加载失败", () => this.open());
      // When login is needed, a retry button is not offered; the notice asks for login instead.
      fill(this.list, readFailure(failure).needsLogin ? div("notice", "登录后可以选择收货地址") : retry);
    }
  }

  close() {
    this.hide();
  }

  private entry(address: Address) {
    const onclick = () => {
      // Closing first means that a select listener which opens another cover does so after this
      // one is hidden.
      this.close();
      this.trigger("select", address);
    };
    return element("li", {}, button({ onclick }, address.fullAddress, element("small", {}, address.name)));
  }
}
