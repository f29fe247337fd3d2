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
  const box = { class: "mosaiko-app-download-tip", role: "alertdialog", "aria-labelledby": header.id };
  const mask = element(
    "div",
    { class: "mosaiko-app-download-mask", hidden: true },
    element("div", box, header, description, close),
  );
  document.body.append(mask);

  function hide() {
    mask.hidden = true;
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
      if (title) header.textContent = title;
      if (desc) description.textContent = desc;
      mask.hidden = false;
      close.focus();
    },
  };
}
