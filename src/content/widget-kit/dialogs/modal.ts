import { afterTransition, transitionSupport } from "../transition";
import { buildDialog } from "./markup";
import { latestOkListener } from "./ok-listeners";
import { defaults, type ModalOptions } from "./options";

const namedWidthsPx: Record<string, number> = { small: 440, normal: 590, large: 790 };
/** The free space above and below a dialog stands at 1 : 1.618. */
const spaceShares = 2.618;
/** Leaves room for a time picker, which lies ten above its dialog. */
const zIndexStep = 20;
const focusEvent = "focusin.korbModal";
const escapeEvent = "keyup.korbModal";

/** The dialogs on the page, the topmost last. */
let shown: Modal[] = [];

/** Only the topmost dialog has the focus. */
function holdFocus({ target }: { target: Element | null }) {
  const dialog = shown[shown.length - 1]?.element;
  if (dialog && !dialog[0]?.contains(target)) dialog.trigger("focus");
}

export class Modal {
  readonly element: JQuery;
  readonly options: ModalOptions;
  isShown = false;
  hideReason: "ok" | "" = "";
  hasShaded = false;
  private backdrop?: JQuery;
  private autoHideTimer?: ReturnType<typeof setTimeout>;
  private cancelStep?: () => void;

  /** Without an element, it builds one from the options. */
  constructor(element: JQuery | null, options?: Partial<ModalOptions>) {
    this.options = jQuery.extend({}, defaults, element?.data(), options);
    this.element = element ?? buildDialog(this.options).appendTo(document.body);
    const { transition, width, height, remote } = this.options;
    const body = this.element.find(".modal-body");
    if (!transition) this.element.removeClass("fade");
    this.element
      .on("click", "[data-dismiss=modal]", (event) => this.hide(event))
      .on("click", "[data-ok=modal]:not(.disabled)", (event) => this.okHide(event));
    if (width) {
      const size = namedWidthsPx[width] ?? width;
      this.element.width(size).css("margin-left", `${-Number.parseInt(String(size), 10) / 2}px`);
    }
    if (height) body.height(height);
    if (remote && typeof remote === "string") body.load(remote, () => this.resize());
  }

  toggle() {
    if (this.isShown) this.hide();
    else this.show();
  }

  show() {
    if (!this.announce("show") || this.isShown) return;
    this.isShown = true;
    this.hideReason = "";
    // Until the dialog takes the focus, a key would press again what has opened it.
    jQuery(":focus").trigger("blur");
    if (this.options.keyboard) {
      this.element.on(escapeEvent, (event) => {
        if (event.key === "Escape") this.hide();
      });
    }
    this.addBackdrop();
    this.raiseAboveOthers();
    this.after(this.backdrop, () => this.reveal());
  }

  hide(event?: JQuery.Event) {
    event?.preventDefault();
    if (this.hideReason !== "ok") this.element.trigger("cancelHide");
    if (!this.announce("hide") || !this.isShown) return;
    this.isShown = false;
    clearTimeout(this.autoHideTimer);
    shown = shown.filter((other) => other !== this && other.element[0]?.isConnected);
    holdFocus({ target: document.activeElement });
    this.element.off(escapeEvent).removeClass("in").attr("aria-hidden", "true");
    this.after(this.element, () => {
      this.element.hide();
      this.after(this.backdrop?.removeClass("in"), () => this.finishHiding());
    });
  }

  okHide(event?: JQuery.Event) {
    const veto = this.options.okHide ?? latestOkListener(this.element);
    // A second click, while the dialog fades out, must not confirm twice.
    if (event && (!this.isShown || veto?.call(this) === false)) return;
    const { isShown: wasShown, hideReason: earlierReason } = this;
    this.hideReason = "ok";
    this.hide(event);
    const isRefused = this.isShown || !wasShown;
    if (isRefused) this.hideReason = earlierReason;
  }

  shadeIn() {
    if (this.hasShaded) return;
    this.hasShaded = true;
    jQuery('<div class="shade in">').css("background", this.options.bgcolor).appendTo(this.element);
  }

  shadeOut() {
    this.hasShaded = false;
    this.element.children(".shade").remove();
  }

  shadeToggle() {
    if (this.hasShaded) this.shadeOut();
    else this.shadeIn();
  }

  /** The style sheet puts the dialog's top edge at half the viewport's height. */
  resize() {
    const windowHeight = jQuery(window).height() ?? 0;
    const freeSpace = Math.max(windowHeight - (this.element.height() ?? 0), 0);
    this.element.css("margin-top", `${Math.trunc(freeSpace / spaceShares - windowHeight / 2)}px`);
  }

  /** Fires a cancelable event; false if a listener has prevented it. */
  private announce(type: "show" | "hide") {
    const event = jQuery.Event(type);
    this.element.trigger(event);
    return !event.isDefaultPrevented();
  }

  /** Takes the next step once an element has faded. A show drops the steps left of a hide, and the reverse. */
  private after(element: JQuery | undefined, step: () => void) {
    this.cancelStep?.();
    const support = this.element.hasClass("fade") && transitionSupport();
    if (element && support) this.cancelStep = afterTransition(element, support.end, step);
    else step();
  }

  private addBackdrop() {
    const { backdrop, bgcolor } = this.options;
    if (!backdrop) return;
    this.backdrop ??= jQuery('<div class="korb-modal-backdrop">')
      .toggleClass("fade", this.element.hasClass("fade"))
      .css("background", bgcolor)
      .on("click", (event) => {
        // The second click of a double click on what has opened the dialog lands here.
        if (backdrop === "static" || Number(event.detail) > 1) this.element.trigger("focus");
        else this.hide(event);
      })
      .appendTo(document.body);
    fadeIn(this.backdrop);
  }

  /** A dialog that opens over another covers it with its backdrop, wherever each stands in the document. */
  private raiseAboveOthers() {
    const own = this.element.add(this.backdrop ?? []).css("z-index", "");
    const others = jQuery(".korb-modal:visible, .korb-modal-backdrop").not(own).get();
    const top = Math.max(0, ...others.map((other) => Number(getComputedStyle(other).zIndex) || 0));
    if (top === 0) return;
    this.backdrop?.css("z-index", top + zIndexStep);
    this.element.css("z-index", top + 2 * zIndexStep);
  }

  private reveal() {
    const { element, options } = this;
    if (!element[0]?.isConnected) element.appendTo(document.body);
    element.show();
    this.resize();
    fadeIn(element.attr("aria-hidden", "false"));
    shown.push(this);
    jQuery(document).off(focusEvent).on(focusEvent, holdFocus);
    this.after(element, () => {
      if (Number(options.timeout) > 0) this.autoHideTimer = setTimeout(() => this.hide(), options.timeout);
      element.trigger("focus").trigger("shown");
    });
  }

  private finishHiding() {
    const { element } = this;
    this.backdrop?.remove();
    this.backdrop = undefined;
    element.trigger(this.hideReason === "ok" ? "okHidden" : "cancelHidden");
    this.hideReason = "";
    element.trigger("hidden");
    if (element.data("hidetype") === "remove") element.remove();
  }
}

function fadeIn(element: JQuery) {
  // Measuring lays the element out, which gives the transition something to start from.
  element.prop("offsetWidth");
  element.addClass("in");
}

/** Gives the focus back when the dialog next starts to hide. */
export function returnFocusTo(opener: Element | null, dialog: JQuery) {
  dialog.one("hide", () => {
    // While "hide" is being fired, the dialog still keeps the focus inside itself.
    Promise.resolve().then(() => opener instanceof HTMLElement && opener.focus());
  });
}
