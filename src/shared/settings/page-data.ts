// Fallback files of whole pages and of single slots
export const pageDataFallbackHost = "jumbrel.orvqcdn.com";
export const slotFallbackHost = "sortavi.orvqcdn.com";
export const lampSlotFallbackHost = "srtv-lamp.orvqcdn.com";
export const overseasSlotFallbackHost = "overseas-sortavi.orvqcdn.com";

// The overseas slots' keys at the gateway
export const overseasAppKey = "30518846";
export const overseasTestAppKey = "5306";

/** Shows pages before their release; their modules lie on the development CDN. */
export const pageBuilderPreReleaseHost = "pre-mosaiko.orvqgroup.com";
/** The slot platform's own JSONP service, beside its gateway APIs. */
export const slotPlatformHost = "sortavi.vendaro.com";
/** The supermarket's own site: production and pre-release. */
export const supermarketHosts = ["dezuvad.lumeria.com", "pre-dezuvad.lumeria.com"];

// The slots that the browser service asks for by itself, by the service that fills them
export const similarGoodsAppIds = { lamp: "1167001", utcp: "201809250" };
export const floorOrderAppIds = { lamp: "287001", utcp: "201609080" };
