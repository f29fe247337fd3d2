import {
  ensureInstance,
  findInstance,
  installPlugin,
  methodOf,
  type Plugin,
  type PluginCall,
} from "../plugin";
import { Modal, returnFocusTo } from "./modal";
import { trackOkListeners } from "./ok-listeners";
import { defaults, type ModalOptions } from "./options";

declare global {
  interface JQuery {
    /** Shows the dialog, unless the argument names a method. Options count only in the first call. */
    modal: Plugin<PluginCall<ModalOptions>, ModalOptions, typeof Modal>;
  }
}

const plugin: PluginCall<ModalOptions> = function (argument) {
  return this.each((_, element) => {
    const modal = ensureInstance(jQuery(element), "modal", Modal, argument);
    if (typeof argument === "string") methodOf(modal, argument)?.();
    else modal.show();
  });
};

function onTrigger(this: HTMLElement, event: JQuery.TriggeredEvent) {
  event.preventDefault();
  const selector = this.dataset.target ?? this.getAttribute("href")?.match(/#[^#]+$/)?.[0];
  if (!selector) return;
  // Unlike `jQuery(…)`, `find` never takes a string for markup.
  const dialog = jQuery(document.body).find(selector);
  // A menu's item is hidden by then, so the menu's toggle stands in for it.
  const [toggle] = jQuery(this).closest(".korb-dropdown-menu").parent().find("[data-toggle=dropdown]");
  returnFocusTo(toggle ?? this, dialog);
  plugin.call(dialog, findInstance(dialog, "modal", Modal) ? "toggle" : jQuery(this).data());
}

export function installModal() {
  installPlugin("modal", { defaults, Constructor: Modal }, plugin);
  trackOkListeners();
  jQuery(document).on("click", "[data-toggle=modal]", onTrigger);
}
