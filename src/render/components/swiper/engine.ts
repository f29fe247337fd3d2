import { createEmitter } from "../../../shared/async/emitter";
import { type Autoplay, startAutoplay } from "../../../shared/autoplay";
import { findElement } from "../find-element";
import { Row } from "./row";
import { type Swipe, watchSwipes } from "./swipe-gesture";
import type { SwiperEvents, SwiperOptions } from "./types";

export type { SwiperEvents, SwiperMove, SwiperOptions } from "./types";

const defaultIntervalMs = 3000;
const defaultDurationMs = 350;
/** Beyond its ends the row follows the finger this many times slower. */
const edgeResistance = 3;

const clamp = (value: number, max: number) => Math.max(0, Math.min(value, max));

/**
 * Moves a row of pages by touch, by call or by timer. The row is the root's descendant of class "scroller"; its
 * children are read once. In a loop node 0 is a clone of the last page, so a page's node is its index plus one.
 */
export class SwiperEngine {
  /** The current page. */
  currentIndex: number;

  private events = createEmitter<SwiperEvents>();
  readonly on = this.events.on;
  readonly off = this.events.off;
  readonly emit = this.events.emit;

  private options: SwiperOptions;
  private loops: boolean;
  /** Absent without pages, and once destroyed. */
  private row?: Row;
  private distance = 0;
  private translation = 0;
  /** How large the page shows the row: on a smaller one, a finger's step is longer. */
  private zoom = 1;
  private autoplay?: Autoplay;
  /** Set while the row is on its way to a clone. */
  private jumpTimer?: number;
  private moveEndTimers = new Set<number>();
  private removeListeners?: () => void;

  constructor(element: Element | string, options: SwiperOptions = {}) {
    const { loop, noMove = false, currentIndex = 0 } = options;
    this.options = { ...options };
    this.loops = loop || noMove;
    this.currentIndex = currentIndex;
    const root = findElement(element);
    const scroller = root?.querySelector<HTMLElement>(".scroller");
    const row = scroller && new Row(scroller, noMove);
    if (!(root instanceof HTMLElement) || !row?.pageCount) return;

    this.row = row;
    if (loop && !noMove) row.addClones();
    this.removeListeners = this.listen(root, row);
    this.refresh();
    if (row.pageCount > 1 || options.movesAlone) this.startAutoPlay(root);
  }

  once<Name extends keyof SwiperEvents>(name: Name, listener: (...args: SwiperEvents[Name]) => void) {
    const stop = this.on(name, () => {
      stop();
      this.off(name, listener);
    });
    this.on(name, listener);
  }

  use<Options, Result>(plugin: { init(engine: SwiperEngine, options?: Options): Result }, options?: Options) {
    return plugin.init(this, options);
  }

  setCurrentItem(page: number, durationMs?: number) {
    // Pages also pass what they have read from an attribute.
    this.moveTo(this.nodeOf(Number(page)), durationMs);
    if (this.options.countsFromMoves) this.autoplay?.restart();
  }

  hasNext() {
    return this.loops || this.currentIndex < this.lastNode;
  }

  hasPrev() {
    return this.loops || this.currentIndex > 0;
  }

  toNext(durationMs?: number) {
    if (this.hasNext()) this.setCurrentItem(this.currentIndex + 1, durationMs);
  }

  toPrev(durationMs?: number) {
    if (this.hasPrev()) this.setCurrentItem(this.currentIndex - 1, durationMs);
  }

  /** Measures the pages again. */
  refresh() {
    if (!this.row) return;
    this.distance = this.measure();
    this.moveTo(this.nodeOf(this.currentIndex), 0);
    this.emit("refresh");
  }

  destroy() {
    this.row?.release();
    this.removeListeners?.();
    this.row = undefined;
    this.autoplay?.stop();
    this.autoplay = undefined;
    clearTimeout(this.jumpTimer);
    for (const timer of this.moveEndTimers) clearTimeout(timer);
  }

  private get lastNode() {
    return (this.row?.nodes.length ?? 0) - 1;
  }

  private nodeOf(page: number) {
    return this.loops ? page + 1 : page;
  }

  private measure() {
    return this.options.distance || this.row?.measureNode() || 0;
  }

