/*
 * Makes a slider of a row of panels and reports its moves as events. A call, a trigger or the
 * timer moves the row through go(), and Flipsnap, which alone keeps the index, answers with DOM
 * events. announceMoves() turns those into "beforechange" and "change", and the marked trigger,
 * the lazy images and the callers' callbacks all follow "change". What listen() and autoSlide()
 * set up leaves a clean-up behind, which destroy() runs.
 */
import Events from "./events";
import Flipsnap, { type SnapEvent } from "./flipsnap";

// "pannel" is how pages spell it.
const defaults = {
  /** Selectors: of the moving row, of its panels (default: its children), and of the row of triggers. */
  scroller: ".scroller",
  pannels: "",
  nav: ".nav",
  transitionDuration: 350,
  threshold: 30,
  bindTrigger: false,
  lazyLoadImg: false,
  autoSlide: false,
  /** No auto-advance while a finger is on the row. */
  hoverStop: true,
  /** Milliseconds from one auto-advance to the next. */
  timeout: 3000,
  /** What lazy images show until they load. */
  fallback: { img: "", width: 30, height: 30 },
};

type SliderOptions = Partial<Omit<typeof defaults, "fallback">> & {
  fallback?: Partial<typeof defaults.fallback>;
};
type Target = HTMLElement | string | { getDOMNode(): HTMLElement };

interface Change {
  index: number;
  pannel?: Element;
  originalEvent: SnapEvent;
}

const scrollRestMs = 200;

/**
 * Gives null for a selector that matches nothing; the constructor then throws.
 */
function resolve(target: Target) {
  if (typeof target === "string") return document.querySelector<HTMLElement>(target);
  return "getDOMNode" in target ? target.getDOMNode() : target;
}

