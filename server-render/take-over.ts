// What the page does with a first screen that came in its document. Inline scripts, for browsers of any age.

/** Before a file that has failed is asked for again; each further pause is three times as long. */
const firstPauseMs = 1000;
/** By then a file that hasn't come is asked for once more. */
const patienceMs = 5000;
/** By then the page's code starts, whatever has become of the largest image. */
const maxWaitMs = 1000;

/**
 * Stands right behind the screen. Where that was made for another device than this one, it is taken away, and the
 * page renders itself. A tap on a button is kept until there is code to answer it: of several on one button only the
 * last, in its place among those on others. Links work without.
 */
export const guardScreen = (device: string) => `(function (root) {
  if ((window.__detectedDevice || "${device}") !== "${device}") {
    (root.querySelector(".client-ssr-page") || root).textContent = "";
    return;
  }
  __ssrType = "docSsr";
  window.__earlyTaps = [];
  addEventListener("click", function (event) {
    var button = event.target.closest && event.target.closest("button,[role=button],[role=tab]");
    if (!button || !window.__earlyTaps || event.defaultPrevented) return;
    __earlyTaps = __earlyTaps.filter(function (other) { return other !== button; }).concat(button);
  });
})(document.getElementById("root"));`;

const later = "text/later";

/** Keeps the scripts of some markup from running by themselves. Those in quotes are text of another script. */
export const postponeScripts = (markup: string) =>
  markup.replace(/(?<!')<script( src="[^"]*")?/g, (_, source = "") => `<script type="${later}"${source}`);

/**
 * Stands at the end of the document: hands the page its data, and runs its scripts in their order once the screen
 * and its largest image are painted. Until then they would only take time from both, unless a button waits for them.
 */
export const startAfterPaint = (data: string) => `(function () {
  var isShown = window.__ssrType === "docSsr";
  if (isShown) {
    beforeInitData = Date.now();
    __INIT_DATA = ${data};
  }
  var scripts = [].slice.call(document.querySelectorAll('script[type="${later}"]'));
  var isStarted = false;
  var returns = 0;
  addEventListener("online", function () { returns++; });
  function load(url, next, fail) {
    var seenReturns = returns;
    var copies = [];
    function loadAgain() { load(url, next, fail); }
    function add(source) {
      var script = document.createElement("script");
      copies.push(script);
      script.crossOrigin = "anonymous";
      script.onload = function () {
        clearTimeout(timer);
        // In another document the late copy doesn't run.
        copies.forEach(function (copy) { if (copy !== script) document.implementation.createHTMLDocument("").adoptNode(copy); });
        next();
      };
      script.onerror = function () {
        copies.splice(copies.indexOf(script), 1);
        if (copies.length) return;
        clearTimeout(timer);
        // The connection may be back before its loss is noticed.
        if (returns > seenReturns) return loadAgain();
        if (navigator.onLine) return fail();
        addEventListener("online", loadAgain, { once: true });
      };
      script.src = source;
      document.body.appendChild(script);
    }
    add(url);
    // One request may hang while the others get through. Browsers would have a second one of its URL wait for it.
    var timer = setTimeout(function () { add(url + "?t=again.js"); }, ${patienceMs});
  }
  // Browsers call themselves online on a line that leads nowhere.
  function loadUntilThere(url, next, pauseMs) {
    function tryLater() {
      setTimeout(function () { loadUntilThere(url, next, pauseMs * 3); }, pauseMs);
    }
    load(url, function () {
      if (window.rozadere) next();
      else tryLater();
    }, tryLater);
  }
  function runNext() {
    var script = scripts.shift();
    if (!script) return;
    var url = script.getAttribute("src");
    if (url) return load(url, runNext, function () {
      // What follows may do without this file, but not without the loader; that is asked for below.
      if (window.rozadere) loadUntilThere(url, function () {}, ${firstPauseMs});
      runNext();
    });
    var copy = document.createElement("script");
    copy.text = script.text;
    document.body.appendChild(copy);
    if (!copy.isWaiting) runNext();
  }
  function start() {
    if (isStarted) return;
    isStarted = true;
    __loadAgain = function (url) {
      document.body.lastChild.isWaiting = true;
      loadUntilThere(url, runNext, ${firstPauseMs});
    };
    runNext();
  }
  function fetchAhead() {
    scripts.forEach(function (script) {
      if (!script.getAttribute("src")) return;
      var link = document.createElement("link");
      link.rel = "preload";
      link.as = "script";
      link.crossOrigin = "anonymous";
      link.setAttribute("fetchpriority", "low");
      link.href = script.getAttribute("src");
      document.head.appendChild(link);
    });
  }
  function afterPaint(action) {
    requestAnimationFrame(function () { setTimeout(action); });
  }
  function begin() {
    if (!isShown) {
      fetchAhead();
      return start();
    }
    var image = document.querySelector('#root img[fetchpriority="high"]');
    setTimeout(start, ${maxWaitMs});
    function startIfTapped() {
      if (window.__earlyTaps && __earlyTaps.length) start();
    }
    startIfTapped();
    addEventListener("click", startIfTapped);
    afterPaint(function () {
      fetchAhead();
      if (!image || image.complete) return afterPaint(start);
      image.addEventListener("load", function () { afterPaint(start); });
      image.addEventListener("error", start);
    });
  }
  if (document.readyState === "loading") document.addEventListener("DOMContentLoaded", begin);
  else begin();
})();`;
