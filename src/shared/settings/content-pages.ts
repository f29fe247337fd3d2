import { imageHost } from "./images";

// Chimeo
export const chimeoSiteHost = "www.chimeo.com";
/** Serves the official phone page and the activity pages. */
export const chimeoPagesHost = "page.chimeo.com";
export const chimeoRegistrationHost = "oa.chimeo.com";
export const chimeoMarketHost = "market.chimeo.com";
export const chimeoOpenPlatformHost = "open.chimeo.com";
export const chimeoHelpHost = "help.chimeo.com";
export const chimeoImagesUrl = `//${imageHost}/chimeo`;
export const videoHost = "video.orvqcdn.com";
/** The home page of the app's developer. */
export const chimeoDeveloperUrl = "//www.chimeo-labs.com/";
export const chimeoLegal = {
  mailbox: "business@chimeo.com",
  lines: [
    "© Chimeo 信息技术有限公司 版权所有",
    "增值电信业务经营许可证：示B2-00000001 示ICP备00000001号",
    "网络文化经营许可证：示网文〔2020〕0001号",
  ],
  securityFiling: "示公网安备 00000000000001号",
};

export const serviceMarketHost = "fuwu.vendaro.com";
export const agreementsHost = "terms.orvqgroup.com";
export const portalHost = "www.civiline.com";

// Statlynx's consoles
export const consoleHomeHost = "workbench.statlynx.com";
/** The consoles that check the real-name certification. Only their origins may report on it. */
export const certDomainList = [
  consoleHomeHost,
  "mobile.statlynx.com",
  "web.statlynx.com",
  "mini.statlynx.com",
  "push.statlynx.com",
  "monitor.statlynx.com",
  "link.statlynx.com",
  "share.statlynx.com",
  "verify.statlynx.com",
  "databank.statlynx.com",
];
export const consoleAccountHost = "account.statlynx.com";
export const careWidgetPath = "/orvqcare/widget/1.0.0/care.js";
export const certCheckPath = "/stlq/real-cert/1.0.0/check.js";
