import { minifySync } from "rolldown/utils";
import { firstPauseMs, pauseGrowth } from "../src/shared/async/line-return.ts";
import { maxDepartureMs } from "../src/shared/departure.ts";

const secondTryMark = "data-second-try";

const minified = (code: string) =>
  minifySync("lost-files.js", code, { compress: { target: "es2017" } }).code.trim();

/**
 * Stands in the head of every document, for what the page's own code can't mend.
 *
 * A script of the document that is lost is asked for once more, in its place: on a bad line, single connections break.
 * If that fails too, the page lacks part of its code: it is opened anew once a lost connection is back, which may be
 * before the loss is noticed. Whoever has begun to tap or type keeps it: some code may have come, and what they have
 * chosen would be gone.
 *
 * Browsers call themselves online on a line that leads nowhere, where a reload would cost what there is of the page. So
 * `__openAnew` asks for the page first, again and again, for as long as anything needs it; and for a lost script too,
 * since an ad blocker would keep that away from every new document.
 *
 * Browsers put a frame and an icon where an image can't be had. One without a text of its own leaves its place empty
 * instead, until it comes after all. It is hidden by an animation, since code that takes over a server's markup takes
 * away attributes and styles that it doesn't know.
 */
export const lostFilesScript = minified(`(function () {
  var lostUrls = [];
  var isLineBack = false;
  var isInUse = false;
  var needs = [];
  var timer;
  var leftAt = -Infinity;
  var fetchPage = window.fetch;
  function lacksScript() {
    return lostUrls.length && isLineBack && !isInUse;
  }
  function leave() {
    leftAt = Date.now();
  }
  // A reload would call off the way to another page, or begin the one to this page again.
  function openIf(isNeeded) {
    if (!isNeeded() || Date.now() - leftAt < ${maxDepartureMs}) return;
    leave();
    location.reload();
  }
  function ask(pauseMs) {
    clearTimeout(timer);
    needs = needs.filter(function (isNeeded) { return isNeeded(); });
    if (!needs.length && !lacksScript()) return;
    addEventListener("beforeunload", leave);
    timer = setTimeout(ask, pauseMs, pauseMs * ${pauseGrowth});
    fetchPage(location.href, { cache: "no-store", redirect: "manual" }).then(function (response) {
      if (!response.ok && response.type !== "opaqueredirect") return;
      needs.forEach(openIf);
      if (lacksScript()) lostUrls.forEach(function (url) {
        fetchPage(url, { cache: "no-store", mode: "no-cors" }).then(function () { openIf(lacksScript); }, function () {});
      });
    }).catch(function () {});
  }
  window.__openAnew = function (isNeeded) {
    if (needs.indexOf(isNeeded) < 0) needs.push(isNeeded);
    ask(${firstPauseMs});
  };
  var lostScript;
  // It is written into the document, so that the scripts behind it still wait.
  window.__tryAgain = function () {
    if (lostScript) document.write(lostScript.outerHTML);
    lostScript = null;
  };
  function replace(script) {
    var copy = document.createElement("script");
    [].forEach.call(script.attributes, function (attribute) { copy.setAttribute(attribute.name, attribute.value); });
    copy.async = script.async;
    script.replaceWith(copy);
  }
  function hide(image) {
    var hiding = image.animate({ opacity: [0, 0] }, { duration: 1, fill: "forwards" });
    image.addEventListener("load", function () { hiding.cancel(); }, { once: true });
  }
  addEventListener("error", function (event) {
    var element = event.target;
    if (element.tagName === "IMG" && !element.alt && element.animate) hide(element);
    if (element.tagName !== "SCRIPT" || window.__earlyTaps) return;
    // A page may call a script lost that has come.
    if (event.isTrusted && element.hasAttribute("${secondTryMark}")) {
      element.removeAttribute("${secondTryMark}");
      // Safari answers a second request for the same URL with the first one's failure.
      element.setAttribute("src", element.getAttribute("src") + "?t=again.js");
      if (element.async || element.defer) replace(element);
      else lostScript = element;
      return event.stopImmediatePropagation();
    }
    // Who adds a script by code deals with its loss, and so does a first screen from the server.
    if (!element.async) {
      lostUrls.push(element.src);
      ask(${firstPauseMs});
    }
  }, true);
  ["click", "input"].forEach(function (type) {
    addEventListener(type, function (event) {
      isInUse = true;
      // iPhones have no "beforeunload".
      if (event.target.closest && event.target.closest('a[href^="http"],a[href^="/"]')) leave();
    }, true);
  });
  addEventListener("online", function () {
    isLineBack = true;
    ask(${firstPauseMs});
  });
})();`);

/** Marks the document's scripts, and puts the second try behind each that holds up the parser. */
export const withSecondTries = (markup: string) =>
  markup.replace(/(<script[^>]*\ssrc="[^>]*)><\/script>/g, (_, opening: string) => {
    const script = `${opening} ${secondTryMark}></script>`;
    return /\s(async|defer)\b/.test(opening) ? script : `${script}<script>__tryAgain()</script>`;
  });
