import { firstPauseMs, pauseGrowth } from "../../shared/async/line-return";
import { maxDepartureMs } from "../../shared/departure";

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
export default function watchForLostFiles(secondTryMark: string) {
  const lostUrls: string[] = [];
  let isLineBack = false;
  let isInUse = false;
  let needs: (() => boolean)[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;
  let leftAt = Number.NEGATIVE_INFINITY;
  const fetchPage = window.fetch;

  const lacksScript = () => lostUrls.length > 0 && isLineBack && !isInUse;
  function leave() {
    leftAt = Date.now();
  }
  // A reload would call off the way to another page, or begin the one to this page again.
  function openIf(isNeeded: () => boolean) {
    if (!isNeeded() || Date.now() - leftAt < maxDepartureMs) return;
    leave();
    location.reload();
  }
  function ask(pauseMs: number) {
    clearTimeout(timer);
    needs = needs.filter((isNeeded) => isNeeded());
    if (!needs.length && !lacksScript()) return;
    addEventListener("beforeunload", leave);
    timer = setTimeout(ask, pauseMs, pauseMs * pauseGrowth);
    fetchPage(location.href, { cache: "no-store", redirect: "manual" })
      .then((response) => {
        if (!response.ok && response.type !== "opaqueredirect") return;
        needs.forEach(openIf);
        if (lacksScript()) lostUrls.forEach(openOnceThere);
      })
      .catch(() => {});
  }
  function openOnceThere(url: string) {
    fetchPage(url, { cache: "no-store", mode: "no-cors" }).then(
      () => openIf(lacksScript),
      () => {},
    );
  }
  window.__openAnew = (isNeeded) => {
    if (!needs.includes(isNeeded)) needs.push(isNeeded);
    ask(firstPauseMs);
  };

  let lostScript: HTMLScriptElement | undefined;
  // It is written into the document, so that the scripts behind it still wait.
  window.__tryAgain = () => {
    if (lostScript) document.write(lostScript.outerHTML);
    lostScript = undefined;
  };

  function replace(script: HTMLScriptElement) {
    const copy = document.createElement("script");
    for (const { name, value } of script.attributes) copy.setAttribute(name, value);
    copy.async = script.async;
    script.replaceWith(copy);
  }
  function hide(image: HTMLImageElement) {
    const hiding = image.animate({ opacity: [0, 0] }, { duration: 1, fill: "forwards" });
    image.addEventListener("load", () => hiding.cancel(), { once: true });
  }

  addEventListener(
    "error",
    (event) => {
      const element = event.target;
      // Older browsers can't.
      if (element instanceof HTMLImageElement && !element.alt && "animate" in element) hide(element);
      if (!(element instanceof HTMLScriptElement) || window.__earlyTaps) return;
      // A page may call a script lost that has come.
      if (event.isTrusted && element.hasAttribute(secondTryMark)) {
        element.removeAttribute(secondTryMark);
        // Safari answers a second request for the same URL with the first one's failure.
        element.setAttribute("src", `${element.getAttribute("src")}?t=again.js`);
        if (element.async || element.defer) replace(element);
        else lostScript = element;
        event.stopImmediatePropagation();
      } else if (!element.async) {
        // Who adds a script by code deals with its loss, and so does a first screen from the server.
        lostUrls.push(element.src);
        ask(firstPauseMs);
      }
    },
    true,
  );

  for (const type of ["click", "input"])
    addEventListener(
      type,
      ({ target }) => {
        isInUse = true;
        // iPhones have no "beforeunload".
        if (target instanceof Element && target.closest('a[href^="http"],a[href^="/"]')) leave();
      },
      true,
    );
  addEventListener("online", () => {
    isLineBack = true;
    ask(firstPauseMs);
  });
}
