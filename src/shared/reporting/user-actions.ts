/** How monitors listen: before the page can stop an event, and without holding up a scroll. */
export const passiveCapture = { capture: true, passive: true };

const actionTypes = ["pointerdown", "touchstart", "mousedown", "keydown", "mouseover"];

/**
 * Follows what the visitor does. The returned function gives the path of the latest action, innermost node first:
 * as it was then, since the page may have removed the element in response.
 */
export function trackLastAction() {
  let path: EventTarget[] = [];
  const remember = (event: Event) => {
    path = event.composedPath();
  };
  for (const type of actionTypes) document.addEventListener(type, remember, passiveCapture);
  return () => path;
}

interface TouchGesture {
  /** How far the finger has moved, in CSS pixels. */
  dx: number;
  dy: number;
  durationMs: number;
  /** No other finger came down or was lifted along with it. */
  isSingle: boolean;
}

/** Calls back when a finger is lifted. Monitors differ in what they take for a tap. */
export function watchTouches(onEnd: (gesture: TouchGesture, event: TouchEvent) => void) {
  let start: { x: number; y: number; time: number; isSingle: boolean } | undefined;
  const onTouchStart = ({ changedTouches }: TouchEvent) => {
    const touch = changedTouches?.[0];
    start = touch && {
      x: touch.pageX,
      y: touch.pageY,
      time: Date.now(),
      isSingle: changedTouches.length === 1,
    };
  };
  const onTouchEnd = (event: TouchEvent) => {
    const from = start;
    const to = event.changedTouches?.[0];
    start = undefined;
    if (!from || !to) return;
    const isSingle = from.isSingle && event.changedTouches.length === 1;
    onEnd(
      { dx: to.pageX - from.x, dy: to.pageY - from.y, durationMs: Date.now() - from.time, isSingle },
      event,
    );
  };
  document.addEventListener("touchstart", onTouchStart, passiveCapture);
  document.addEventListener("touchend", onTouchEnd, passiveCapture);
}
