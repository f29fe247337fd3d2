// For sites outside the marketplace's page stack, which use the analytics company's services and those of others.

/** What a page gets that names none of its own. */
export const defaultSiteId = "2038417659";
export const defaultAppKey = "5f3c9a71d2b8e4406a1c7e92";
export const siteApmProjectId = "61b8d40ae7c35f92a04d6b17";

export const siteSdkHost = "sdk.statlynx.com";
export const siteSdkPath = "/statora/web.js";
export const siteLogHost = "log.statlynx.com";
/** Resource timings are recorded on pages whose URL names this site. */
export const resourceTimingSiteHost = "community.statlynx.com";
/** Links into it are advertisements, which blockers hide. */
export const adTrackingDomain = "statlynxads.com";

export const webAnalyticsHost = "hm.webtally.com";
export const webAnalyticsKey = "7c41e09b5a3d48f2b6e18d07c95a2f63";
export const searchAdsHost = "ads.webtally.com";
export const searchAdsToken = "k3Vq8Rz1mT6wLd0Yb5Nc9Hs2Xe";
export const qennikHost = "s.qennik.com";
export const qennikSiteNumber = "1047253618";
