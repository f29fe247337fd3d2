import { type Arrange, createOverlay } from "./overlay";

/** On phones the frame fills the page under a title bar; on wider pages both stand in the middle. */
const arrange: Arrange = ({ width, height }) => {
  const isWide = width > 800;
  const place = isWide ? `width:370px;left:${width / 2 - 185}px;` : "width:100%;left:0;";
  return {
    layer: `z-index:999999;width:${width}px;height:${height}px;${
      isWide ? "position:fixed;background:rgba(0,0,0,.5)" : "position:absolute;background:#fff"
    }`,
    bar: `${place}top:${isWide ? 40 : 0}px`,
    close: "top:0;right:0;padding:0 16px;font-size:14px",
    closeText: "关闭",
    frame: place + (isWide ? "top:92px;height:480px" : "top:52px;height:calc(100% - 52px)"),
  };
};

export const titleBarOverlay = (title: string, address: string) => createOverlay(title, address, arrange);
