import { whenLoaded } from "../../../shared/async/page-ready";
import { attempt } from "../../../shared/guarded";
import { flatMap } from "../../../shared/values/arrays";
import {
  defaultMarginY,
  findScroller,
  hasObserver,
  isInViewPort,
  observe,
  type ViewOptions,
  watchScrolling,
  whenNearViewport,
} from "./visibility";

export interface LazyloadOptions extends ViewOptions {
  /** Gives the URL to load in place of the image's `data-src`. */
  processor?(url: string, image: HTMLImageElement): string;
}

/** Elements, or their selector. `null` is none; without any, the body. */
type Containers = Element | ArrayLike<Element> | string | null | undefined;

const lazyClass = "h2-lazyload";
const marginRaiseDelayMs = 10;

function listContainers(containers: Containers): Element[] {
  if (containers === null) return [];
  if (!containers) return [document.body];
  if (containers instanceof Element) return [containers];
  return Array.from(typeof containers === "string" ? document.querySelectorAll(containers) : containers);
}

let sharedInstance: Lazyload | undefined;

/** Loads the `<img class="h2-lazyload" data-src="…">` of its containers as they come near the viewport. */
export class Lazyload {
  static addListener = whenNearViewport;
  static isInViewPort = isInViewPort;

  /** The page's shared loader; only the first call's arguments count. */
  static getInstance(containers: Containers = null, options?: LazyloadOptions) {
    sharedInstance ??= new Lazyload(containers, options);
    return sharedInstance;
  }

  private options: LazyloadOptions;
  private scroller: Window | Element;
  private containers: Element[];
  /** By container, the images that are still to load. */
  private pending = new Map<Element, Set<HTMLImageElement>>();
  /** Set while the loader is running. */
  private stopWatching?: () => void;

  constructor(containers?: Containers, options: LazyloadOptions = {}) {
    this.containers = listContainers(containers);
    this.options = { ...options };
    this.scroller = findScroller(options.scroller);
    // Until the page has loaded, the line belongs to the first screen.
    if (!options.rootMarginY) whenLoaded(() => setTimeout(() => this.raiseMargin(), marginRaiseDelayMs));
    this.refresh();
  }

  addContainer(containers?: Containers) {
    this.containers.push(...listContainers(containers));
    this.refresh();
  }

  /** Looks for images again. */
  refresh() {
    this.pause();
    for (const container of this.containers) {
      const images = container.querySelectorAll<HTMLImageElement>(`img[data-src].${lazyClass}`);
      this.pending.set(container, new Set(Array.from(images)));
    }
    this.resume();
  }

  pause() {
    this.stopWatching?.();
    this.stopWatching = undefined;
  }

  resume() {
    if (this.stopWatching) return;
    if (hasObserver()) {
      const images = flatMap(Array.from(this.pending.values()), (each) => Array.from(each));
      if (images.length) this.stopWatching = observe(images, this.options, (image) => this.onInView(image));
    } else {
      this.stopWatching = watchScrolling([this.scroller, window], () => this._check());
      this._check();
    }
  }

  /** Measures which images are in view, and loads them. */
  _check() {
    let isDone = true;
    this.pending.forEach((images, container) => {
      const isInView = isInViewPort(container, this.options);
      // All measuring comes before the first change, which would force a layout for each further image.
      const due = isInView ? Array.from(images).filter((image) => isInViewPort(image, this.options)) : [];
      for (const image of due) {
        images.delete(image);
        this._load(image);
      }
      if (!isInView || images.size) isDone = false;
    });
    if (isDone) this.pause();
  }

  _load(image: HTMLImageElement) {
    const url = image.getAttribute("data-src");
    if (!url) return;
    const { processor } = this.options;
    // An image that can't be fitted is better than none, and those after it are still to come.
    const source = (processor && attempt(() => processor(url, image), console.error)) || url;
    image.addEventListener("load", () => image.classList.remove(lazyClass), { once: true });
    image.src = source;
    image.removeAttribute("data-src");
  }

  private onInView(image: HTMLImageElement) {
    this._load(image);
    const lists = Array.from(this.pending.values());
    for (const images of lists) images.delete(image);
    if (lists.every(({ size }) => !size)) this.pause();
  }

  private raiseMargin() {
    this.options.rootMarginY = defaultMarginY;
    if (hasObserver()) {
      // An observer's margin is fixed.
      this.pause();
      this.resume();
    } else this._check();
  }
}

export default Lazyload;
