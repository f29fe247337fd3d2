type State = "loading" | "failed";

/** Styled inline, so that it needs no file, and on a ground of its own, so that it can be read on every page. */
export const pageEndStyle =
  "display:block;width:max-content;margin:16px auto;padding:0 20px;border:0;border-radius:20px;background:#fff;" +
  "color:#333;font:14px/40px sans-serif;box-shadow:0 1px 4px rgba(0,0,0,.2)";
export const retryText = "加载失败，点击重试";

/**
 * The last thing on a page of which more is to come: says that it is loading, or that it couldn't be had. Then a
 * tap tries again, and so does a visitor who scrolls there.
 */
export function createPageEnd(retry: () => void) {
  const element = document.createElement("div");
  element.setAttribute("role", "status");
  let state: State | undefined;
  let isInView: boolean | undefined;

  const observer =
    typeof IntersectionObserver === "function" &&
    new IntersectionObserver(([entry]) => {
      // Whoever has it in view as it appears has been waiting there, and decides for themselves.
      const isReached = isInView === false && entry?.isIntersecting;
      isInView = entry?.isIntersecting;
      if (isReached && state === "failed") retry();
    });
  element.addEventListener("click", () => state === "failed" && retry());

  return {
    show(next: State, container: Element) {
      // A button that is being tapped stays.
      if (state !== next)
        element.innerHTML =
          next === "loading"
            ? `<span style="${pageEndStyle}">加载中…</span>`
            : `<button type="button" style="${pageEndStyle}">${retryText}</button>`;
      state = next;
      if (container.lastElementChild !== element) container.append(element);
      if (observer) observer.observe(element);
    },
    remove() {
      state = isInView = undefined;
      // Its removal would count as scrolling away.
      if (observer) observer.unobserve(element);
      element.remove();
    },
  };
}
