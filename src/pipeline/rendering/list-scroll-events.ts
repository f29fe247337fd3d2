/** Pixels before the page's end at which its modules are told to bring more. */
const nearEnd = 300;

/** Tells the page's modules of scrolling, with the events `onListScroll` and `onListEndReached`. */
export function fireListScrollEvents() {
  const page = document.documentElement;
  const nativeEvent = {
    get contentOffset() {
      return { x: page.scrollLeft || 0, y: page.scrollTop || 0 };
    },
    get contentSize() {
      return { width: page.scrollWidth || 0, height: page.scrollHeight || 0 };
    },
  };
  const fire = (name: string, event: Event) => window.dispatchEvent(new CustomEvent(name, { detail: event }));
  let lastTop = 0;
  let heightAtEnd = 0;

  document.addEventListener("scroll", (event) => {
    Object.assign(event, { nativeEvent });
    fire("onListScroll", event);
    const height = document.body.scrollHeight;
    // Whichever of the two scrolls, the other one stays at 0.
    const top = document.body.scrollTop + page.scrollTop;
    if (height - page.clientHeight - top < nearEnd && top > lastTop && height !== heightAtEnd) {
      heightAtEnd = height;
      fire("onListEndReached", event);
    }
    lastTop = top;
  });
}
