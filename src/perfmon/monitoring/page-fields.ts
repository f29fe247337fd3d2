import { encodeText } from "../../shared/text-encoding";

let address: string;
let place: { w_url: string; w_ref: string };

/** The page's address, without its query. It is read for every error, so it is taken apart once. */
export function readPlace() {
  if (address !== location.href) {
    const { href, origin, protocol, host, pathname, hash } = location;
    address = href;
    place = { w_url: (origin || `${protocol}//${host}`) + pathname, w_ref: hash.slice(1) };
  }
  return place;
}

/** What each record tells of the page, as it stands now. */
export function readPageFields() {
  const { title, referrer } = document;
  return {
    ...readPlace(),
    w_query: location.search,
    w_title: title,
    ua: navigator.userAgent,
    referrer: referrer.includes('"') ? encodeText(referrer) : referrer,
    dsp_dpi: window.devicePixelRatio || 1,
    dsp_w: screen.width,
    dsp_h: screen.height,
    net: connectionType(),
  };
}

function connectionType() {
  const { type = "", effectiveType = "" } = (navigator as any).connection ?? {};
  if (type === "none") return "disconnected";
  if (type !== "cellular") return type;
  return effectiveType === "slow-2g" ? "2g" : effectiveType;
}
