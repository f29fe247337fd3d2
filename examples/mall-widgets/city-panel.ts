/*
 * Offers cities in a dialog; the chosen one becomes the text of the page's trigger.
 */
import { element } from "../../src/shared/markup";
import { panel } from "./widgets";

const cities = ["北京", "上海", "广州", "深圳", "杭州", "成都"];

export default class CitySelector {
  /**
   * Built and attached with the instance, so show has only to open it.
   */
  private dialog = panel(
    "选择城市",
    element(
      "div",
      {},
      ...cities.map((city) => element("button", { onclick: () => this.choose(city) }, city)),
    ),
  );

  show() {
    this.dialog.showModal();
  }
  private choose(city: string) {
    const trigger = document.getElementById("J_CitySelector");
    // A page without the trigger still gets its dialog closed.
    if (trigger) trigger.textContent = city;
    this.dialog.close();
  }
}
