/*
 * Makes a search form, then a dialog around it, then opens that: init, set and show, in this
 * order.
 */
import { element } from "../../src/shared/markup";
import { panel, searchUrl } from "./widgets";

class Search {
  private form?: HTMLFormElement;
  searchBar?: HTMLDialogElement;

  init() {
    // When the dialog opens, autofocus puts the cursor here.
    const input = element("input", {
      name: "q",
      "aria-label": "搜索商品",
      placeholder: "车厘子",
      autofocus: true,
    });
    this.form = element("form", { action: searchUrl }, input, element("button", {}, "搜索"));
  }
  set() {
    // Before init there is no form, so searchBar stays undefined and show does nothing.
    this.searchBar = this.form && panel("搜索", this.form);
  }
  show() {
    this.searchBar?.showModal();
  }
}

export default new Search();
