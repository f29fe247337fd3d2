/**
 * Reports elements once, when they first come into view: listenCallback gets those that entered
 * together as its this, so it cannot be an arrow function. Positive numbers in diff widen the
 * watched area, so a bottom of 200 reports an element 200 pixels early.
 */
interface Options {
  listenItems: Element[];
  listenCallback(this: Element[]): void;
  diff: { top: number; bottom: number };
}

export default class ViewportListener {
  constructor({ listenItems, listenCallback, diff }: Options) {
    const onChange = (entries: IntersectionObserverEntry[]) => {
      const entered = entries.filter((entry) => entry.isIntersecting).map(({ target }) => target);
      for (const item of entered) observer.unobserve(item);
      // The observer also reports items that are out of view, first of all right after observe,
      // and these must not lead to a call with an empty list.
      if (entered.length) listenCallback.call(entered);
    };
    const observer = new IntersectionObserver(onChange, { rootMargin: `${diff.top}px 0px ${diff.bottom}px` });
    for (const item of listenItems) observer.observe(item);
  }
}
