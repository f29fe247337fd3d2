/*
 * Builds the dialogs behind `jQuery.alert` and `jQuery.confirm`. Both call `jQuery._modal`, which
 * merges common defaults, the kind's texts and the caller's options, creates a `Modal`, binds the
 * callbacks found among the options and shows the dialog.
 */
import { Modal, returnFocusTo } from "./modal";
import type { ModalOptions } from "./options";

const events = ["show", "shown", "hide", "hidden", "okHidden", "cancelHide", "cancelHidden"] as const;

type Callbacks = Record<(typeof events)[number], (this: HTMLElement, event: JQuery.Event) => unknown>;
type DialogOptions = Partial<ModalOptions & Callbacks & { type: string }>;

declare global {
  interface JQueryStatic {
    /** A string is the body. Returns the dialog. */
    alert(options: DialogOptions | string): JQuery;
    confirm(options: DialogOptions | string): JQuery;
    _modal: typeof openDialog;
  }
}

const kinds = {
  alert: { type: "alert", title: "注意" },
  confirm: { type: "confirm", title: "提示", cancelBtn: "取消" },
};

function openDialog(kind: keyof typeof kinds, given: DialogOptions | string) {
  const own = typeof given === "string" ? { body: given } : given;
  // Later objects win, so a caller's `title` or `okBtn` replaces the preset; `extend` skips
  // undefined values.
  const options: DialogOptions = jQuery.extend({ id: Date.now(), okBtn: "确定" }, kinds[kind], own);
  const modal = new Modal(null, options);
  const dialog = modal.element.data("modal", modal);
  // Bound before `modal.show()`, so callbacks can hear the opening too.
  for (const type of events) {
    const callback = options[type];
    if (typeof callback === "function") dialog.on(type, callback);
  }
  // Reads the focused element before `show()` can move the focus.
  returnFocusTo(document.activeElement, dialog);
  modal.show();
  return dialog;
}

export function installReadyMadeDialogs() {
  jQuery._modal = openDialog;
  jQuery.alert = (options) => jQuery._modal("alert", options);
  jQuery.confirm = (options) => jQuery._modal("confirm", options);
}
