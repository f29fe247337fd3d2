import { createOverlay, maxNarrowWidthPx, type OverlayLayout } from "./overlay";

/** On phones the frame fills the page under a title bar; on wider pages both are centred. */
const layout: OverlayLayout = ({ width, height }) => {
  const isWide = width > maxNarrowWidthPx;
  const column = isWide ? `width:370px;left:${width / 2 - 185}px;` : "width:100%;left:0;";
  return {
    layer: `z-index:999999;width:${width}px;height:${height}px;${
      isWide ? "position:fixed;background:rgba(0,0,0,.5)" : "position:absolute;background:#fff"
    }`,
    bar: `${column}top:${isWide ? 40 : 0}px`,
    close: "top:0;right:0;padding:0 16px;font-size:14px",
    closeLabel: "关闭",
    frame: column + (isWide ? "top:92px;height:480px" : "top:52px;height:calc(100% - 52px)"),
  };
};

export const titleBarOverlay = (title: string, url: string) => createOverlay(title, url, layout);
