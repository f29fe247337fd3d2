// Elements hear "appear" when they come into view and "disappear" when they leave it; "preappear" comes a screen
// earlier. Elements marked `isonce` or `data-once` hear each only once.

type Direction = "up" | "down";

/** `direction` is where the content was moving: "up" while the visitor scrolls down. */
export type AppearEvent = CustomEvent<{ direction: Direction }>;

function createWatcher(prefix: string, rootMargin: string) {
  const latest = new WeakMap<Element, IntersectionObserverEntry | undefined>();
  const observer =
    typeof IntersectionObserver === "function" &&
    new IntersectionObserver((entries) => entries.forEach(report), { rootMargin });

  function report(entry: IntersectionObserverEntry) {
    const { target, isIntersecting, boundingClientRect } = entry;
    const previous = latest.get(target);
    latest.set(target, entry);
    if (!target.isConnected || isIntersecting === !!previous?.isIntersecting) return;
    const wasAbove = previous && previous.boundingClientRect.top < boundingClientRect.top;
    tell(target, isIntersecting ? "appear" : "disappear", wasAbove ? "down" : "up");
    const isOnce = target.hasAttribute("isonce") || target.hasAttribute("data-once");
    if (isOnce && !isIntersecting) (observer as IntersectionObserver).unobserve(target);
  }

  function tell(element: Element, name: string, direction: Direction) {
    element.dispatchEvent(new CustomEvent(prefix + name, { detail: { direction } }));
  }

  return (element: Element) => {
    if (latest.has(element)) return;
    latest.set(element, undefined);
    if (observer) observer.observe(element);
    // Where nothing says what is in view, everything is: pictures have to load.
    else setTimeout(tell, 0, element, "appear", "up");
  };
}

let watchView: ReturnType<typeof createWatcher>;
let watchSurroundings: typeof watchView;

export function watchAppearance(element: Element) {
  watchView ??= createWatcher("", "0%");
  watchView(element);
}

export function watchApproach(element: Element) {
  watchSurroundings ??= createWatcher("pre", "100% 0%");
  watchSurroundings(element);
}
