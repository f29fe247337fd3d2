import { developerDocsHost } from "./sites";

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
