/*
 * Removes a notice when it is dismissed and, once the DOM is ready, shows the remembered ones that
 * have no stored dismissal.
 */
import { localStore } from "../../shared/storage";

const storageKey = (message: Element) => `korb-msg-${message.id}`;
const isRemembered = (message: Element) => message.id !== "" && message.classList.contains("remember");

function dismiss(this: HTMLElement, event: JQuery.TriggeredEvent) {
  event.preventDefault();
  // `remove()` returns the detached set, so id and class are still readable; outside a message it
  // is empty.
  const [message] = jQuery(this).closest(".korb-msg").remove();
  if (message && isRemembered(message)) localStore.set(storageKey(message), "1");
}

function showUndismissed() {
  jQuery(".korb-msg")
    .filter((_, message) => isRemembered(message) && !localStore.get(storageKey(message)))
    .show();
}

/** Notices that a visitor dismisses once and never sees again. */
export function installMessages() {
  jQuery(document).on("click", "[data-dismiss=msgs]", dismiss);
  jQuery(showUndismissed);
}
