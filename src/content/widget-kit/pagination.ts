/*
 * Draws a page bar into a host element and turns clicks and typed numbers into page choices. The
 * plugin keeps one `Pagination` in the host's data, and later calls run its methods by name. What
 * a user picks goes through `choose`, while code moves the bar by `goToPage`, `updatePages` or
 * `updateItemsCount`. Redrawing rebuilds the whole bar from the fields; the listeners sit on the
 * host, so they outlive it and are bound just once.
 */
import { element } from "../../shared/markup";
import { pageWindow } from "./page-window";
import {
  ensureInstance,
  findInstance,
  installPlugin,
  methodOf,
  type Plugin,
  type PluginCall,
} from "./plugin";

interface PaginationOptions {
  pageSize: number;
  /** The width of the window of page numbers. */
  displayPage: number;
  currentPage: number;
  itemsCount: number;
  styleClass: string[];
  /** Instead of the page count that follows from the items. */
  pages?: number;
  /** Adds the total and the go-to box. */
  showCtrl: boolean;
  onSelect?(this: HTMLElement, page: number): void;
  /** The bar doesn't move by itself; its owner moves it once the page has loaded. */
  remote: boolean;
  /** "itemsCount": the total counts items, not pages. */
  displayInfoType?: string;
}

declare global {
  interface JQuery {
    pagination: Plugin<PluginCall<PaginationOptions, Pagination>, PaginationOptions, typeof Pagination>;
  }
}

/**
 * Smaller windows are raised to this: with `displayPage` 3, six pages are still listed in full, as
 * 5 + 1 fit without a gap.
 */
const minWindow = 5;
const dataKey = "korb-pagination";
const space = "\u00a0";

const defaults: PaginationOptions = {
  pageSize: 10,
  displayPage: minWindow,
  currentPage: 1,
  itemsCount: 0,
  styleClass: [],
  showCtrl: false,
  remote: false,
};

const isNumber = (value: unknown): value is number => Number.isFinite(value);

class Pagination {
  itemsCount: number;
  pageSize: number;
  displayPage: number;
  pages: number;
  currentPage: number;
  styleClass: string[];
  onSelect: PaginationOptions["onSelect"];
  showCtrl: boolean;
  remote: boolean;
  private readonly totalsItems: boolean;

  constructor(
    readonly host: JQuery,
    given?: Partial<PaginationOptions>,
  ) {
    // Merging into a new object keeps `defaults` unchanged for later bars.
    const options: PaginationOptions = jQuery.extend({}, defaults, given);
    const { itemsCount, pageSize, pages } = options;
    this.itemsCount = itemsCount;
    this.pageSize = pageSize;
    this.displayPage = Math.max(options.displayPage, minWindow);
    // 11 items at 10 a page make 2 pages; no items still make 1.
    this.pages = isNumber(pages) ? pages : Math.max(Math.ceil(itemsCount / pageSize), 1);
    this.currentPage = Math.max(options.currentPage, 1);
    this.styleClass = options.styleClass;
    this.onSelect = options.onSelect;
    this.showCtrl = options.showCtrl;
    this.remote = options.remote;
    // Settled here once: a bar that starts with no items goes on showing its page count after
    // `updateItemsCount`.
    this.totalsItems = options.displayInfoType === "itemsCount" && itemsCount !== 0;
    this.listen();
    this.draw();
  }

  updateItemsCount(count?: number, page?: number) {
    if (isNumber(count)) this.itemsCount = count;
    // Unlike in the constructor, a count of 0 gives 0 pages, and so a bar without numbers.
    this.updatePages(isNumber(count) ? Math.ceil(count / this.pageSize) : undefined, page);
  }

  updatePages(pages?: number, page?: number) {
    if (isNumber(pages)) this.pages = pages;
    // The current page is capped at the last page, a given one isn't. Both are raised to 1: on
    // page 3, a change to 0 pages gives min(3, 0) = 0 and then 1, where a refilled list starts.
    this.currentPage = Math.max(isNumber(page) ? page : Math.min(this.currentPage, this.pages), 1);
    this.draw();
  }

