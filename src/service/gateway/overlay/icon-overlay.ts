import { createOverlay, maxNarrowWidthPx, type OverlayLayout, type OverlayStyles } from "./overlay";

export const isPhone = () => /iphone|ipad|android|ios|symbianos|windows phone/i.test(navigator.userAgent);

/** Fills the viewport and closes by an icon. Phones get a title bar, other devices the given dialog. */
export function iconLayout(dialog: (width: number) => Pick<OverlayStyles, "frame" | "close">): OverlayLayout {
  return (_page, { width, height }) => {
    const background = width > maxNarrowWidthPx ? "rgba(0,0,0,.5)" : "#fff";
    return Object.assign(
      {
        layer: `position:fixed;z-index:2147483647;width:${width}px;height:${height}px;background:${background}`,
        closeLabel: "✕",
      },
      isPhone()
        ? {
            bar: "left:0;top:0;width:100%",
            close: "top:0;right:0;padding:0 16px;font-size:15px",
            frame: "left:0;top:52px;width:100%;height:calc(100% - 52px)",
          }
        : dialog(width),
    );
  };
}

export function iconOverlay(title: string, url: string) {
  const layout = iconLayout((width) => ({
    frame: `left:${width / 2 - 185}px;top:92px;width:420px;height:320px`,
    close: `left:${width / 2 + 205}px;top:102px;font:15px/15px sans-serif`,
  }));
  return createOverlay(title, url, layout);
}
