/** The CDN that serves images, scripts and all else; without its top-level domain. */
export const mainCdnName = "orvqcdn";
/** The image store's domains, each under .com, .net and .sg. */
export const imageCdnNames = [mainCdnName, "vndqcdn", "lumeriacdn", "adlumecdn", "tradelyncdn"];
/** Subdomains of the main CDN that belong to the image gateway. */
export const imageGatewaySubdomains = ["gw", "gw-oss"];
/** Subdomains of the main CDN that serve scripts, style sheets, QR codes, and other files that can't be fitted. */
export const nonImageSubdomains =
  "g dev.g g-intl g-intl2 g-sea assets styles fonts icons qr barcode captcha video audio download fallback raw-img";
