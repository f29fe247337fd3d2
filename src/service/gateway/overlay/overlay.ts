import { escapeMessage } from "../../../platform/window-events";
import { element } from "../../../shared/markup";
import { followTaps, holdSecondTap } from "../../../shared/second-tap";
import { safeUrl } from "../../../shared/urls/safe-url";
import { layerClass } from "./layer";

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
  /**
   * Style rules, in which "&" is the layer. That is a column of the head, with title and close button, and the frame,
   * which fills what is left of the window.
   */
  rules: string;
  /** Further ones for a window with room for a dialog on the dimmed page. */
  dialogRules?: string;
  /** Inline styles of both the head and the frame, where a frame smaller than the window has its head in a corner. */
  size?: string;
}

function styleSheet({ name, rules, dialogRules = "" }: OverlayLook) {
  // Pages laid out in device pixels are zoomed out; an overlay is scaled back up to its proper size.
  const ratio = Number(window.dpr || document.documentElement.dataset.dpr) || 1;
  const size = `${100 / ratio}%`;
  return `&{all:unset;background:#fff;box-sizing:border-box;display:flex;flex-direction:column;height:${size};left:0;position:fixed;top:0;transform:scale(${ratio});transform-origin:0 0;width:${size}}
&>*{background:#fff;border:0;max-width:100%}
&>div{color:#333;flex:0 0 52px;font:16px/52px sans-serif;position:relative;text-align:center}
&>iframe{flex:1}
& button{background:none;border:0;color:#666;font:inherit;padding:0 16px;position:absolute;right:0;top:0}
${rules}
@media (min-width:${801 * ratio}px) and (min-height:${500 * ratio}px){&{background:rgba(0,0,0,.5)}${dialogRules}}`.replace(
    /&/g,
    `.${layerClass}.${name}`,
  );
}

/** The key comes up over the page, whose own dialogs may close at that. */
const ignoreRelease = () =>
  addEventListener("keyup", (event) => event.key === "Escape" && event.stopPropagation(), {
    capture: true,
    once: true,
  });

export function createOverlay(title: string, url: string, look: OverlayLook): Overlay {
  const { scrollX, scrollY } = window;
  const label = title || "安全验证";
  const frame = element("iframe", { src: safeUrl(url), title: label, style: look.size });
  const layer = element(
    "dialog",
    {
      class: `${layerClass} ${look.name}`,
      "aria-label": label,
      tabindex: -1,
      // Escape closes this dialog, and none of the page's own below it.
      onkeydown(event: KeyboardEvent) {
        event.stopPropagation();
        if (event.key === "Escape") ignoreRelease();
      },
      onclose: hide,
    },
    element("style", {}, styleSheet(look)),
    element(
      "div",
      { style: look.size },
      title,
      element("button", { "aria-label": "关闭", onclick: close }, look.closeLabel),
    ),
    frame,
  );

  const blockScrolling = (event: Event) => event.preventDefault();
  const onMessage = ({ source, data }: MessageEvent) => {
    if (source !== frame.contentWindow || data !== escapeMessage) return;
    ignoreRelease();
    close();
  };

  function show() {
    document.documentElement.append(layer);
    // Safari before 15.4 lacks this, and shows the dialog by its styles alone: https://caniuse.com/dialog
    layer.showModal?.();
    layer.focus();
    document.addEventListener("touchmove", blockScrolling, { passive: false });
    addEventListener("message", onMessage);
    followTaps();
    scrollTo(0, 0);
  }
  function hide() {
    if (!layer.parentNode) return;
    removeEventListener("message", onMessage);
    document.removeEventListener("touchmove", blockScrolling);
    layer.close?.();
    layer.remove();
    scrollTo(scrollX, scrollY);
  }
  function close() {
    hide();
    holdSecondTap();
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
