// A visitor leaves the page and comes back to it: what browsers tell of that, and when.
import { isModifiedClick } from "./modified-click";

/** Calls back at each change of the page's visibility, until the returned function is called. */
export function watchVisibility(onChange: (isVisible: boolean) => void) {
  const listener = () => onChange(!document.hidden);
  document.addEventListener("visibilitychange", listener, true);
  return () => document.removeEventListener("visibilitychange", listener, true);
}

/** Calls back each time the page is hidden, until the returned function is called. */
export const watchHiding = (onHidden: () => void) =>
  watchVisibility((isVisible) => {
    if (!isVisible) onHidden();
  });

/** Calls back when the visitor may be leaving: the page is hidden, closed or left. It can happen more than once. */
export function whenLeaving(callback: () => void) {
  // Not in the capture phase: what the watchers above record has to be there by now.
  document.addEventListener("visibilitychange", () => {
    if (document.visibilityState === "hidden") callback();
  });
  whenLeft(callback);
}

/**
 * Calls back as the page is left, mostly twice: mobile browsers often skip `beforeunload`
 * (https://developer.mozilla.org/docs/Web/API/Window/beforeunload_event), and at `pagehide` Chromium has already given
 * the window's name to the next page.
 */
export function whenUnloading(callback: (event: Event) => void) {
  for (const type of ["beforeunload", "pagehide"]) window.addEventListener(type, callback, true);
}

/** Calls back each time the page has been left, until the returned function is called. The browser may keep the page. */
export function whenLeft(callback: () => void) {
  addEventListener("pagehide", callback);
  return () => removeEventListener("pagehide", callback);
}

/** Calls back each time the browser brings back the page as it was, until the returned function is called. */
export function whenBack(callback: () => void) {
  // The page's own first `pageshow` says nothing of a return.
  const listener = ({ persisted }: PageTransitionEvent) => persisted && callback();
  addEventListener("pageshow", listener);
  return () => removeEventListener("pageshow", listener);
}

/** By then the next page is there, or the visitor stays after all: the link was a download, or they have stopped it. */
export const maxDepartureMs = 15_000;

let departure: ReturnType<typeof createDeparture> | undefined;

/**
 * Knows when the page is being left, and the browser cancels its requests: such a failure is none, and must not show.
 * WebKit does that as soon as the next page is asked for, which then may take its time; Chromium, once it is there.
 */
export const watchDeparture = () => (departure ??= createDeparture());

function createDeparture() {
  let leftAt = Number.NEGATIVE_INFINITY;
  const leave = () => {
    leftAt = Date.now();
  };
  const isUnderWay = () => {
    // Chromium's requests fail while the event is on its way, before it has come here.
    if (window.event?.type === "pagehide") leave();
    return Date.now() - leftAt < maxDepartureMs;
  };
  addEventListener("pagehide", leave);
  // Chromium's `beforeunload` also comes before a download, and when the page opens an app.
  if (navigator.vendor !== "Google Inc.") watchFirstSigns(leave);

  const onReturn: (() => void)[] = [];
  const comeBack = () => {
    leftAt = Number.NEGATIVE_INFINITY;
    for (const callback of onReturn.splice(0)) callback();
  };
  whenBack(comeBack);
  // On iPhones, a link can also open an app: then the visitor stays.
  document.addEventListener("visibilitychange", async () => {
    if (document.hidden || !isUnderWay()) return;
    try {
      await fetch("data:,");
      comeBack();
    } catch {
      // While the next page loads, WebKit fails each request, also one that needs no server.
    }
  });

  return {
    isUnderWay,
    /** Resolves if the visitor stays, or comes back to the page as it was. */
    stay: () =>
      new Promise<void>((resolve) => {
        setTimeout(resolve, leftAt + maxDepartureMs - Date.now());
        onReturn.push(resolve);
      }),
  };
}

function watchFirstSigns(leave: () => void) {
  // A page that fires the event itself, to have records sent, stays.
  window.addEventListener("beforeunload", ({ isTrusted }) => isTrusted && leave());
  // iPhones don't fire that event. Newer ones tell where links, forms and scripts lead:
  // https://developer.mozilla.org/docs/Web/API/Navigation/navigate_event
  window.navigation?.addEventListener?.("navigate", ({ destination, downloadRequest }) => {
    const isDocument = !destination.sameDocument && downloadRequest === null;
    if (isDocument && /^http/.test(destination.url)) leave();
  });
  // Of older ones, only the tap on a link is known.
  window.addEventListener("click", (event) => {
    const link = event.target instanceof Element && event.target.closest("a");
    // In an SVG image, `href` is an object.
    if (!(link instanceof HTMLAnchorElement)) return;
    // To another window or frame.
    if (/^([^_]|_blank)/i.test(link.target)) return;
    if (event.defaultPrevented || isModifiedClick(event)) return;
    const isSamePage = link.href.replace(/#.*/, "") === location.href.replace(/#.*/, "");
    if (!isSamePage && /^http/.test(link.href)) leave();
  });
}

export type Departure = NonNullable<typeof departure>;
