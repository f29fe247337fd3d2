import type { ScrollEvent } from "../contracts/floors";
import { h, useRef, View, type ViewProps } from ".";

const scrollThrottleMs = 50;
const endThresholdPx = 500;

export interface ScrollViewProps extends ViewProps {
  /** Throttled. */
  onScroll?(event: ScrollEvent): void;
  /** Called when a visitor scrolls down and comes near the end, once for each height of the content. */
  onEndReached?(event: ScrollEvent): void;
}

/** A box that scrolls when its content is too large for it. */
export function ScrollView({ onScroll, onEndReached, style, ...props }: ScrollViewProps) {
  const state = useRef({ timer: 0, lastTop: 0, heightAtEnd: 0 }).current;

  function notify(domEvent: Event, view: Element) {
    state.timer = 0;
    const { scrollLeft: x, scrollTop: y, scrollWidth: width, scrollHeight: height } = view;
    const nativeEvent = { contentOffset: { x, y }, contentSize: { width, height } };
    const event = Object.assign(domEvent, { nativeEvent });
    onScroll?.(event);
    const isNearEnd = y > state.lastTop && height - y - view.clientHeight < endThresholdPx;
    state.lastTop = y;
    if (isNearEnd && height !== state.heightAtEnd) {
      state.heightAtEnd = height;
      onEndReached?.(event);
    }
  }

  return h(View, {
    ...props,
    style: { overflow: "auto", WebkitOverflowScrolling: "touch", ...style },
    onScroll(event: Event) {
      // `currentTarget` is null by the time the timer fires.
      state.timer ||= window.setTimeout(notify, scrollThrottleMs, event, event.currentTarget);
    },
  });
}
