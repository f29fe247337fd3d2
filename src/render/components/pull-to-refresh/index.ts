import { element } from "../../../shared/markup";

export interface PullOptions {
  /** How far the finger has to pull, in pixels. */
  threshold?: number;
  onRefresh(): void;
}

const hintHeightPx = 40;
const hintStyle = `position:fixed;top:0;left:0;right:0;z-index:9999;height:${hintHeightPx}px;pointer-events:none;
background:rgba(255,255,255,.95);color:#555;font:13px/${hintHeightPx}px sans-serif;text-align:center`;

/** Calls back when a visitor pulls down far enough on an area that is scrolled to its top. */
export function pullToRefresh(area: HTMLElement, { threshold = 60, onRefresh }: PullOptions) {
  const hint = element("div", { class: "pull-to-refresh", role: "status", style: hintStyle });
  let start: Touch | undefined;
  let isFarEnough = false;

  function onStart({ touches, target }: TouchEvent) {
    start = touches.length === 1 && target instanceof Element && isAtTop(target) ? touches[0] : undefined;
  }

  function onMove({ touches: [touch] }: TouchEvent) {
    if (!start || !touch) return;
    const pulledPx = touch.clientY - start.clientY;
    // Up or sideways: the gesture belongs to the list or to a swiper.
    if (pulledPx < Math.abs(touch.clientX - start.clientX)) return cancel();
    isFarEnough = pulledPx >= threshold;
    hint.textContent = isFarEnough ? "松开刷新" : "下拉刷新";
    hint.style.transform = `translateY(${(Math.min(pulledPx / threshold, 1) - 1) * hintHeightPx}px)`;
    if (!hint.parentNode) document.body.append(hint);
  }

  function onEnd() {
    const shouldRefresh = isFarEnough;
    cancel();
    if (shouldRefresh) onRefresh();
  }

  function cancel() {
    start = undefined;
    isFarEnough = false;
    hint.remove();
  }

  area.addEventListener("touchstart", onStart, { passive: true });
  area.addEventListener("touchmove", onMove, { passive: true });
  area.addEventListener("touchend", onEnd);
  area.addEventListener("touchcancel", cancel);
}

const isAtTop = (inner: Element | null): boolean =>
  inner ? inner.scrollTop <= 0 && isAtTop(inner.parentElement) : true;

export default pullToRefresh;
