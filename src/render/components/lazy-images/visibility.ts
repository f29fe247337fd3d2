// Finding out that an element is near the viewport: with an observer, or by measuring while the page scrolls.
import { findElement } from "../find-element";

/** How far outside the viewport, in CSS pixels, an element already counts as in view. */
interface Margins {
  rootMarginY?: number;
  rootMarginX?: number;
}

export interface ViewOptions extends Margins {
  /** What scrolls, or its selector. Default: the window. */
  scroller?: Window | Element | string;
}

/** About one phone screen. */
export const defaultMarginY = 667;
const scrollThrottleMs = 50;
/** Above 0, so that an element which only touches the edge is reported again when it comes in. */
const threshold = 0.0001;

export const hasObserver = () => typeof IntersectionObserver === "function";

export const findScroller = (scroller: ViewOptions["scroller"] = window) =>
  typeof scroller === "string" ? (findElement(scroller) ?? window) : scroller;

let cachedViewport: { width: number; height: number } | undefined;

/** Cached, since reading it can force a layout. */
function viewportSize() {
  const read = () => ({ width: window.innerWidth, height: window.innerHeight });
  if (!cachedViewport) {
    cachedViewport = read();
    window.addEventListener("orientationchange", () => {
      cachedViewport = read();
    });
  }
  return cachedViewport;
}

export function isInViewPort(element: Element, { rootMarginX = 0, rootMarginY = 0 }: Margins = {}) {
  const viewport = viewportSize();
  const { top, bottom, left, right, width, height } = element.getBoundingClientRect();
  return (
    (width > 0 || height > 0) &&
    top - viewport.height <= rootMarginY &&
    bottom + rootMarginY >= 0 &&
    left - viewport.width <= rootMarginX &&
    right + rootMarginX >= 0
  );
}

/** Calls back once for each element that comes into view. Returns the function that stops it. */
export function observe<Watched extends Element>(
  elements: Watched[],
  { rootMarginX = 0, rootMarginY = 0 }: Margins,
  onInView: (element: Watched) => void,
  root?: Element,
) {
  const waiting = new Map(elements.map((element): [Element, Watched] => [element, element]));
  const observer = new IntersectionObserver(
    (entries) => {
      for (const { target, intersectionRatio } of entries) {
        // One notification can name an element several times.
        const element = waiting.get(target);
        if (!element || intersectionRatio <= 0) continue;
        waiting.delete(target);
        observer.unobserve(target);
        onInView(element);
      }
    },
    { root, rootMargin: `${rootMarginY}px ${rootMarginX}px`, threshold },
  );
  for (const element of elements) observer.observe(element);
  return () => observer.disconnect();
}

/** Calls back after scrolling and after the phone is turned, throttled. Returns the function that stops it. */
export function watchScrolling(scrollers: EventTarget[], callback: () => void) {
  let timer: number | undefined;
  const schedule = () => {
    timer ??= window.setTimeout(() => {
      timer = undefined;
      callback();
    }, scrollThrottleMs);
  };
  for (const scroller of scrollers) scroller.addEventListener("scroll", schedule, { passive: true });
  window.addEventListener("orientationchange", schedule, { passive: true });
  return () => {
    clearTimeout(timer);
    for (const scroller of scrollers) scroller.removeEventListener("scroll", schedule);
    window.removeEventListener("orientationchange", schedule);
  };
}

/** Calls back once, when the element comes near the viewport. */
export function whenNearViewport(target: Element | string, callback: () => void, options: ViewOptions = {}) {
  const element = findElement(target);
  if (!element) return;
  const { rootMarginX, rootMarginY = defaultMarginY } = options;
  const margins = { rootMarginX, rootMarginY };
  const scroller = findScroller(options.scroller);
  if (!hasObserver() && isInViewPort(element, margins)) return callback();

  const finish = () => {
    stop();
    callback();
  };
  const stop = hasObserver()
    ? observe([element], margins, finish, scroller instanceof Element ? scroller : undefined)
    : watchScrolling([scroller], () => isInViewPort(element, margins) && finish());
}
