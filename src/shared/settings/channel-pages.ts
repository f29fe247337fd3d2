import { imageHost } from "./images";

export const marketplacePagesHost = "pages.vendaro.com";
/** The cross-border mall's channel pages, and the object store with their fallback documents. */
export const crossBorderPagesHost = "pages.lumeriaglobal.com";
export const crossBorderFallbackHost = "lmg-jumbrel.oss-accelerate.orvqcdn.com";

// Where visitors of a campaign that has ended go
export const dailyOfflinePage = {
  host: "pages.lumeria.com",
  path: "/wow/a/act/lumeria/dailygroup/2035/wupr",
  pid: "daily-211925",
};
export const offlineMiniApp = { host: "miniapp.vendaro.com", id: "3000000041176203" };

// What a PC shows in place of a page that is made for the app
export const qrCodeHost = "qrcode.vendaro.com";
export const qrPageBackground = `//${imageHost}/qr-page/background-990-556.png`;

/** Shows channel pages on a site of its own. */
export const analyticsCompanyDomain = "statlynx.com";
/** The page builder's pre-release host. */
export const preReleaseBuilderHost = "pre-mosaiko.vendaro.com";
/** Streams server-rendered pages. */
export const streamRenderHost = "pages-fast.m.vendaro.com";
/** Takes the measurements of performance test runs. */
export const apmHosts = { production: "apm.orvqgroup.com", preRelease: "pre-apm.orvqgroup.com" };
