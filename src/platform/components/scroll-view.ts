import { h, useRef, type ViewProps } from ".";

export interface ScrollEvent extends Event {
  nativeEvent: {
    contentOffset: { x: number; y: number };
    contentSize: { width: number; height: number };
  };
}

export interface ScrollViewProps extends ViewProps {
  /** Called at most every 50 ms. */
  onScroll?(event: ScrollEvent): void;
  /** Called when a visitor scrolls down and has less than 500 pixels left, once for each height of the content. */
  onEndReached?(event: ScrollEvent): void;
}

/** A box that scrolls when its content is too large for it. */
export function ScrollView({ onScroll, onEndReached, style, ...props }: ScrollViewProps) {
  const last = useRef({ timer: 0, top: 0, endHeight: 0 }).current;

  function notify(event: ScrollEvent, view: Element) {
    last.timer = 0;
    const { scrollLeft: x, scrollTop: y, scrollWidth: width, scrollHeight: height } = view;
    event.nativeEvent = { contentOffset: { x, y }, contentSize: { width, height } };
    onScroll?.(event);
    const isNearEnd = y > last.top && height - y - view.clientHeight < 500;
    last.top = y;
    if (isNearEnd && height !== last.endHeight) {
      last.endHeight = height;
      onEndReached?.(event);
    }
  }

  return h("div", {
    ...props,
    style: { overflow: "auto", WebkitOverflowScrolling: "touch", ...style },
    onScroll(event: ScrollEvent) {
      const view = event.currentTarget as Element;
      last.timer ||= window.setTimeout(() => notify(event, view), 50);
    },
  } as object);
}
