import { element } from "../../shared/markup";

declare global {
  interface Window {
    __insertSyjhcCSS__?: boolean;
  }
}

function setBannerMargin(margin: string) {
  const rule = `[mod-name="pmod-mosaiko-act-headbanner4-vyxa"]{margin-top:${margin}}`;
  return document.head.appendChild(element("style", {}, rule));
}

/** The aggregation container has a head of its own, under which the page's banner slides. */
export function raiseHeadBanner() {
  if (!window.__insertSyjhcCSS__) setBannerMargin("-24vw");
  window.__insertSyjhcCSS__ = true;
}

export const restoreHeadBanner = () => setBannerMargin("0vw");
