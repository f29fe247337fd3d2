import { lostCodeNoticeId, startFailedEvent } from "../../shared/error-notice";
import { pageEndStyle, retryText } from "../../shared/page-end";

/** Longer than the gateway's timeout and the fallback document's together, and under twenty seconds. */
const blankPageTimeoutMs = 17_000;

/** Code that is there needs a moment to show the page by itself. */
const lineBackGraceMs = 3000;

/**
 * Shows the notice in `#root` if that stays blank, whatever the reason; content that comes after all takes its place,
 * until a failure takes that away. A first screen from the server stays, and says at its end that the rest is missing.
 * Either way, the page is opened anew when a lost connection is back. A root that is never empty names a selector for
 * its content.
 */
export default function watchForBlankPage(noticeMarkup: string, contentSelector?: string) {
  const root = document.getElementById("root")!;
  const notice = document.createElement("div");
  // What a lost connection has cost may show only later.
  let isLineBack = false;

  function hasContent() {
    if (contentSelector) return root.querySelector(contentSelector);
    return root.textContent!.length > notice.textContent!.length || root.querySelector("img");
  }
  const isIncomplete = () => !!(notice.firstChild || document.getElementById(lostCodeNoticeId));
  function endFirstScreen() {
    if (!window.__earlyTaps || document.getElementById(lostCodeNoticeId)) return;
    const end = document.createElement("div");
    end.id = lostCodeNoticeId;
    end.setAttribute("role", "status");
    end.innerHTML = `<a href="" style="text-decoration:none;${pageEndStyle}">${retryText}</a>`;
    root.parentNode!.insertBefore(end, root.nextSibling);
    if (isLineBack) window.__openAnew!(isIncomplete);
  }
  function showNotice(event?: Event) {
    if (notice.firstChild) return;
    if (hasContent()) return endFirstScreen();
    notice.innerHTML = noticeMarkup;
    root.insertBefore(notice, root.firstChild);
    new MutationObserver((_, observer) => {
      if (!hasContent()) return;
      observer.disconnect();
      notice.remove();
      notice.textContent = "";
    }).observe(root, { childList: true, subtree: true });
    // Code that says so itself asks again for what it lacks, once the loader is there.
    if (isLineBack && !(event && window.rozadere)) window.__openAnew!(isIncomplete);
  }

  addEventListener(startFailedEvent, showNotice);
  addEventListener("online", () => {
    isLineBack = true;
    if (isIncomplete()) setTimeout(window.__openAnew!, lineBackGraceMs, isIncomplete);
  });
  addEventListener("offline", () => {
    isLineBack = false;
  });
  setTimeout(showNotice, blankPageTimeoutMs);
}
