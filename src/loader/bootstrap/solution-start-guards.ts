// Inline scripts for the shells of pages that assemble themselves. They need nothing from the CDN, since they
// are what the visitor has when it fails.
import { firstPauseMs, pauseGrowth } from "../../shared/async/line-return";
import {
  englishErrorNotice,
  errorNotice,
  lostCodeNoticeId,
  startFailedEvent,
} from "../../shared/error-notice";
import { pageEndStyle, retryText } from "../../shared/page-end";

/** Longer than the gateway's timeout and the fallback document's together, and under twenty seconds. */
const blankPageTimeoutMs = 17_000;

/** Code that is there needs a moment to show the page by itself. */
const lineBackGraceMs = 3000;

/** An empty page may be as high as the screen, and would stand below the notice. */
const collapsePage =
  "<style>#root>*+*{height:0!important;min-height:0!important;overflow:hidden!important}</style>";

const lostCodeNotice = `<a href="" style="text-decoration:none;${pageEndStyle}">${retryText}</a>`;

/** A statement that brings the error notice at once, on a page that has `watchForBlankPage`. */
export const reportStartFailure = `window.dispatchEvent(new Event("${startFailedEvent}"));`;

/**
 * A statement that requires a module. If that can't be had, `fail` is called, and it is asked for again after pauses
 * that grow: browsers call themselves online on a line that leads nowhere.
 */
export const requireUntilThere = (id: string) => `(function ask(pauseMs) {
    require(["${id}"], { error: function () {
      fail();
      setTimeout(function () {
        rozadere.retry(["${id}"]);
        ask(pauseMs * ${pauseGrowth});
      }, pauseMs);
    } });
  })(${firstPauseMs});`;

/**
 * Shows the error notice in `#root` if that stays blank, whatever the reason; content that comes after all takes
 * its place, until a failure takes that away. A first screen from the server stays, and says at its end that the rest
 * is missing. Either way, the page is opened anew when a lost connection is back. The script stands right behind
 * `#root`, before any that could hold up the parser. A root that is never empty names a selector for its content.
 */
export function watchForBlankPage(contentSelector?: string, lang?: string) {
  const contentTest = contentSelector
    ? `root.querySelector(${JSON.stringify(contentSelector)})`
    : 'root.textContent.length > notice.textContent.length || root.querySelector("img")';
  return `(function (root) {
  var notice = document.createElement("div");
  // What a lost connection has cost may show only later.
  var isLineBack = false;
  function hasContent() {
    return ${contentTest};
  }
  function endFirstScreen() {
    if (!window.__earlyTaps || document.getElementById("${lostCodeNoticeId}")) return;
    var end = document.createElement("div");
    end.id = "${lostCodeNoticeId}";
    end.setAttribute("role", "status");
    end.innerHTML = ${JSON.stringify(lostCodeNotice)};
    root.parentNode.insertBefore(end, root.nextSibling);
    if (isLineBack) __openAnew(isIncomplete);
  }
  function showNotice(event) {
    if (notice.firstChild) return;
    if (hasContent()) return endFirstScreen();
    notice.innerHTML = ${JSON.stringify(collapsePage + (lang === "en" ? englishErrorNotice : errorNotice))};
    root.insertBefore(notice, root.firstChild);
    new MutationObserver(function (changes, observer) {
      if (!hasContent()) return;
      observer.disconnect();
      notice.remove();
      notice.textContent = "";
    }).observe(root, { childList: true, subtree: true });
    // Code that says so itself asks again for what it lacks, once the loader is there.
    if (isLineBack && !(event && window.rozadere)) __openAnew(isIncomplete);
  }
  addEventListener("${startFailedEvent}", showNotice);
  function isIncomplete() {
    return notice.firstChild || document.getElementById("${lostCodeNoticeId}");
  }
  addEventListener("online", function () {
    isLineBack = true;
    if (isIncomplete()) setTimeout(__openAnew, ${lineBackGraceMs}, isIncomplete);
  });
  addEventListener("offline", function () {
    isLineBack = false;
  });
  setTimeout(showNotice, ${blankPageTimeoutMs});
})(document.getElementById("root"));`;
}

/**
 * The markup for the combined file that carries the loader, with one retry. It is written into the document so
 * that the scripts behind it still wait; if it fails again, their definitions go nowhere instead of throwing.
 * Where a server has sent the first screen, the scripts run later, and `__loadAgain` holds up those behind.
 */
export function loaderScript(url: string) {
  const opening = `<script src="${url}" crossorigin>`;
  return `${opening}</script>
<script>
if (!window.rozadere) {
  define = function () {};
  if (window.__loadAgain) __loadAgain(${JSON.stringify(url)});
  else document.write('${opening}<\\/script>');
}
</script>`;
}
