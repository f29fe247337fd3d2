/*
 * Builds the element of a dialog from its options: a header, a body and, if asked for, a footer
 * with its buttons. The buttons have no handlers here; they carry `data-` attributes, to which
 * `Modal` listens on the dialog's element.
 */
import { element } from "../../../shared/markup";
import type { ModalOptions } from "./options";

const button = (attributes: Record<string, string>, label = "") =>
  element("button", { type: "button", ...attributes }, label);

/**
 * A click on an element with this attribute makes `Modal` hide the dialog without confirming.
 */
const dismisses = { "data-dismiss": "modal" };

/** A dialog that leaves the page again once it has been hidden. */
export function buildDialog({
  id,
  title = "",
  body = "",
  okBtn,
  cancelBtn,
  hasfoot,
  closeBtn,
}: ModalOptions) {
  const content = element(
    "div",
    { class: "modal-content" },
    element(
      "div",
      { class: "modal-header" },
      closeBtn && button({ class: "korb-close", "aria-label": "关闭", ...dismisses }, "×"),
      element("h2", { class: "modal-title" }),
    ),
    element("div", { class: hasfoot ? "modal-body" : "modal-body no-foot" }),
    hasfoot &&
      element(
        "div",
        { class: "modal-footer" },
        button({ class: "korb-btn btn-primary btn-large", "data-ok": "modal" }, okBtn),
        !!cancelBtn && button({ class: "korb-btn btn-default btn-large", ...dismisses }, cancelBtn),
      ),
  );
  const dialog = jQuery<HTMLElement>(
    element(
      "div",
      { id, class: "korb-modal hide fade", tabindex: -1, role: "dialog", "data-hidetype": "remove" },
      element("div", { class: "modal-dialog" }, content),
    ),
  );
  // Parsed as markup, not shown as plain text.
  dialog.find(".modal-body").html(body);
  // `text()` reads the title back without its markup, so a title with "Hi" in bold gives the label
  // "Hi". `attr` returns the dialog itself.
  return dialog.attr("aria-label", dialog.find(".modal-title").html(title).text());
}
