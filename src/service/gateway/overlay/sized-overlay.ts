import { arrangeWithIcon, isPhone } from "./icon-overlay";
import { createOverlay } from "./overlay";

interface Verification {
  url: string;
  /** The page for phones, where there is one of their own. */
  h5url?: string;
  /** Texts in px or %. */
  dialogSize?: { width?: string; height?: string };
}

/** A dialog in the middle of the window, in the size that the verification page asks for. */
export function sizedOverlay({ url, h5url, dialogSize = {} }: Verification) {
  const width = length(dialogSize.width, "420px");
  const height = length(dialogSize.height, "320px");
  const arrange = arrangeWithIcon(() => ({
    frame: `left:50%;top:50%;width:${width};height:${height};transform:translate(-50%,-50%);border-radius:8px`,
    close: `left:calc(50% + ${width}/2 - 39px);top:calc(50% - ${height}/2 + 24px);font:15px/15px sans-serif`,
  }));
  return createOverlay("", (isPhone() && h5url) || url, arrange);
}

const length = (text = "", usual: string) => (/^[\d.]+(px|%)$/.test(text) ? text : usual);
