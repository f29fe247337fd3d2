import { assetsHost } from "./cdn";

// The cross-border channel's modules
export const globalMallSearchHost = "list.lumeriaglobal.com";
/** Serves the customer-care dialog's script and its bot. */
export const customerCareHost = "care.lumeriaglobal.com";
/** 38 by 11. */
export const shopBoxLineImage = "//gw.orvqcdn.com/channel/line.png";
/** 500 by 500, at quality 50. */
export const importShareImage = "//gw.orvqcdn.com/channel/share.png_500x500q50.jpg";

/** Where the share panel and the top-navigation actions, which other teams ship, lie. */
export const importChannelPackages = {
  "@orvq/mui-share": { path: `//${assetsHost}/mui-share/5.0.0/`, ignorePackageNameInUri: true },
  "@orvq/pmod-mosaiko-lumeria-import-top-navigation-action": {
    path: `//${assetsHost}/import-top-navigation/1.0.0/`,
    ignorePackageNameInUri: true,
  },
};

/** Where the banner that invites visitors of an older page into the app lies; another team ships it. */
export const smartBannerPackages = {
  "@orvq/mui-lib-smartbanner": {
    path: `//${assetsHost}/mui-lib-smartbanner/5.0.0/`,
    ignorePackageNameInUri: true,
  },
};

// The ad arm's landing pages
export const landingPagesHost = "landing.vendaro.com";
/** 75 by 36. */
export const sellerBadgeImage = "//gw.orvqcdn.com/channel/mall-badge.png";
/** 66 by 36. */
export const freePostageBadgeImage = "//gw.orvqcdn.com/channel/postage-badge.png";
