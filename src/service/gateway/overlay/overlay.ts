import { element } from "../../../shared/markup";
import { safeUrl } from "../../../shared/urls/safe-url";

/** A frame over the whole page. It fires "close" when the visitor closes it. */
export interface Overlay extends Pick<HTMLElement, "addEventListener" | "removeEventListener"> {
  frame: HTMLIFrameElement;
  show(): void;
  hide(): void;
}

export interface OverlayLook {
  /** Its rules don't touch overlays of another name. */
  name: string;
  closeLabel: string;
  /** Style rules, in which "&" is the layer. That holds the head, with title and close button, and the frame. */
  rules: string;
  /** Inline styles of both the head and the frame, where they lie on one another. */
  size?: string;
}

const layerClass = "J_MIDDLEWARE_FRAME_WIDGET";

/** Pages laid out in device pixels are zoomed out; an overlay is scaled back up to its proper size. */
const pixelRatio = () => Number(window.dpr || document.documentElement.dataset.dpr) || 1;

/** Rules for a window with room for a dialog on the dimmed page. */
export const dialogRules = (minHeightPx: number, rules = "") => {
  const ratio = pixelRatio();
  return `@media (min-width:${801 * ratio}px) and (min-height:${minHeightPx * ratio}px){&{background:rgba(0,0,0,.5)}${rules}}`;
};

/** By default the frame fills the window under a title bar. */
function defaultRules() {
  const ratio = pixelRatio();
  const rest = `${100 - 100 / ratio}%`;
  return `&{background:#fff;bottom:${rest};left:0;outline:0;position:fixed;right:${rest};top:0;transform:scale(${ratio});transform-origin:0 0}
&>*{background:#fff;border:0;left:0;max-height:100%;max-width:100%;position:absolute;width:100%}
&>div{color:#333;font:16px/52px sans-serif;height:52px;text-align:center;top:0}
&>iframe{height:calc(100% - 52px);top:52px}
& button{background:none;border:0;color:#666;font:inherit;padding:0 16px;position:absolute;right:0;top:0}`;
}

export function createOverlay(title: string, url: string, look: OverlayLook): Overlay {
  const { scrollX, scrollY } = window;
  const root = document.documentElement;
  const { name, closeLabel, rules, size: style } = look;
  const label = title || "安全验证";
  const frame = element("iframe", { src: safeUrl(url), title: label, style });
  // The page's own dialogs listen to these events, to keep the focus and to close.
  const keepEvent = (event: Event) => event.stopPropagation();
  const layer = element(
    "div",
    {
      class: `${layerClass} ${name}`,
      role: "dialog",
      "aria-modal": true,
      "aria-label": label,
      tabindex: -1,
      onfocusin: keepEvent,
      onkeydown(event: KeyboardEvent) {
        keepEvent(event);
        if (event.key === "Escape") close();
      },
    },
    element("style", {}, (defaultRules() + rules).replace(/&/g, `.${layerClass}.${name}`)),
    element("div", { style }, title, element("button", { "aria-label": "关闭", onclick: close }, closeLabel)),
    frame,
  );
  let opener: Element | null;

  const blockScrolling = (event: Event) => event.preventDefault();
  /** Keeps keys and screen readers out of the page while it is covered. */
  const guardPage = () => {
    if (document.body) document.body.inert = !!root.querySelector(`.${layerClass}`);
  };

  function show() {
    opener = document.activeElement;
    root.append(layer);
    document.addEventListener("touchmove", blockScrolling, { passive: false });
    scrollTo(0, 0);
    layer.focus();
    guardPage();
  }
  function hide() {
    document.removeEventListener("touchmove", blockScrolling);
    layer.remove();
    guardPage();
    scrollTo(scrollX, scrollY);
    if (opener instanceof HTMLElement) opener.focus({ preventScroll: true });
  }
  function close() {
    hide();
    layer.dispatchEvent(new Event("close"));
  }
  return Object.assign(layer, { frame, show, hide });
}

declare global {
  interface Window {
    /** The device pixel ratio that the page has been laid out for. */
    dpr?: number | string;
  }
}
