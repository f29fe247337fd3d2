import { attempt } from "../../../shared/guarded";
import { hasOwn } from "../../../shared/values/objects";
import type { MenuEntry, TopBar } from "../kernel";
import { util } from "../util/index";
import { items } from "./items";

const defaultLeft = ["loginInfo", "notiqo", "mobile", "weekend"];
const defaultRight = [
  "myVendaro",
  "miniCart",
  "favorite",
  "guide",
  "pipe",
  "sellerCenter",
  "service",
  "siteMap",
];
/** Touch devices show these only to members. */
const memberItems = ["myVendaro", "miniCart", "favorite", "guide", "sellerCenter"];

const hoverDelayMs = 200;

/** One for all menus, so that the pointer can pass over some on its way to another. */
let hoverTimer: ReturnType<typeof setTimeout> | undefined;
/** The controller of the menus that are on the page now. */
let current: MenuController | undefined;

const withHome = (list: MenuEntry[]) => (list[0] === "home" ? list : ["home", ...list]);

const toggleOf = (menu: Element) => menu.querySelector<HTMLElement>(".arrow-icon-wrapper");

function closeFromOutside({ target }: Event) {
  if (!(target instanceof Element && target.closest(".J_Menu"))) current?.menuClose();
}

class MenuController {
  menus: HTMLElement[] = [];
  openClass: string;

  constructor(private bar: TopBar) {
    this.openClass = bar.isMobile ? "menu-click" : "menu-hover";
  }

  init() {
    this.render();
    this.bind();
  }

  render() {
    const { ui, isMobile, el } = this.bar;
    const left = ui.l || defaultLeft;
    const right = ui.r || defaultRight;
    const lists = {
      J_SiteNavBdL: isMobile ? withHome(left) : left,
      J_SiteNavBdR: isMobile ? right : withHome(right),
    };
    for (const [id, list] of Object.entries(lists)) {
      const container = util.$(id);
      if (container) container.innerHTML = this.renderUI(list);
    }
    // The menus are empty again, also those whose parts `reload` doesn't start anew.
    for (const { dataset } of util.selector("J_Menu", el))
      this.bar.set(dataset.fnName ?? "", "isRender", false);
  }

  renderUI(list: MenuEntry[]) {
    const { isMobile, isLogin } = this.bar;
    const isHidden = (key: string) =>
      isMobile && (key === "mobile" || (!isLogin && memberItems.includes(key)));
    const markupOf = (entry: MenuEntry) => {
      if (typeof entry !== "string") return entry?.tpl;
      const item = hasOwn(items, entry) && !isHidden(entry) && items[entry]?.(this.bar);
      return item ? item.outerHTML : "";
    };
    return list.map(markupOf).join("");
  }

  bind() {
    this.menus = this.bar.el ? util.selector("J_Menu", this.bar.el) : [];
    for (const menu of this.menus) this.menuBind(menu);
    // iOS makes no click of a tap on plain content.
    if (this.bar.isMobile)
      for (const type of ["click", "touchend"]) document.addEventListener(type, closeFromOutside);
  }

  menuBind(menu: HTMLElement) {
    if (this.bar.isMobile) this.bindTaps(menu);
    else this.bindHover(menu);
    this.bindKeys(menu);
  }

  menuOpen(menu: HTMLElement) {
    const { fnName } = menu.dataset;
    if (!fnName || this.renderContent(fnName)) this.setOpen(menu, true);
  }

  menuClose(menu?: HTMLElement) {
    for (const one of menu ? [menu] : this.menus) this.setOpen(one, false);
  }

  /** Has a part fill its menu, unless it has already. True when the menu may open. */
  private renderContent(name: string) {
    const record = this.bar.get(name);
    if (!record?.exports) return false;
    if (!record.isRender) {
      // Before the call, in which the part may take it back.
      record.isRender = true;
      record.cbResult = attempt(() => record.exports[record.cbRender ?? ""](), console.error);
    }
    return !!record.cbResult;
  }

  private setOpen(menu: HTMLElement, isOpen: boolean) {
    menu.classList.toggle(this.openClass, isOpen);
    toggleOf(menu)?.setAttribute("aria-expanded", `${isOpen}`);
  }

  private openAlone(menu: HTMLElement) {
    for (const other of this.menus) if (other !== menu) this.menuClose(other);
    this.menuOpen(menu);
  }

  private toggle(menu: HTMLElement) {
    if (menu.classList.contains(this.openClass)) this.menuClose(menu);
    else this.openAlone(menu);
  }

  private bindTaps(menu: HTMLElement) {
    menu.addEventListener("click", (event) => {
      event.stopPropagation();
      if (!util.contains(menu.querySelector(".menu-hd"), event.target)) return;
      event.preventDefault();
      this.toggle(menu);
    });
  }

  private bindHover(menu: HTMLElement) {
    const onCrossing = ({ type, relatedTarget }: MouseEvent) => {
      if (relatedTarget === menu || util.contains(menu, relatedTarget)) return;
      clearTimeout(hoverTimer);
      hoverTimer = setTimeout(
        () => (type === "mouseover" ? this.openAlone(menu) : this.menuClose()),
        hoverDelayMs,
      );
    };
    menu.addEventListener("mouseover", onCrossing);
    menu.addEventListener("mouseout", onCrossing);
    // Enter and Space on the arrow make a click without a count. Under the pointer the menu stays open.
    menu.addEventListener("click", ({ target, detail }) => {
      if (!detail && target === toggleOf(menu)) this.toggle(menu);
    });
  }

  private bindKeys(menu: HTMLElement) {
    menu.addEventListener("keydown", (event) => {
      if (event.key === "ArrowDown" && util.contains(menu.querySelector(".menu-hd"), event.target)) {
        event.preventDefault();
        this.openAlone(menu);
      } else if (event.key === "Escape") {
        this.menuClose(menu);
        toggleOf(menu)?.focus();
      }
    });
    menu.addEventListener("focusout", ({ relatedTarget }) => {
      if (relatedTarget && !util.contains(menu, relatedTarget)) this.menuClose(menu);
    });
  }
}

export function startMenus(bar: TopBar) {
  clearTimeout(hoverTimer);
  current = new MenuController(bar);
  current.init();
  bar.exports("fn-core", current);
}
