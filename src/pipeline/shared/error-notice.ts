import { errorNotice } from "../../shared/error-notice";

/** How long the error-page script gets before the plain notice takes its place. */
export const errorPageTimeoutMs = 2000;

/** The plain notice that fills the screen when there is no page to show. */
export function createErrorNotice() {
  const notice = document.createElement("div");
  notice.innerHTML = errorNotice;
  return notice;
}

/** Does the element show the visitor nothing? */
export const isBlank = (element: HTMLElement) =>
  // biome-ignore lint/performance/useDomNodeTextContent: scripts and hidden elements must not count
  !element.innerText.trim() && !element.querySelector("img,iframe,svg,canvas,video");
