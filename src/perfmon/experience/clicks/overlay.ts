import { element } from "../../../shared/markup";

const delayMs = 100;
const visibleMs = 500;

/** Returns a function that shows a developer, for a moment, which element was logged. */
export function createFlash(color: string) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return (target: Element) => {
    clearTimeout(timer);
    timer = setTimeout(() => {
      const { left, top, width, height } = target.getBoundingClientRect();
      const isFixed = getComputedStyle(target).position === "fixed";
      const box = element("div", {
        style:
          `position:${isFixed ? "fixed" : "absolute"};z-index:2147483647;pointer-events:none;background:${color};` +
          `left:${isFixed ? left : left + scrollX}px;top:${isFixed ? top : top + scrollY}px;` +
          `width:${width}px;height:${height}px`,
      });
      // Not in the body, which may be positioned itself.
      document.documentElement.append(box);
      setTimeout(() => box.remove(), visibleMs);
    }, delayMs);
  };
}
