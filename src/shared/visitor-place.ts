// Where the visitor is on the page. They stay there while content is replaced, and find it again when they come back.
import { whenBack, whenUnloading } from "./departure";
import { navigationType } from "./reporting/navigation-timings";
import { sessionStore } from "./storage";
import { isObject } from "./values/objects";
import { parseJson } from "./values/parse-json";

/** The module that the visitor is looking at, and how far its top is from the window's. */
interface Place {
  moduleId: string;
  topPx: number;
}

/** Then a place is given up: its module may be gone. */
const maxSearchMs = 20_000;
const channelFloors = ".mui-mosaiko-module[id]";
const visitorActions = ["touchstart", "wheel", "mousedown", "keydown"];

/** The box in which an element scrolls: the list of a component page, or the window. */
function scrollBoxOf(element: Element) {
  let box = element.parentElement;
  while (box && !(box.scrollHeight > box.clientHeight && /auto|scroll/.test(getComputedStyle(box).overflowY)))
    box = box.parentElement;
  return box ?? document.scrollingElement ?? document.documentElement;
}

/** Undefined at the page's start, which needs no keeping. */
function findPlace(floors = channelFloors): Place | undefined {
  const middlePx = innerHeight / 2;
  const module = Array.from(document.querySelectorAll(floors))
    .filter((element) => element.clientHeight && element.getBoundingClientRect().top <= middlePx)
    .pop();
  if (!module || !scrollBoxOf(module).scrollTop) return undefined;
  return { moduleId: module.id, topPx: module.getBoundingClientRect().top };
}

export const isFurtherDown = () => !!findPlace();

const distanceTo = (module: Element, { topPx }: Place) => module.getBoundingClientRect().top - topPx;

/** True once the visitor is there. A page that doesn't have the module, or isn't long enough, leaves them alone. */
function goTo(place: Place, goesAsFarAsPossible = false) {
  const module = document.getElementById(place.moduleId);
  if (!module?.clientHeight) return false;
  const distancePx = distanceTo(module, place);
  // That is rounding. Setting the position would stop a finger's swing.
  if (Math.abs(distancePx) < 1) return true;
  const box = scrollBoxOf(module);
  const targetPx = box.scrollTop + distancePx;
  const isWithinReach = targetPx < box.scrollHeight - box.clientHeight + 1;
  if (isWithinReach || goesAsFarAsPossible) box.scrollTop = targetPx;
  return isWithinReach;
}

/** Draws other content in place of what the visitor is looking at. */
export function keepPlace(redraw: () => void) {
  const place = findPlace();
  redraw();
  // Components reach the document one microtask later, which is still before the browser paints.
  if (place) Promise.resolve().then(() => goTo(place, true));
}

/** By the URL's hash: a URL may hold secrets, and nothing stores these in the clear. */
function placeKey() {
  let hash = 0;
  for (const character of location.href) hash = Math.imul(hash, 31) + character.charCodeAt(0);
  return `visitorPlace:${hash}`;
}

function readStoredPlace(key: string): Place | undefined {
  const stored = navigationType() === "navigate" ? undefined : parseJson(sessionStore.get(key));
  if (!isObject(stored) || typeof stored.moduleId !== "string" || typeof stored.topPx !== "number")
    return undefined;
  return { moduleId: stored.moduleId, topPx: stored.topPx };
}

/**
 * Remembers the place of whoever leaves the page, and takes them there when they come back or reload it, as soon as
 * there is so much of the page. The browser itself gives up before that. With `loadsInView`, the page gets longer only
 * for those who go there.
 */
export function returnToPlace({ floors = channelFloors, loadsInView = false } = {}) {
  let awaited = readStoredPlace(placeKey());
  // Where storage is refused, the browser's way is better than none.
  if (sessionStore.set(placeKey(), "")) history.scrollRestoration = "manual";
  let left: Place | undefined;
  let leftAtPx = 0;
  // Where the processor is busy, Chromium ends the page before `pagehide` has reached it.
  whenUnloading(() => {
    left = findPlace(floors);
    leftAtPx = scrollY;
    // By now, the page may have another URL.
    sessionStore.set(placeKey(), JSON.stringify(awaited ?? left ?? null));
  });
  // Then WebKit also shows the start of a page that it has kept as it was, and may do so once more while it draws.
  whenBack(() => {
    const comeBack = () => {
      // Who is further down is there, also on a phone that was turned, or has scrolled already.
      if (scrollY > 0 || !leftAtPx) return;
      if (left) goTo(left, true);
      else scrollTo(scrollX, leftAtPx);
    };
    comeBack();
    requestAnimationFrame(() => requestAnimationFrame(comeBack));
  });

  let goesAsFarAsPossible = loadsInView;
  let isThere = false;
  // They are held there too: what comes late above it would move them.
  const search = () => {
    if (awaited && goTo(awaited, goesAsFarAsPossible)) isThere = true;
  };
  const observer = new MutationObserver(search);
  // A scrollbar tells the page nothing else.
  const stopIfScrolled = () => {
    const module = isThere && awaited && document.getElementById(awaited.moduleId);
    if (module && awaited && Math.abs(distanceTo(module, awaited)) > 1) stop();
  };
  const stop = () => {
    awaited = undefined;
    observer.disconnect();
    window.removeEventListener("scroll", stopIfScrolled, true);
    for (const name of visitorActions) window.removeEventListener(name, stop, true);
  };
  if (awaited) {
    observer.observe(document.body, { childList: true, subtree: true });
    // Whoever does something on the page in the meantime decides for themselves where to be.
    for (const name of visitorActions) window.addEventListener(name, stop, true);
    window.addEventListener("scroll", stopIfScrolled, true);
    setTimeout(stop, maxSearchMs);
  }

  return {
    /** Is the visitor still on their way? Then nothing is to be held back. */
    isAwaited: () => !!awaited && !isThere,
    /** There won't be more of the page: whoever can't be where they were gets as close as possible. */
    pageIsComplete() {
      goesAsFarAsPossible = true;
      search();
    },
  };
}
