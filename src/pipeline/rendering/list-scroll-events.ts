import { fireWindowEvent } from "../../platform/window-events";

const endThresholdPx = 300;

/** Turns the document's scrolling into the events that modules listen for: `onListScroll`, `onListEndReached`. */
export function fireListScrollEvents() {
  const root = document.documentElement;
  // Getters, since reading these forces a layout and most listeners never do.
  const nativeEvent = {
    get contentOffset() {
      return { x: root.scrollLeft || 0, y: root.scrollTop || 0 };
    },
    get contentSize() {
      return { width: root.scrollWidth || 0, height: root.scrollHeight || 0 };
    },
  };
  let lastTop = 0;
  let heightAtEnd = 0;

  document.addEventListener("scroll", (domEvent) => {
    const event = Object.assign(domEvent, { nativeEvent });
    fireWindowEvent("onListScroll", event);
    const height = document.body.scrollHeight;
    // Whichever of the two scrolls, the other one stays at 0.
    const top = document.body.scrollTop + root.scrollTop;
    if (height - root.clientHeight - top < endThresholdPx && top > lastTop && height !== heightAtEnd) {
      heightAtEnd = height;
      fireWindowEvent("onListEndReached", event);
    }
    lastTop = top;
  });
}
