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
