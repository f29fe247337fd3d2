// Every host name, application key and outside id that the system uses, and nothing else.
// A name with a subdomain is a host to request from; a bare domain is one to compare with.
// `npm start` turns all of them into names on the developer's machine.

// Domains of the group's sites
export const marketplaceDomain = "vendaro.com";
export const marketplaceTestDomain = "vendaro-test.com";
export const mallDomain = "lumeria.com";
export const globalMallDomain = "lumeriaglobal.com";
export const intranetDomain = "orvqgroup.com";

// Content delivery
export const assetsHost = "g.orvqcdn.com";
export const dailyAssetsHost = "dev.g.orvqcdn.com";

// The marketplace's jump service, which hands a visitor on with the marketplace's token
export const jumpHost = "jump.vendaro.com";

// Page data: stored copies of whole pages and of single slots, pictures, and where visitors go from there
export const pageDataFallbackHost = "jumbrel.orvqcdn.com";
export const slotFallbackHost = "sortavi.orvqcdn.com";
export const lampSlotFallbackHost = "srtv-lamp.orvqcdn.com";
export const overseasSlotFallbackHost = "overseas-sortavi.orvqcdn.com";
export const pictureHost = "img.orvqcdn.com";
export const mallHomeHost = "www.lumeria.com";
export const itemHost = "detail.lumeria.com";

// The overseas slots' keys at the gateway
export const overseasAppKey = "30518846";
export const overseasTestAppKey = "5306";

// For addresses that are put together at run time; `npm start` gives these values of its own
export const secureScheme = "https:";
/** Stands behind every host that code composes. */
export const portSuffix = "";
/** Below this ending, a site's domain is the last two labels of a host. */
export const commonEnding = ".com";

// API gateway: the default application keys, and the sites with rules of their own
export const gatewayAppKey = "21840176";
export const gatewayTestAppKey = "1035";
export const pageBuilderHost = "mosaiko.orvqgroup.com";
export const videoSiteDomain = "vidora.com";
/** The page of the mall that visitors see when the gateway turns them away. */
export const trafficLimitHost = "pages.lumeria.com";

// Risk control: request signer, assistance service, and the pages that tell people from programs
export const riskScriptsHost = "sec.orvqcdn.com";
export const riskReportHost = "assist.orvqcdn.com";
export const verificationHost = "verify.vendaro.com";

// Where developers read on about the gateway client
export const gatewayDocsHost = "docs.orvqgroup.com";

// Statistics log, which takes the error reporters' records
export const statisticsLogHost = "stat.orvqlog.com";

// Where the page logger sends records from phones
export const phoneRecordLogHost = "phonelog.orvqcdn.com";

// Page logger: who takes page views and records, and who gives devices their id
export const pageViewLogHost = "log.orvqlog.com";
export const recordLogHost = "record.orvqlog.com";
export const deviceIdHost = "id.orvqlog.com";

// Page logger: the content hosts that its script can come from, besides the usual one
export const internationalAssetsHost = "g-intl.orvqcdn.com";
export const secondInternationalAssetsHost = "g-intl2.orvqcdn.com";
export const businessAssetsPath = "static.tradelyn.com/g";
export const seaAssetsHost = "g-sea.orvqcdn.com";

// Page logger: pages and sites that it treats in their own way
export const adExchangeDomain = "adlume.com";
export const videoPlayerHosts = ["player.vidora.com", "m.vidora.com"];
/** Their page views are posted. */
export const siteHomePages = ["www.vendaro.com/", "www.lumeria.com/"];

// Where developers read on about the page logger
export const loggerDocs = `https://${gatewayDocsHost}/tallyx`;

// Picture component: the image store's domains, the gateway in front of it, and where pictures stay as they are
export const pictureDomains = [
  "orvqcdn.com",
  "vndqcdn.com",
  "lumeriacdn.com",
  "orvqcdn.net",
  "vndqcdn.net",
  "lumeriacdn.net",
];
export const adPictureDomain = "adlumecdn.com";
export const imageGatewayHost = "gw.orvqcdn.com";
export const untouchedPictureHost = "raw-img.orvqcdn.com";
export const ownPictureHosts = [
  "chat.orvqcdn.com",
  "chat-img.orvqcdn.com",
  "b2b-img.orvqcdn.com",
  "video-img.orvqcdn.com",
  "ar-img.orvqcdn.com",
];
/** Shown until a picture comes into view: two pixels by two. */
export const placeholderPicture = "//gw.orvqcdn.com/tfs/placeholder-2-2.png";
/** One pixel; a browser that shows it through the suffix understands WebP. */
export const webpProbePicture = "//gw.orvqcdn.com/tfs/probe-1-1.png_.webp";
/** The sign on both sides of a floor title, 120 by 48. */
export const floorTitleIcon = "//gw.orvqcdn.com/tfs/floor-title-120-48.png";

// Service access: the content host that keeps copies of gateway answers, and the account service's small
// sign-in page, which other pages show in a frame
export const storedAnswersHost = "answers.orvqcdn.com";
export const smallSignInHost = "passport.vendaro.com";

// Monitoring: its collectors by the name of their cluster, and the signs that they ask of an upload and of
// a request for the configuration
export const monitoringHosts: Record<string, string> = {
  cn: "monitor.orvqlog.com",
  intl: "monitor-intl.orvqlog.com",
  nuxel: "monitor-nuxel.orvqlog.com",
  er: "monitor-er.orvqlog.com",
};
export const monitoringUploadSign = "5b1e0c7fa94d46d3b8a2e6f071c935da";
export const monitoringConfigurationSign = "e37a90d2c45f4b168d0b7cf9a1e6523b";
/** Under which the cross-border mall's channel pages are monitored. */
export const channelPagesMonitoringId = "lmgj";

// Hybrid layer: sign-in pages of older addresses, item pages, and the group's pharmacy
export const signInHost = "login.vendaro.com";
export const mallSignInHost = "login.m.lumeria.com";
export const itemPageHosts = [itemHost, "detail.m.lumeria.com"];
export const pharmacyDomain = "remedelle.com";
