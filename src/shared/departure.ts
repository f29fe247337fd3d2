import { isModifiedClick } from "./modified-click";

/** By then the next page is there, or the visitor stays after all: the link was a download, or they have stopped it. */
const maxDepartureMs = 15_000;

/**
 * Knows when the page is being left. WebKit cancels a page's requests as soon as the next page is asked for, which
 * then may take its time: such a failure is none, and must not show.
 */
export function watchDeparture() {
  let leftAt = Number.NEGATIVE_INFINITY;
  const leave = () => {
    leftAt = Date.now();
  };
  const isUnderWay = () => Date.now() - leftAt < maxDepartureMs;
  window.addEventListener("beforeunload", leave);
  // iPhones don't fire that event.
  window.addEventListener("click", (event) => {
    const link = event.target instanceof Element && event.target.closest("a");
    // In an SVG image, `href` is an object.
    if (!(link instanceof HTMLAnchorElement) || link.target === "_blank") return;
    if (event.defaultPrevented || isModifiedClick(event)) return;
    const isSamePage = link.href.replace(/#.*/, "") === location.href.replace(/#.*/, "");
    if (!isSamePage && /^http/.test(link.href)) leave();
  });

  const onReturn: (() => void)[] = [];
  window.addEventListener("pageshow", ({ persisted }) => {
    // The page's own first one says nothing of a return.
    if (!persisted) return;
    leftAt = Number.NEGATIVE_INFINITY;
    for (const callback of onReturn.splice(0)) callback();
  });

  return {
    isUnderWay,
    /** Resolves if the visitor stays, or comes back to the page as it was. */
    stay: () =>
      new Promise<void>((resolve) => {
        setTimeout(resolve, leftAt + maxDepartureMs - Date.now());
        onReturn.push(resolve);
      }),
  };
}

export type Departure = ReturnType<typeof watchDeparture>;
