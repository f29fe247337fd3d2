import { connection } from "../../shared/reporting/connection";
import { withoutSecrets } from "../../shared/reporting/credential-removal";
import { encodeText } from "../../shared/values/text-encoding";

let parsedHref: string;
let urlFields: { w_url: string; w_ref: string };

/** The page's URL without its query, and its fragment. Read for every error, so parsed only when it changes. */
export function readUrlFields() {
  if (parsedHref !== location.href) {
    const { href, origin, protocol, host, pathname, hash } = location;
    parsedHref = href;
    urlFields = {
      w_url: withoutSecrets((origin || `${protocol}//${host}`) + pathname),
      w_ref: withoutSecrets(hash.slice(1)),
    };
  }
  return urlFields;
}

/** What each record says about the page at this moment. */
export function readPageFields() {
  const referrer = withoutSecrets(document.referrer);
  return {
    ...readUrlFields(),
    w_query: withoutSecrets(location.search),
    w_title: withoutSecrets(document.title),
    ua: navigator.userAgent,
    referrer: referrer.includes('"') ? encodeText(referrer) : referrer,
    dsp_dpi: window.devicePixelRatio || 1,
    dsp_w: screen.width,
    dsp_h: screen.height,
    net: connectionType(),
  };
}

function connectionType() {
  const { type = "", effectiveType = "" } = connection();
  if (type === "none") return "disconnected";
  if (type !== "cellular") return type;
  return effectiveType === "slow-2g" ? "2g" : effectiveType;
}
