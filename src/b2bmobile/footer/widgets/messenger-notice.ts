/*
 * Mounts a bar with one offer above the messages and shows short toasts, for which the bar brings
 * its own area. The offer's handler receives `close` and decides itself whether to use it. Closing
 * hides the bar and marks the session; the close icon also records it.
 */
import { element } from "../../../shared/markup";
import { setSession } from "../../common/storage";
import { recordFooter } from "../records";
import { button, closeIcon, mountMarkup } from "./widget";

interface Notice {
  /** Names the record of its closing. */
  kind: "pwa" | "notification";
  title: string;
  linkText: string;
  onLink(close: () => void): void;
}

export const toastDurationMs = 2000;
const noticeId = "messenger-panel";

export const recordNotice = (action: string) => recordFooter(noticeId, action);

/** Shows a text in the page's first toast area, unless another is showing. */
export function toast(text: string) {
  const area = document.querySelector(".toast-wrap");
  // The class serves as a lock: a text that comes within the 2000 ms of another is dropped, not
  // queued.
  if (!area || area.classList.contains("toastAnimate")) return;
  area.textContent = text;
  area.className = "toast-wrap toastAnimate";
  setTimeout(() => area.classList.remove("toastAnimate"), toastDurationMs);
}

/** A bar above the visitor's messages, with one offer. */
export function mountNotice({ kind, title, linkText, onLink }: Notice, container?: Element) {
  // `close` can be named here because function declarations are hoisted.
  const link = button({ id: "messenger-notice-content", onclick: () => onLink(close) }, linkText);
  const onClose = () => {
    close();
    recordNotice(`${kind}-close`);
  };
  const content = [
    element("i", { class: "iconfont-notifications-fill" }),
    element("p", {}, `${title} `, link),
    closeIcon({ id: "messenger-notice-close", onclick: onClose }),
    element("div", { class: "toast-wrap", role: "status" }),
  ];
  mountMarkup(content, noticeId, undefined, container);

  function close() {
    // Climbs from this notice's own link, so it finds the bar that the link is in. The bar is
    // hidden and stays in the document.
    link.closest<HTMLElement>(`.${noticeId}`)?.style.setProperty("display", "none");
    setSession(noticeId, true);
  }
}
