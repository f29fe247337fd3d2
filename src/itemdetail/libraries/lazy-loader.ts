import { hasObserver, isInViewPort, observe } from "../../render/api";

/** How far outside the viewport, in CSS pixels, an element counts as in view. On each axis the larger one holds. */
type Margins = Partial<Record<"top" | "bottom" | "left" | "right", number>>;

export interface LazyImage {
  elem: HTMLImageElement;
  type: "img";
  src: string;
}

/** Sees each image before it loads, may change its `src`, and calls `next`. */
type StartListener = (image: LazyImage, next: () => void) => void;

const urlAttribute = "data-ks-lazyload";

let sharedInstance: LazyLoader | undefined;

/** Loads images that carry their URL in "data-ks-lazyload", or calls back, when they come into view. */
export default class LazyLoader {
  static instance() {
    sharedInstance ??= new LazyLoader({ autoDestroy: false });
    return sharedInstance;
  }

  private diff: Margins;
  private autoDestroy: boolean;
  private listeners: StartListener[] = [];
  private waiting: { element: Element; onInView(): void }[] = [];
  private isPaused = false;
  private stopWatching?: () => void;

  /** With `autoDestroy`, it forgets its listeners once nothing is left to load. */
  constructor({ autoDestroy = true, diff = {} }: { autoDestroy?: boolean; diff?: Margins } = {}) {
    this.autoDestroy = autoDestroy;
    this.diff = diff;
  }

  set(_name: "diff", margins: Margins) {
    this.diff = margins;
    this.refresh();
  }

  addStartListener(listener: StartListener) {
    this.listeners.push(listener);
  }

  addCallback(element: Element, onInView: () => void) {
    this.waiting.push({ element, onInView });
    this.refresh();
  }

  addElements(container: Element) {
    for (const image of Array.from(container.querySelectorAll<HTMLImageElement>(`img[${urlAttribute}]`))) {
      this.waiting.push({ element: image, onInView: () => this.load(image) });
    }
    this.refresh();
  }

  pause() {
    this.isPaused = true;
    this.refresh();
  }

  resume() {
    this.isPaused = false;
    this.refresh();
  }

  /** Looks again at what is in view. */
  refresh() {
    this.stopWatching?.();
    this.stopWatching = this.isPaused || !this.waiting.length ? undefined : this.watch();
  }

  private watch() {
    const { top = 0, bottom = 0, left = 0, right = 0 } = this.diff;
    const margins = { rootMarginY: Math.max(top, bottom), rootMarginX: Math.max(left, right) };
    const elements = this.waiting.map(({ element }) => element);
    if (hasObserver()) return observe(elements, margins, (element) => this.release(element));

    const check = () => {
      for (const element of elements.filter((each) => isInViewPort(each, margins))) this.release(element);
    };
    // Covers scroll by themselves, and sliders move by transitions.
    const causes = ["scroll", "transitionend", "resize"];
    const timer = setTimeout(check);
    for (const type of causes) window.addEventListener(type, check, true);
    return () => {
      clearTimeout(timer);
      for (const type of causes) window.removeEventListener(type, check, true);
    };
  }

  private release(element: Element) {
    const due = this.waiting.filter((each) => each.element === element);
    this.waiting = this.waiting.filter((each) => each.element !== element);
    for (const { onInView } of due) onInView();
    if (this.waiting.length) return;
    this.refresh();
    if (this.autoDestroy) this.listeners = [];
  }

  private load(elem: HTMLImageElement) {
    const src = elem.getAttribute(urlAttribute);
    if (!src) return;
    elem.removeAttribute(urlAttribute);
    const image: LazyImage = { elem, type: "img", src };
    const listeners = this.listeners.slice();
    const next = () => {
      const listener = listeners.shift();
      if (listener) listener(image, next);
      else elem.src = image.src;
    };
    next();
  }
}
