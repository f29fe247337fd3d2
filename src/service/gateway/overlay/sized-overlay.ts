import { safeUrl } from "../../../shared/urls/safe-url";
import { asRecord, type UnknownRecord } from "../../../shared/values/objects";
import { iconLook, isPhone } from "./icon-overlay";
import { createOverlay } from "./overlay";

const placeRules = `&{align-items:center;justify-content:center}&>iframe{border-radius:8px}
& button{right:24px;top:24px}`;

/**
 * A dialog in the middle of the viewport. The gateway's response may choose its size (`dialogSize`) and name a
 * page for phones (`h5url`).
 */
export function sizedOverlay(url: string, { h5url, dialogSize }: UnknownRecord) {
  const { width, height } = asRecord(dialogSize);
  const size = `width:${cssLength(width) ?? "420px"};height:${cssLength(height) ?? "320px"}`;
  return createOverlay("", (isPhone() && safeUrl(h5url)) || url, iconLook(size, placeRules));
}

const cssLength = (value: unknown) =>
  typeof value === "string" && /^[\d.]+(px|%)$/.test(value) ? value : undefined;
