/** Listens for taps on the elements that a selector finds below `root`, now or later. */
export function onTap(root: Node, selector: string, listener: () => void) {
  root.addEventListener("click", ({ target }) => {
    if (target instanceof Element && target.closest(selector)) listener();
  });
}
