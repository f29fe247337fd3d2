import { element } from "../../../shared/markup";

/** A page in a frame over the whole page, which visitors can close: it fires "close" then. */
export interface Overlay {
  frame: HTMLIFrameElement;
  show(): void;
  hide(): void;
  addEventListener: HTMLElement["addEventListener"];
  removeEventListener: HTMLElement["removeEventListener"];
}

/** Where the parts of an overlay stand and how they look, as style texts. */
export interface Arrangement {
  layer: string;
  frame: string;
  /** The title bar, which then holds the close control; without it there is none. */
  bar?: string;
  close: string;
  closeText: string;
}

interface Size {
  width: number;
  height: number;
}

/** Arranges an overlay for a document and a window of these sizes. */
export type Arrange = (page: Size, window: Size) => Arrangement;

export function createOverlay(title: string, address: string, arrange: Arrange): Overlay {
  const { scrollX, scrollY, innerWidth, innerHeight } = window;
  const root = document.documentElement;
  // Pages laid out in device pixels are shown smaller; the overlay grows back to its proper size.
  const ratio = Number((window as any).dpr || root.dataset.dpr) || 1;
  const width = Math.max(root.scrollWidth, innerWidth) / ratio;
  const styles = arrange(
    { width, height: Math.max(root.scrollHeight, innerHeight) / ratio },
    { width, height: innerHeight / ratio },
  );

  const close = element(
    "button",
    {
      "aria-label": "关闭",
      style: `position:absolute;border:0;padding:0;background:none;color:#666;font:inherit;${styles.close}`,
      onclick,
    },
    styles.closeText,
  );
  const bar =
    styles.bar &&
    element(
      "div",
      {
        style: `position:absolute;height:52px;background:#fff;color:#333;font:16px/52px sans-serif;text-align:center;${styles.bar}`,
      },
      title,
      close,
    );
  const frame = element("iframe", {
    src: address,
    style: `position:absolute;border:0;background:#fff;${styles.frame}`,
  });
  const layer = element(
    "div",
    {
      class: "J_MIDDLEWARE_FRAME_WIDGET",
      style: `left:0;top:0;transform:scale(${ratio});transform-origin:0 0;${styles.layer}`,
    },
    frame,
    bar || close,
  );

  function onclick() {
    hide();
    layer.dispatchEvent(new Event("close"));
  }
  function hide() {
    document.removeEventListener("touchmove", stay);
    layer.remove();
    scrollTo(scrollX, scrollY);
  }
  return {
    frame,
    show() {
      document.addEventListener("touchmove", stay, { passive: false });
      document.body.append(layer);
      scrollTo(0, 0);
    },
    hide,
    addEventListener: layer.addEventListener.bind(layer),
    removeEventListener: layer.removeEventListener.bind(layer),
  };
}

const stay = (event: Event) => event.preventDefault();
