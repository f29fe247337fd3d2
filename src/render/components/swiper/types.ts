export interface SwiperOptions {
  /** The last page is followed by the first, and the first preceded by the last. */
  loop?: boolean;
  /** `shared/autoplay.ts` has the exceptions. For visitors who want less motion, pages change without any. */
  autoPlay?: boolean;
  /** In milliseconds. Default: 3000. */
  autoPlayInterval?: number;
  /** The interval also starts anew when a page is chosen. */
  countsFromMoves?: boolean;
  /** Nothing moves by itself while a mouse is on the pages. */
  pausesUnderMouse?: boolean;
  /** In a loop, a page that is alone slides into its own copy. */
  movesAlone?: boolean;
  /** In milliseconds. Default: 350. */
  transitionDuration?: number;
  /** A swipe shorter than this many pixels springs back. */
  threshold?: number;
  /** The width of a page in pixels; measured by default. */
  distance?: number;
  /** The page to start on. */
  currentIndex?: number;
  /** Gestures and page changes are only reported; the row stays where it is. Pages wrap around, without clones. */
  noMove?: boolean;
}

export interface SwiperMove {
  prevIndex: number;
  currentIndex: number;
  /** How many nodes the row moves; positive towards later pages. */
  direction: number;
}

export interface SwiperEvents {
  movestart: [SwiperMove];
  moveend: [SwiperMove];
  touchstart: [{ currentIndex: number }];
  /** The row's translation, the finger's last step, and its travel since it came down. */
  touchmove: [{ newX: number; distX: number; offsetX: number; direction: number }];
  /** `newIndex` counts nodes, clones included. */
  touchend: [{ currentIndex: number; newIndex: number; direction: number }];
  refresh: [];
}
