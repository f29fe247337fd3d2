import { followCovers } from "../../shared/cover-history";
import { button, type Content, div, element, followTaps, holdSecondTap, icon } from "../kit";
import Events from "../libraries/events";
import "./overlays.css";

export interface CoverOptions {
  /** Names the dialog, and stands at its top unless there is a `header`. */
  title?: string;
  header?: Content;
  className?: string;
  contentBody?: Content;
  hasFooter?: boolean;
  /** A string becomes a button that closes the cover. */
  contentFooter?: Content;
  /** By default the cover is an entry of the history, and the back button closes it. */
  disableRoute?: boolean;
}

interface ShownCover {
  isRouted: boolean;
  hide(): void;
}

/** The covers that are shown, the topmost last. */
const stack: ShownCover[] = [];
const lowestLayer = 100;

let alignHistory: (() => void) | undefined;

/** A modal sheet that rises from the foot of the screen. */
export default class Cover<Topics extends Record<keyof Topics, unknown[]> = {}> extends Events<Topics> {
  readonly $el: HTMLElement;
  readonly body: HTMLElement;
  private dialog: HTMLElement;
  private opener: Element | null = null;
  readonly isRouted: boolean;

  constructor({
    title = "",
    header,
    className = "",
    contentBody,
    hasFooter,
    contentFooter,
    disableRoute = false,
  }: CoverOptions = {}) {
    super();
    this.isRouted = !disableRoute;
    alignHistory ??= followCovers(
      () => stack.filter(({ isRouted }) => isRouted).length,
      () => stack[stack.length - 1]?.hide(),
    );
    const onclick = () => this.hide();
    const footer =
      typeof contentFooter === "string"
        ? button({ class: "primary", onclick }, contentFooter)
        : contentFooter;
    // Focusable, so that keys can scroll it.
    this.body = element("div", { class: "body", tabindex: 0 }, contentBody);
    this.dialog = element(
      "div",
      { class: "sheet", role: "dialog", "aria-modal": "true", "aria-label": title, tabindex: -1 },
      button({ class: "close", "aria-label": "关闭", onclick }, icon("close", 18)),
      header ?? element("h2", {}, title),
      this.body,
      hasFooter && div("footer", footer),
    );
    this.$el = div(`cover ${className}`, element("div", { class: "backdrop", onclick }), this.dialog);
    this.$el.hidden = true;
    document.body.append(this.$el);

    document.addEventListener(
      "keydown",
      ({ key }) => key === "Escape" && this.isOnTop && setTimeout(onclick),
    );
    document.addEventListener("focusin", () => {
      if (this.isOnTop && !this.dialog.contains(document.activeElement)) this.dialog.focus();
    });
  }

  get isShown() {
    return !this.$el.hidden;
  }

  private get isOnTop() {
    return stack[stack.length - 1] === this;
  }

  show() {
    if (this.isShown) return;
    followTaps();
    this.opener = document.activeElement;
    this.$el.style.zIndex = String(lowestLayer + stack.push(this));
    this.$el.hidden = false;
    document.documentElement.classList.add("covered");
    this.dialog.focus({ preventScroll: true });
    alignHistory?.();
  }

  hide() {
    if (!this.isShown) return;
    stack.splice(stack.indexOf(this), 1);
    this.$el.hidden = true;
    document.documentElement.classList.toggle("covered", stack.length > 0);
    if (this.opener instanceof HTMLElement) this.opener.focus({ preventScroll: true });
    alignHistory?.();
    holdSecondTap();
  }
}