  /**
   * Moves the bar without calling `onSelect`; a page out of range changes nothing.
   */
  goToPage(page: number) {
    if (!this.hasPage(page)) return;
    this.currentPage = page;
    this.draw();
  }

  private hasPage(page: number) {
    return isNumber(page) && page >= 1 && page <= this.pages;
  }

  private listen() {
    const goToTypedPage = (event: JQuery.TriggeredEvent) => {
      event.preventDefault();
      // "7x" is read as 7; an empty box gives NaN, which `hasPage` refuses.
      const page = Number.parseInt(String(this.host.find(".page-num").val()), 10);
      if (this.hasPage(page)) this.choose(page, event.currentTarget);
    };
    this.host
      .on("click", "a", (event) => {
        event.preventDefault();
        const link = jQuery(event.currentTarget);
        // A disabled or active item still holds a link that can be clicked, so the refusal has to
        // be made here.
        if (link.parent().is(".disabled, .active")) return;
        this.choose(Number(link.attr("data")), event.currentTarget);
      })
      .on("click", ".page-confirm", goToTypedPage)
      .on("keydown", ".page-num", (event) => {
        if (event.key === "Enter") goToTypedPage(event);
      });
  }

  /**
   * Unless the bar is remote, it is redrawn before `onSelect` runs. The callback then sees the new
   * `currentPage`, but its `this`, the link, button or input that was used, is already detached
   * from the host.
   */
  private choose(page: number, control: HTMLElement) {
    if (!this.remote) {
      this.currentPage = page;
      this.draw();
    }
    this.onSelect?.call(control, page);
  }

  private draw() {
    const { host, currentPage, pages } = this;
    // Asked before `empty()`, which removes the focused element and loses the focus.
    const hadFocus = host.find(":focus").length > 0;
    const list = element(
      "ul",
      {},
      pageItem(currentPage - 1, "«上一页", { prev: true, disabled: currentPage <= 1 }),
      ...pageWindow(pages, this.displayPage, currentPage).map((page) =>
        page === "gap" ? gapItem() : pageItem(page, page, { active: page === currentPage }),
      ),
      pageItem(currentPage + 1, "下一页»", { next: true, disabled: currentPage + 1 > pages }),
    );
    const total = this.totalsItems ? ["共", this.itemsCount, "条"] : ["共", pages, "页"];
    const bar = element(
      "div",
      { class: "korb-pagination" },
      list,
      this.showCtrl && goToBox(total.join(space)),
    );
    host.empty().append(jQuery(bar).addClass(this.styleClass));
    // Gives keyboard users their place back without scrolling. With 0 pages there is no active
    // link to focus.
    if (hadFocus) bar.querySelector<HTMLElement>(".active a")?.focus({ preventScroll: true });
  }
}

function pageItem(page: number, label: string | number, classes: Record<string, boolean>) {
  const names = Object.keys(classes).filter((name) => classes[name]);
  const states = { "aria-current": classes.active && "page", "aria-disabled": classes.disabled && "true" };
  return element("li", { class: names.join(" ") }, element("a", { href: "#", data: page, ...states }, label));
}

const gapItem = () => element("li", { class: "dotted" }, element("span", {}, "..."));

const goToBox = (total: string) =>
  element(
    "div",
    {},
    `${total}${space}到${space}`,
    element("input", { type: "text", class: "page-num", inputmode: "numeric", "aria-label": "页码" }),
    space,
    element("button", { type: "button", class: "page-confirm" }, "确定"),
    `${space}页`,
  );

export function installPagination() {
  // The first call makes the bar, and a method name passed to it isn't run. Options passed to an
  // existing bar are ignored. The result is the `Pagination`, not the jQuery set, so the call ends
  // a chain.
  installPlugin("pagination", { defaults, Constructor: Pagination }, function (argument, ...rest) {
    const existing = findInstance(this, dataKey, Pagination);
    if (existing) methodOf(existing, argument)?.(...rest);
    return existing ?? ensureInstance(this, dataKey, Pagination, argument);
  });
}
