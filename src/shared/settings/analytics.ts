import { developerDocsHost, videoSiteDomain } from "./sites";

/** The domain of the collectors' hosts. */
export const analyticsDomain = "orvqlog.com";
export const pageViewLogHost = "log.orvqlog.com";
export const recordLogHost = "record.orvqlog.com";
/** Takes the records of phones. */
export const phoneRecordLogHost = "phonelog.orvqcdn.com";
export const deviceIdHost = "id.orvqlog.com";

// Pages and sites that the page logger treats in their own way
export const adExchangeDomain = "adlume.com";
export const videoPlayerHosts = ["player.vidora.com", "m.vidora.com"];
/** Their page views are posted. */
export const siteHomePages = ["www.vendaro.com/", "www.lumeria.com/"];

export const loggerDocs = `https://${developerDocsHost}/tallyx`;

/** The affiliate programme's collectors. Each has a pre-release twin, whose name starts with "pre-". */
export const affiliateTraceHosts = {
  marketplace: "cps.vendaro.com",
  mall: "cps.lumeria.com",
  globalMall: "cps.lumeriaglobal.com",
};
/** The affiliate programme's tracking script, on the CDN. */
export const unionScriptPath = "/cell/cell-lib-df/0.0.1/index.js";

/** The video site's pages get a build of the page logger of their own. */
export const videoSiteDomains = [videoSiteDomain, "vidorakids.com", "vidoralive.com", "vidoratv.com"];

// Logkeys, and the checksums that the collector has issued for them
export const marketTabChecksum = "H30518274";
export const serviceActionLogkey = "/service-centre.action.log";
export const serviceActionChecksum = "H72094163";
