// The item page: where it is served, what it talks to, and the ids that it treats in their own way.
import { imageHost } from "./images";

export const itemPreReleaseHost = "detail.wapa.lumeria.com";
export const itemTestHost = "detail.waptest.lumeria.com";
export const globalItemHost = "detail.lumeriaglobal.com";
export const globalItemPreReleaseHost = "detail.wapa.lumeriaglobal.com";

/** Prices, stock and sold areas. */
export const skipDataHost = "mdskip.lumeria.com";
export const areaServiceHost = "delivery.lumeria.com";
export const recommendationHost = "srtv.lumeria.com";
export const recommendationCdnHost = "srtv.orvqcdn.com";
/** Which list the recommendation service is asked for. */
export const recommendationAppIds = { default: "03080", directSale: "201705220", discounts: "03333" };
export const offShelfRecommendationAppId = "201507135";

// Order pages that the item's data doesn't name
export const openPlatformHost = "open.lumeria.com";
export const marketplaceH5Host = "h5.m.vendaro.com";
export const marketplaceMainHost = "main.m.vendaro.com";

/** Of the store chooser's page; in production it is `mallActivityHost`. */
export const preReleaseActivityHost = "pages.wapa.lumeria.com";
export const testActivityHost = "pages.waptest.lumeria.com";

/** Serves the smart banner's loader. */
export const marketplaceAssetsHost = "assets.vendaro.com";
export const smartBannerUiKey = "mallDetailAskAll";
/** Gives a page inside the payment app's mini-programs its `my`. */
export const webViewBridgeUrl = "//appx.coinvera.com/web-view.min.js";

/** The business codes of two brand sellers, by seller id. */
export const brandSellerCodes: Record<string, string> = { "2081437265": "ORCHARD", "3319052748": "MERIDIAN" };
/** One brand's flagship shop, whose cell and button are no links. */
export const brandShopUrl = "//orchard.m.lumeria.com";
export const brandShopUrls = [brandShopUrl, "//orchard.wapa.lumeria.com"];
/** This seller's items show no recommendations. */
export const sellerWithoutRecommendations = "2081437265";
/** In the ttid of the car-system app. */
export const carAppMarkers = ["@orvqauto_android", "@orvqauto_iphone"];

/** The collector wants these beside their log keys. */
export const logChecksums = {
  serviceWorker: "H1480263517",
  promotions: "H1507392846",
  drawerToggle: "H1462871903",
  drawerMore: "H1462871924",
  drawerItem: "H1462871945",
};

export const noItemImage = `//${imageHost}/item/no-image-80-80.png`;
export const defaultAvatar = `//${imageHost}/item/avatar-60-60.png`;
export const defaultShopLogo = `//${imageHost}/item/shop-80-80.png`;
export const healthCreditImage = `//${imageHost}/item/health-credit-141-42.png`;
export const floatingCartImage = `//${imageHost}/item/cart-180-180.png`;
