/**
 * Apart from the test domain, each bare domain here ends up in `ownDomains`, where `isOwnHost`
 * also accepts every host below it; the full host names further down match no such suffix list.
 */
export const marketplaceDomain = "vendaro.com";
export const marketplaceTestDomain = "vendaro-test.com";
export const mallDomain = "lumeria.com";
export const globalMallDomain = "lumeriaglobal.com";
export const intranetDomain = "orvqgroup.com";
export const videoSiteDomain = "vidora.com";
export const pharmacyDomain = "remedelle.com";

export const mallHomeHost = "www.lumeria.com";
export const itemHost = "detail.lumeria.com";
export const itemPageHosts = [itemHost, "detail.m.lumeria.com"];
/** Redirects a visitor to a sister site with the marketplace's token. */
export const jumpHost = "jump.vendaro.com";
export const developerDocsHost = "docs.orvqgroup.com";
