import { pauseGrowth } from "../../src/shared/async/line-return";

/** Before a file that has failed is asked for again. */
const firstPauseMs = 1000;
/** By then a file that hasn't come is asked for once more. */
const minPatienceMs = 5000;
/** On a slow line, a second request would only hold up the first: it waits so many times as long as the screen took. */
const patience = 2;
/** By then the page's code starts, whatever has become of the largest image. */
const maxWaitMs = 1000;

/**
 * Stands at the end of the document, and runs the page's scripts, which have the given type, in their order once the
 * screen and its largest image are painted. Until then they would only take time from both, unless a button waits for
 * them.
 */
export default function startAfterPaint(laterType: string) {
  const isShown = window.__ssrType === "docSsr";
  const scripts = [...document.querySelectorAll<HTMLScriptElement>(`script[type="${laterType}"]`)];
  let isStarted = false;
  let isWaiting = false;
  let patienceMs = minPatienceMs;
  let returns = 0;
  addEventListener("online", () => {
    returns++;
  });

  function load(url: string, next: () => void, fail: () => void) {
    const seenReturns = returns;
    const copies: HTMLScriptElement[] = [];
    const loadAgain = () => load(url, next, fail);
    function add(source: string) {
      const script = document.createElement("script");
      copies.push(script);
      script.crossOrigin = "anonymous";
      script.onload = () => {
        clearTimeout(timer);
        // In another document the late copy doesn't run.
        for (const copy of copies)
          if (copy !== script) document.implementation.createHTMLDocument("").adoptNode(copy);
        next();
      };
      script.onerror = () => {
        copies.splice(copies.indexOf(script), 1);
        if (copies.length) return;
        clearTimeout(timer);
        // The connection may be back before its loss is noticed.
        if (returns > seenReturns) loadAgain();
        else if (navigator.onLine) fail();
        else addEventListener("online", loadAgain, { once: true });
      };
      script.src = source;
      document.body.appendChild(script);
    }
    add(url);
    // One request may hang while the others get through. Browsers would have a second one of its URL wait for it.
    const timer = setTimeout(() => add(`${url}?t=again.js`), patienceMs);
  }
  // Browsers call themselves online on a line that leads nowhere.
  function loadUntilThere(url: string, next: () => void, pauseMs = firstPauseMs) {
    const tryLater = () => {
      setTimeout(() => loadUntilThere(url, next, pauseMs * pauseGrowth), pauseMs);
    };
    load(url, () => (window.rozadere ? next() : tryLater()), tryLater);
  }
  function runNext() {
    const script = scripts.shift();
    if (!script) return;
    const url = script.getAttribute("src");
    if (url)
      return load(url, runNext, () => {
        // What follows may do without this file, but not without the loader; that is asked for below.
        if (window.rozadere) loadUntilThere(url, () => {});
        runNext();
      });
    const copy = document.createElement("script");
    copy.text = script.text;
    isWaiting = false;
    document.body.appendChild(copy);
    if (!isWaiting) runNext();
  }
  function start() {
    if (isStarted) return;
    isStarted = true;
    patienceMs = Math.max(minPatienceMs, performance.now() * patience);
    // One of the scripts calls it, as it runs.
    window.__loadAgain = (url) => {
      isWaiting = true;
      loadUntilThere(url, runNext);
    };
    runNext();
  }
  function fetchAhead() {
    for (const script of scripts) {
      const url = script.getAttribute("src");
      if (!url) continue;
      const link = document.createElement("link");
      link.rel = "preload";
      link.as = "script";
      link.crossOrigin = "anonymous";
      link.setAttribute("fetchpriority", "low");
      link.href = url;
      document.head.appendChild(link);
    }
  }
  const afterPaint = (action: () => void) => requestAnimationFrame(() => setTimeout(action));
  function begin() {
    if (!isShown) {
      fetchAhead();
      return start();
    }
    const image = document.querySelector<HTMLImageElement>('#root img[fetchpriority="high"]');
    setTimeout(start, maxWaitMs);
    const startIfTapped = () => {
      if (window.__earlyTaps?.length) start();
    };
    startIfTapped();
    addEventListener("click", startIfTapped);
    afterPaint(() => {
      fetchAhead();
      if (!image || image.complete) return afterPaint(start);
      image.addEventListener("load", () => afterPaint(start));
      image.addEventListener("error", start);
    });
  }
  if (document.readyState === "loading") document.addEventListener("DOMContentLoaded", begin);
  else begin();
}
