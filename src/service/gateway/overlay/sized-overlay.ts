import { safeUrl } from "../../../shared/urls/safe-url";
import { asRecord, type UnknownRecord } from "../../../shared/values/objects";
import { iconLayout, isPhone } from "./icon-overlay";
import { createOverlay } from "./overlay";

/**
 * A dialog in the middle of the viewport. The gateway's response may choose its size (`dialogSize`) and name a
 * page for phones (`h5url`).
 */
export function sizedOverlay(url: string, { h5url, dialogSize }: UnknownRecord) {
  const size = asRecord(dialogSize);
  const width = cssLength(size.width) ?? "420px";
  const height = cssLength(size.height) ?? "320px";
  const layout = iconLayout(() => ({
    frame: `left:50%;top:50%;width:${width};height:${height};transform:translate(-50%,-50%);border-radius:8px`,
    close: `left:calc(50% + ${width}/2 - 39px);top:calc(50% - ${height}/2 + 24px);font:15px/15px sans-serif`,
  }));
  return createOverlay("", (isPhone() && safeUrl(h5url)) || url, layout);
}

const cssLength = (value: unknown) =>
  typeof value === "string" && /^[\d.]+(px|%)$/.test(value) ? value : undefined;
