import { createOverlay, dialogRules, type OverlayLook } from "./overlay";

export const isPhone = () => /iphone|ipad|android|ios|symbianos|windows phone/i.test(navigator.userAgent);

/** Closes by an icon: on phones in the title bar, on other devices in the corner of a dialog. */
export function iconLook(size: string, placeRules: string): OverlayLook {
  const rules = `&{z-index:2147483647}& button{font-size:15px}${dialogRules(0)}`;
  if (isPhone()) return { name: "icon", closeLabel: "✕", rules };
  // Clicks go through the head to the frame.
  const cornerRules = `&>div{background:none;pointer-events:none;z-index:1}
& button{line-height:1;padding:0;pointer-events:auto}`;
  return { name: "icon", closeLabel: "✕", size, rules: rules + cornerRules + placeRules };
}

const placeRules = `&>div,&>iframe{left:calc(50% - 185px);top:92px}
& button{right:15px;top:10px}
@media (max-width:470px){&>div,&>iframe{left:0}}
@media (max-height:412px){&>div,&>iframe{top:0}}`;

export const iconOverlay = (title: string, url: string) =>
  createOverlay(title, url, iconLook("width:420px;height:320px", placeRules));
