export const assetsHost = "g.orvqcdn.com";
export const dailyAssetsHost = "dev.g.orvqcdn.com";

// Regional CDNs that the page logger's script can come from
export const internationalAssetsHost = "g-intl.orvqcdn.com";
export const secondInternationalAssetsHost = "g-intl2.orvqcdn.com";
export const businessAssetsPath = "static.tradelyn.com/g";
export const seaAssetsHost = "g-sea.orvqcdn.com";