/** A swipeable row of panels with triggers, auto-advance and lazy images. */
export default class Slider extends Events<{
  beforechange: [Change & { before: number }];
  change: [Change];
  stop: [];
}> {
  readonly config: typeof defaults;
  readonly el: HTMLElement;
  readonly scroller: HTMLElement;
  readonly pannels: Element[];
  readonly nav: Element | null;
  readonly triggers: Element[];
  readonly flipsnap: Flipsnap;
  autoSliderTimer?: number;
  private cleanUps: (() => void)[] = [];

  constructor(target: Target, options: SliderOptions = {}) {
    super();
    // The fallback is merged by itself, so that a page that gives only `img` keeps the width and
    // height of 30.
    const config = { ...defaults, ...options, fallback: { ...defaults.fallback, ...options.fallback } };
    const el = resolve(target);
    const scroller = el?.querySelector<HTMLElement>(config.scroller);
    if (!el || !scroller) throw new Error(`The slider finds no ${config.scroller}.`);
    this.config = config;
    this.el = el;
    this.scroller = scroller;
    // Looked up by the index of a snap point, which counts the row's children. A selector must
    // therefore find one panel per child, in the same order.
    this.pannels = Array.from(config.pannels ? scroller.querySelectorAll(config.pannels) : scroller.children);
    this.nav = el.querySelector(config.nav);
    this.triggers = Array.from(this.nav?.children ?? []);
    this.flipsnap = new Flipsnap(scroller, config);

    this.announceMoves();
    this.bindTriggers();
    this.listen(window, "orientationchange", () => this.refresh());
    if (config.autoSlide) this.autoSlide();
    if (config.lazyLoadImg !== false) this.lazyLoadImg();
  }

  get index() {
    return this.flipsnap.currentPoint;
  }

  /** The highest index. */
  get size() {
    return this.flipsnap.maxPoint;
  }

  play() {
    // Both touches and scrolling call this while a timer may be running. Without the clearing, two
    // intervals would advance the row side by side; with it, the wait starts anew.
    clearInterval(this.autoSliderTimer);
    this.autoSliderTimer = window.setInterval(() => {
      // A hidden tab would keep the frames, and run them all when the visitor comes back.
      if (!document.hidden) requestAnimationFrame(() => this.next());
    }, this.config.timeout);
  }

  stop() {
    clearInterval(this.autoSliderTimer);
    this.trigger("stop");
  }

  go(point: number, onChange?: (change: Change) => void, durationMs?: number) {
    // Registered before the move, so that a change that comes at once isn't missed. The callback
    // belongs to the next change, whatever causes it.
    if (onChange) this.once("change", onChange);
    this.flipsnap.moveToPoint(point, durationMs);
  }

  next(onChange?: (change: Change) => void, durationMs?: number) {
    this.go(this.getPoint(this.index + 1), onChange, durationMs);
  }

  previous(onChange?: (change: Change) => void, durationMs?: number) {
    this.go(this.getPoint(this.index - 1), onChange, durationMs);
  }

  /** Wraps a number into the range of panels. */
  getPoint(point: number) {
    const count = this.size + 1;
    // The remainder keeps the sign of the number, hence the second step: with three panels, -1
    // gives (-1 + 3) % 3 = 2, and 3 gives 0. The count is at least 1, even for an empty row.
    return ((point % count) + count) % count;
  }

  refresh() {
    this.flipsnap.refresh();
  }

  destroy() {
    // The id outlives a stop, so a slider that has ever played triggers "stop" here, even if it
    // stands still already.
    if (this.autoSliderTimer !== undefined) this.stop();
    // Takes the list empty, so that a second call finds nothing to undo. A scroll rest that is
    // still pending is cancelled here too; it would start the timer again.
    for (const cleanUp of this.cleanUps.splice(0)) cleanUp();
    this.flipsnap.destroy();
  }

  isViewPort() {
    const { top, bottom, left, right } = this.el.getBoundingClientRect();
    // A part in view is enough. An element that isn't rendered has a rectangle of zeros and counts
    // as out of view.
    return bottom > 0 && right > 0 && top < window.innerHeight && left < window.innerWidth;
  }

  /** Loads the images of each panel when it is first shown. */
  lazyLoadImg() {
    const { img: src, width, height } = this.config.fallback;
    if (src) for (const image of imagesOf(this.scroller)) Object.assign(image, { src, width, height });
    const done = new Set<number>();
    const loadCurrent = () => {
      const panel = this.pannels[this.index];
      // `size` is the highest index: with three panels it is 2, and the listener goes at the first
      // change after all 3 are done. A panel without images counts as done when it is shown.
      if (done.size > this.size) this.off("change", loadCurrent);
      else if (panel && !done.has(this.index) && imagesOf(panel).every(preload)) done.add(this.index);
    };
    this.on("change", loadCurrent);
    loadCurrent();
  }

  private announceMoves() {
    const { scroller } = this;
    // The row starts at 0, so a move that ends there without having left, or one that ends where
    // the last one did, is no change.
    let reported = 0;
    const changeOf = (originalEvent: SnapEvent) => {
      const index = originalEvent.currentPoint;
      return { index, pannel: this.pannels[index], originalEvent };
    };
    // A slider inside a panel announces its moves too.
    scroller.addEventListener("fspointbeforemove", (event) => {
      if (event.target === scroller)
        this.trigger("beforechange", { before: event.beforePoint, ...changeOf(event) });
    });
    scroller.addEventListener("fspointmove", (event) => {
      if (event.target !== scroller || event.currentPoint === reported) return;
      reported = event.currentPoint;
      this.trigger("change", changeOf(event));
    });
  }

  private bindTriggers() {
    this.triggers.forEach((trigger, point) => {
      // Runs on a change only; until the first one, the page's own markup decides which trigger is
      // marked.
      this.on("change", ({ index }) => trigger.classList.toggle("current", index === point));
      if (this.config.bindTrigger) this.listen(trigger, "click", () => this.go(point));
    });
  }

  private autoSlide() {
    this.play();
    if (this.config.hoverStop) {
      this.listen(this.scroller, "touchstart", () => this.stop());
      for (const type of ["touchend", "touchcancel"]) this.listen(this.scroller, type, () => this.play());
    }
    let restTimer: number | undefined;
    this.listen(window, "scroll", () => {
      clearTimeout(restTimer);
      // Each scroll event puts the decision off again, so the position is measured once, 200 ms
      // after the last one. Coming back into view starts a full timeout.
      restTimer = window.setTimeout(() => (this.isViewPort() ? this.play() : this.stop()), scrollRestMs);
    });
    this.cleanUps.push(() => clearTimeout(restTimer));
  }

  private listen(target: EventTarget, type: string, listener: () => void) {
    target.addEventListener(type, listener, { passive: true });
    this.cleanUps.push(() => target.removeEventListener(type, listener));
  }
}

const imagesOf = (container: Element) => Array.from(container.querySelectorAll("img"));

/** False for an image that names no URL. */
function preload(image: HTMLImageElement) {
  const url = image.getAttribute("data-lazyload") || image.getAttribute("data-src");
  if (!url) return false;
  // Loads apart from the page, so the shown image keeps its fallback until the real one is there,
  // and also if that one fails.
  const loader = new Image();
  loader.onload = () => image.setAttribute("src", url);
  loader.src = url;
  image.removeAttribute("data-lazyload");
  return true;
}
