import { holdFocus } from "../../../shared/hold-focus";
import { element } from "../../../shared/markup";
import { siteText } from "../texts/lookup";

export const dialogCloseMs = 300;

/**
 * Appends the content in a new element with `name` as its id and class, or returns why it can't. The content is
 * made of elements, never of a string: search words end up in it.
 */
export function mountMarkup(
  content: Element[],
  name: string,
  onMounted?: (root: HTMLElement) => void,
  parent: Element = document.body,
) {
  if (!content.length) return "document不能为空";
  if (!name) return "className不能为空";
  // The text decides the direction: a widget may fall back to English on a page in Arabic.
  const root = parent.appendChild(element("div", { id: name, class: name, dir: "auto" }, ...content));
  onMounted?.(root);
  return undefined;
}

export const button = (attributes: Record<string, unknown>, label?: string) =>
  element("button", { type: "button", ...attributes }, label);

export const closeIcon = (attributes: Record<string, unknown>, className = "") =>
  button({
    "aria-label": siteText("msite-cross-wap-forcebanner-open-cancel-new", "Cancel"),
    class: `footer-close-icon ${className}`.trim(),
    ...attributes,
  });

/** The mask and the box of the two force dialogs. */
export const forceDialogFrame = (title: string, ...controls: (Element | false)[]) =>
  element(
    "div",
    { id: "force-download-app", class: "footer-dialog" },
    element("div", { class: "footer-dialog-mask" }),
    element(
      "div",
      { class: "footer-dialog-box", role: "dialog", "aria-modal": "true", "aria-label": title },
      element("p", { role: "title-text", class: "footer-dialog-title" }, title),
      ...controls,
    ),
  );

/** A widget's element is hidden until its class says "show", and fades out while it says "close". */
export abstract class Widget {
  showState = false;
  private root?: HTMLElement;
  private returnFocus?: () => void;

  constructor(readonly id: string) {}

  abstract show(): void;

  /** Nothing once it has left the page. */
  protected get element() {
    return this.root?.isConnected ? this.root : undefined;
  }

  protected mount(...content: Element[]) {
    mountMarkup(content, this.id, (root) => {
      this.root = root;
    });
  }

  /** Takes over the element of an earlier widget with this id, if there is one. */
  protected mountOnce(...content: Element[]) {
    this.root = document.getElementById(this.id) ?? undefined;
    if (!this.root) this.mount(...content);
  }

  protected reveal() {
    this.showState = true;
    this.element?.setAttribute("class", `${this.id} show`);
    const dialog = this.element?.querySelector<HTMLElement>("[aria-modal]");
    const closeControl = dialog?.querySelector<HTMLElement>(".footer-close-icon, .footer-plain-button");
    if (dialog) this.returnFocus = holdFocus(dialog, closeControl);
  }

  /** Lets the popup queue move on. */
  protected endTurn({ remove = false } = {}) {
    window.PopupManager?.hide(this.id, remove);
  }

  protected dismiss(closeMs: number) {
    const root = this.element;
    this.showState = false;
    this.returnFocus?.();
    this.endTurn();
    root?.setAttribute("class", `${this.id} close`);
    setTimeout(() => root?.remove(), closeMs);
  }
}
