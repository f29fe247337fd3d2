import { element } from "../../../shared/markup";
import { safeUrl } from "../../../shared/urls/safe-url";

/** A frame over the whole page. It fires "close" when the visitor closes it. */
export interface Overlay {
  frame: HTMLIFrameElement;
  show(): void;
  hide(): void;
  addEventListener: HTMLElement["addEventListener"];
  removeEventListener: HTMLElement["removeEventListener"];
}

/** Position and look of an overlay's parts, as inline styles. */
export interface OverlayStyles {
  layer: string;
  frame: string;
  /** The title bar, which then holds the close button; without it there is none. */
  bar?: string;
  close: string;
  closeLabel: string;
}

interface Size {
  width: number;
  height: number;
}

export type OverlayLayout = (page: Size, viewport: Size) => OverlayStyles;

/** Pages wider than this get a dialog on a dimmed backdrop. */
export const maxNarrowWidthPx = 800;

export function createOverlay(title: string, url: string, layout: OverlayLayout): Overlay {
  const { scrollX, scrollY, innerWidth, innerHeight } = window;
  const root = document.documentElement;
  // Pages laid out in device pixels are zoomed out; the overlay is scaled back up to its proper size.
  const ratio = Number(window.dpr || root.dataset.dpr) || 1;
  const width = Math.max(root.scrollWidth, innerWidth) / ratio;
  const styles = layout(
    { width, height: Math.max(root.scrollHeight, innerHeight) / ratio },
    { width, height: innerHeight / ratio },
  );

  const closeButton = element(
    "button",
    {
      "aria-label": "关闭",
      style: `position:absolute;border:0;padding:0;background:none;color:#666;font:inherit;${styles.close}`,
      onclick: close,
    },
    styles.closeLabel,
  );
  const bar =
    styles.bar &&
    element(
      "div",
      {
        style: `position:absolute;height:52px;background:#fff;color:#333;font:16px/52px sans-serif;text-align:center;${styles.bar}`,
      },
      title,
      closeButton,
    );
  const frame = element("iframe", {
    src: safeUrl(url),
    style: `position:absolute;border:0;background:#fff;${styles.frame}`,
  });
  const layer = element(
    "div",
    {
      class: "J_MIDDLEWARE_FRAME_WIDGET",
      style: `left:0;top:0;transform:scale(${ratio});transform-origin:0 0;${styles.layer}`,
    },
    frame,
    bar || closeButton,
  );

  const blockScrolling = (event: Event) => event.preventDefault();
  function show() {
    // A request from the document's head can be refused before there is a body.
    (document.body ?? root).append(layer);
    document.addEventListener("touchmove", blockScrolling, { passive: false });
    scrollTo(0, 0);
  }
  function hide() {
    document.removeEventListener("touchmove", blockScrolling);
    layer.remove();
    scrollTo(scrollX, scrollY);
  }
  function close() {
    hide();
    layer.dispatchEvent(new Event("close"));
  }
  return {
    frame,
    show,
    hide,
    addEventListener: layer.addEventListener.bind(layer),
    removeEventListener: layer.removeEventListener.bind(layer),
  };
}

declare global {
  interface Window {
    /** The device pixel ratio that the page has been laid out for. */
    dpr?: number | string;
  }
}
