import { createOverlay, type OverlayLook } from "./overlay";

export const isPhone = () => /iphone|ipad|android|ios|symbianos|windows phone/i.test(navigator.userAgent);

/** Closes by an icon: on phones in the title bar, on other devices in the corner of a frame of the given size. */
export function iconLook(size: string, placeRules: string): OverlayLook {
  const rules = "&{z-index:2147483647}& button{font-size:15px}";
  if (isPhone()) return { name: "icon", closeLabel: "✕", rules };
  const cornerRules = "&>div{flex-basis:0}&>iframe{flex:0 1 auto}& button{line-height:1;padding:0;z-index:1}";
  return { name: "icon", closeLabel: "✕", size, rules: rules + cornerRules + placeRules };
}

const placeRules = "&{padding:92px 0 0 calc(50% - 185px)}& button{right:15px;top:10px}";

export const iconOverlay = (url: string) =>
  createOverlay("", url, iconLook("width:420px;height:320px", placeRules));
