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
    const isSamePage = link && link.href.replace(/#.*/, "") === location.href.replace(/#.*/, "");
    if (link && !event.defaultPrevented && !isSamePage && /^http/.test(link.href) && link.target !== "_blank")
      leave();
  });

  return {
    isUnderWay,
    /** Resolves if the visitor stays, or comes back to the page as it was. */
    stay: () =>
      new Promise<void>((resolve) => {
        const timer = setTimeout(resolve, leftAt + maxDepartureMs - Date.now());
        window.addEventListener("pageshow", function comeBack({ persisted }) {
          // The page's own first one says nothing of a return.
          if (!persisted) return;
          window.removeEventListener("pageshow", comeBack);
          leftAt = Number.NEGATIVE_INFINITY;
          clearTimeout(timer);
          resolve();
        });
      }),
  };
}

export type Departure = ReturnType<typeof watchDeparture>;
