/*
 * Keeps one modal dialog, built on the first call of `tip` and reused afterwards. `show` fills in
 * the texts, reveals the mask and holds the focus inside the box; `hide` covers it up again and
 * releases the focus.
 */
import { holdFocus } from "../../../shared/hold-focus";
import { element } from "../../../shared/markup";

let dialog: ReturnType<typeof createDialog> | undefined;

/** The page's one dialog. */
export default function tip() {
  dialog ??= createDialog();
  return dialog;
}

function createDialog() {
  const header = element("h2", { id: "J_tipTitle" });
  const description = element("p");
  const close = element("button", { type: "button", onclick: hide, ontouchend: hideByTouch }, "确定");
  const attributes = { class: "mosaiko-app-download-tip", role: "alertdialog", "aria-labelledby": header.id };
  const box = element("div", attributes, header, description, close);
  const mask = element("div", { class: "mosaiko-app-download-mask", hidden: true }, box);
  // The body must exist by the first call of `tip`.
  document.body.append(mask);
  let returnFocus: (() => void) | undefined;

  function hide() {
    mask.hidden = true;
    returnFocus?.();
    returnFocus = undefined;
  }
  /** The click that follows a touch would reach whatever lies below the dialog. */
  function hideByTouch(event: Event) {
    event.preventDefault();
    event.stopPropagation();
    hide();
  }

  return {
    hide,
    show({ title, desc }: { title?: string; desc?: string } = {}) {
      // A text that is left out keeps its value from the previous call.
      if (title) header.textContent = title;
      if (desc) description.textContent = desc;
      mask.hidden = false;
      // When the dialog is already open, the first release function is kept, so a second `show`
      // doesn't hold the focus twice.
      returnFocus ??= holdFocus(box, close);
      close.focus();
    },
  };
}
