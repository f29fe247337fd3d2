const thresholdPx = 30;

/** Props for an element that is to notice a sideways swipe: 1 towards what follows, -1 back. */
export function swipeHandlers(onSwipe: (step: number) => void) {
  let start: Touch | undefined;
  return {
    onTouchStart({ changedTouches }: TouchEvent) {
      start = changedTouches[0];
    },
    onTouchEnd({ changedTouches }: TouchEvent) {
      const end = changedTouches[0];
      if (!start || !end) return;
      const travel = start.clientX - end.clientX;
      const drift = Math.abs(start.clientY - end.clientY);
      if (Math.abs(travel) > Math.max(thresholdPx, drift)) onSwipe(Math.sign(travel));
    },
  };
}
