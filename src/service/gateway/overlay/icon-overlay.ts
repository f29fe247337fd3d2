import type { Arrange, Arrangement } from "./overlay";
import { createOverlay } from "./overlay";

export const isPhone = () => /iphone|ipad|android|ios|symbianos|windows phone/i.test(navigator.userAgent);

/** Fills the window; phones get a title bar, other devices a dialog that `place` puts in its place. */
export const arrangeWithIcon =
  (place: (width: number) => Pick<Arrangement, "frame" | "close">): Arrange =>
  (_, { width, height }) =>
    Object.assign(
      {
        layer: `position:fixed;z-index:2147483647;width:${width}px;height:${height}px;background:${
          width > 800 ? "rgba(0,0,0,.5)" : "#fff"
        }`,
        closeText: "✕",
      },
      isPhone()
        ? {
            bar: "left:0;top:0;width:100%",
            close: "top:0;right:0;padding:0 16px;font-size:15px",
            frame: "left:0;top:52px;width:100%;height:calc(100% - 52px)",
          }
        : place(width),
    );

const arrange = arrangeWithIcon((width) => ({
  frame: `left:${width / 2 - 185}px;top:92px;width:420px;height:320px`,
  close: `left:${width / 2 + 205}px;top:102px;font:15px/15px sans-serif`,
}));

export const iconOverlay = (title: string, address: string) => createOverlay(title, address, arrange);