  private listen(root: HTMLElement, row: Row) {
    const stopSwipes = watchSwipes(root, {
      onStart: () => this.grab(),
      onDrag: (step, swipe) => this.drag(step, swipe),
      onRelease: (swipe) => this.release(swipe),
      onScroll: () => this.autoplay?.restart(),
    });
    const refresh = () => this.refresh();
    const resize = "onorientationchange" in window ? "orientationchange" : "resize";
    window.addEventListener(resize, refresh);

    // A swiper that was created while hidden would come into view on the wrong node.
    const observer =
      typeof ResizeObserver === "function"
        ? new ResizeObserver(() => this.measure() !== this.distance && this.refresh())
        : undefined;
    observer?.observe(root);

    // The browser scrolls the root to the focus, which would leave the row out of step for good.
    const showFocus = () => {
      const node = row.nodes.find((each) => each.contains(document.activeElement));
      if (!node) return;
      root.scrollLeft = 0;
      const [box, view] = [node.getBoundingClientRect(), root.getBoundingClientRect()];
      const isOutside = box.right <= view.left + 1 || box.left >= view.right - 1;
      if (isOutside) this.moveTo(row.nodes.indexOf(node), 0);
    };
    root.addEventListener("focusin", showFocus);

    return () => {
      stopSwipes();
      window.removeEventListener(resize, refresh);
      observer?.disconnect();
      root.removeEventListener("focusin", showFocus);
    };
  }

  private translate(x: number, durationMs = 0) {
    this.translation = x;
    this.row?.place(x, durationMs);
  }

  /** Puts the row on the current page's own node at once, if it is on a clone or was never measured. */
  private settle() {
    if (this.jumpTimer === undefined && this.distance) return;
    clearTimeout(this.jumpTimer);
    this.jumpTimer = undefined;
    this.distance ||= this.measure();
    this.translate(-this.nodeOf(this.currentIndex) * this.distance);
    this.row?.flush();
  }

  private moveTo(target: number, durationMs = this.options.transitionDuration ?? defaultDurationMs) {
    if (!this.row || Number.isNaN(target)) return;
    this.settle();
    const { pageCount } = this.row;
    const prevIndex = this.currentIndex;
    const node = clamp(target, this.loops ? pageCount + 1 : pageCount - 1);
    this.translate(-node * this.distance, durationMs);
    this.currentIndex = this.loops ? (node - 1 + pageCount) % pageCount : node;
    const isClone = node !== this.nodeOf(this.currentIndex);
    if (isClone) this.jumpTimer = window.setTimeout(() => this.settle(), durationMs);

    const move = { prevIndex, currentIndex: this.currentIndex, direction: node - this.nodeOf(prevIndex) };
    if (!move.direction) return;
    const timer = window.setTimeout(() => {
      this.moveEndTimers.delete(timer);
      this.emit("moveend", move);
    }, durationMs);
    this.moveEndTimers.add(timer);
    this.emit("movestart", move);
  }

  private startAutoPlay(root: HTMLElement) {
    const { autoPlay, autoPlayInterval = defaultIntervalMs, pausesUnderMouse } = this.options;
    if (!autoPlay) return;
    const lessMotion = matchMedia("(prefers-reduced-motion: reduce)");
    const advance = () => this.toNext(lessMotion.matches ? 0 : undefined);
    this.autoplay = startAutoplay(root, autoPlayInterval, advance, { pausesUnderMouse });
  }

  private grab() {
    this.settle();
    this.translate(this.translation);
    this.zoom = this.row?.zoom() ?? 1;
    this.autoplay?.pause();
    this.emit("touchstart", { currentIndex: this.currentIndex });
  }

  private drag(step: number, { travel, direction }: Swipe) {
    const rowStep = step / this.zoom;
    let newX = this.translation + rowStep;
    if (newX >= 0 || newX < -this.distance * this.lastNode) {
      newX = Math.round(this.translation + rowStep / edgeResistance);
    }
    this.emit("touchmove", { newX, distX: step, offsetX: travel, direction });
    if (!this.options.noMove) this.translate(newX);
  }

  private release(swipe: Swipe) {
    const { threshold = 0, noMove } = this.options;
    if (!this.distance) this.settle();
    let newIndex = this.nodeOf(this.currentIndex);
    let direction = 0;
    if (this.distance && Math.abs(swipe.travel) >= threshold) {
      const round = swipe.direction > 0 ? Math.ceil : swipe.direction < 0 ? Math.floor : Math.round;
      newIndex = clamp(round(-this.translation / this.distance), this.lastNode);
      direction = swipe.direction > 0 ? 1 : -1;
    }
    this.emit("touchend", { currentIndex: this.currentIndex, newIndex, direction });
    if (!noMove) this.moveTo(newIndex);
    this.autoplay?.restart();
  }
}

export default SwiperEngine;
