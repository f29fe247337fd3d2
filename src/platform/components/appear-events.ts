// Elements get an "appear" event when they enter the viewport and "disappear" when they leave it; "preappear" comes
// a screen earlier. Elements marked `isonce` or `data-once` get each only once.

type Direction = "up" | "down";

/** `direction` is where the content was moving: "up" while the visitor scrolls down. */
export type AppearEvent = CustomEvent<{ direction: Direction }>;

function createWatcher(eventPrefix: string, rootMargin: string) {
  const latestEntries = new WeakMap<Element, IntersectionObserverEntry | undefined>();
  let observer: IntersectionObserver | undefined;

  function onIntersection(entry: IntersectionObserverEntry) {
    const { target, isIntersecting, boundingClientRect } = entry;
    const previous = latestEntries.get(target);
    latestEntries.set(target, entry);
    if (!target.isConnected || isIntersecting === !!previous?.isIntersecting) return;
    const wasAbove = previous && previous.boundingClientRect.top < boundingClientRect.top;
    dispatch(target, isIntersecting ? "appear" : "disappear", wasAbove ? "down" : "up");
    const isOnce = target.hasAttribute("isonce") || target.hasAttribute("data-once");
    if (isOnce && !isIntersecting) observer?.unobserve(target);
  }

  function dispatch(element: Element, name: string, direction: Direction) {
    element.dispatchEvent(new CustomEvent(eventPrefix + name, { detail: { direction } }));
  }

  return (element: Element) => {
    if (latestEntries.has(element)) return;
    latestEntries.set(element, undefined);
    if (typeof IntersectionObserver === "function") {
      observer ??= new IntersectionObserver((entries) => entries.forEach(onIntersection), { rootMargin });
      observer.observe(element);
    } else {
      // Without an observer everything counts as visible, so that lazy images still load.
      setTimeout(dispatch, 0, element, "appear", "up");
    }
  };
}

export const watchAppear = createWatcher("", "0%");
export const watchPreAppear = createWatcher("pre", "100% 0%");
