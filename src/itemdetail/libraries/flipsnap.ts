import { SwiperEngine, type SwiperMove } from "../../render/components/swiper/engine";

export interface SnapOptions {
  /** In milliseconds. */
  transitionDuration?: number;
  /** A swipe shorter than this many pixels springs back. */
  threshold?: number;
}

export interface SnapEvent extends Event {
  beforePoint: number;
  currentPoint: number;
}

declare global {
  interface HTMLElementEventMap {
    fspointbeforemove: SnapEvent;
    fspointmove: SnapEvent;
  }
}

/** A row that snaps to its children: the swiper engine, with the interface that the slider expects. */
export default class Flipsnap {
  private engine: SwiperEngine;

  constructor(
    readonly element: HTMLElement,
    { transitionDuration, threshold }: SnapOptions = {},
  ) {
    element.classList.add("scroller");
    this.engine = new SwiperEngine(element.parentElement ?? element, { transitionDuration, threshold });
    this.engine.on("movestart", (move) => this.announce("fspointbeforemove", move));
    this.engine.on("moveend", (move) => this.announce("fspointmove", move));
  }

  get currentPoint() {
    return this.engine.currentIndex;
  }

  get maxPoint() {
    return Math.max(0, this.element.children.length - 1);
  }

  moveToPoint(point: number, durationMs?: number) {
    this.engine.setCurrentItem(point, durationMs);
  }

  /** Measures again, without animation. */
  refresh() {
    this.engine.refresh();
  }

  destroy() {
    this.engine.destroy();
  }

  private announce(type: string, { prevIndex: beforePoint, currentIndex: currentPoint }: SwiperMove) {
    this.element.dispatchEvent(
      Object.assign(new Event(type, { bubbles: true }), { beforePoint, currentPoint }),
    );
  }
}
