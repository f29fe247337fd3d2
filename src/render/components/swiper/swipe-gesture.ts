// Tells a horizontal swipe from a finger that scrolls the page.

export interface Swipe {
  /** Pixels since the finger came down; negative to the left. */
  travel: number;
  /** Of the last step: 1 towards later pages, -1 towards earlier ones, 0 before any. */
  direction: number;
}

interface SwipeHandlers {
  onStart(): void;
  onDrag(step: number, swipe: Swipe): void;
  onRelease(swipe: Swipe): void;
  /** The finger is scrolling the page; no release follows. */
  onScroll(): void;
}

/** Nothing is decided until the finger has moved further than this. */
const slopPx = 5;
/** A swipe deviates from the vertical by more than this. */
const minSwipeDegrees = 55;

function positionOf(event: TouchEvent & { pageX?: number; pageY?: number }) {
  const { pageX = 0, pageY = 0 } = event.changedTouches?.[0] ?? event;
  return { x: pageX, y: pageY };
}

/** Returns the function that stops watching. */
export function watchSwipes(element: HTMLElement, handlers: SwipeHandlers) {
  let gesture: (Swipe & { startX: number; startY: number; isHorizontal: boolean }) | undefined;

  function start(event: TouchEvent) {
    if (gesture) return;
    const { x, y } = positionOf(event);
    gesture = { startX: x, startY: y, travel: 0, direction: 0, isHorizontal: false };
    handlers.onStart();
  }

  function move(event: TouchEvent) {
    if (!gesture) return;
    const { x, y } = positionOf(event);
    const step = x - gesture.startX - gesture.travel;
    gesture.travel = x - gesture.startX;
    if (gesture.isHorizontal) {
      if (step) gesture.direction = step < 0 ? 1 : -1;
      handlers.onDrag(step, gesture);
    } else {
      const height = Math.abs(y - gesture.startY);
      const length = Math.hypot(gesture.travel, height);
      if (length <= slopPx) return;
      if ((Math.acos(height / length) * 180) / Math.PI <= minSwipeDegrees) {
        gesture = undefined;
        handlers.onScroll();
        return;
      }
      gesture.isHorizontal = true;
    }
    if (event.cancelable) event.preventDefault();
  }

  function end() {
    const ended = gesture;
    gesture = undefined;
    if (ended) handlers.onRelease(ended);
  }

  // When the system takes a touch away (a call, an edge gesture), no "touchend" comes.
  const listeners = [
    ["touchstart", start],
    ["touchmove", move],
    ["touchend", end],
    ["touchcancel", end],
  ] as const;
  for (const [type, listener] of listeners) element.addEventListener(type, listener, { passive: false });
  return () => {
    for (const [type, listener] of listeners) element.removeEventListener(type, listener);
  };
}
