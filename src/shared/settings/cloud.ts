// The cloud's own sites. Each of its domains also exists under the top-level domain "test".
export const cloudDomesticName = "nimbrel";
export const cloudInternationalName = "nimbrelcloud";

/** The log service's hosts are `<project>.<endpoint>`. The endpoints in mainland China begin with "cn-". */
export const logServiceEndpoints = {
  mainland: "cn-east.log.nimbrelcloud.com",
  singapore: "ap-southeast.log.nimbrelcloud.com",
};
/** Takes single track points. */
export const trackPointHost = "nimbrel-web-tracker.cn-east.log.nimbrelcloud.com";
/** Takes the resource timings of slow pages from the experience SDK. */
export const resourceTimingLogHost = "vuz.cn-east.log.nimbrelcloud.com";

// The first-screen metric of the marketing site
export const performanceLogProject = "rav-edoder-avidoraz";
export const pageConfigHost = "pageconfig.nimbrel.com";
export const pageConfigServiceId = "1047";
export const domainRegistryHost = "domains.nimbrel.com";
/** The one version of the diagnosis script that pages may run, on the CDN. */
export const diagnosisScriptPath = "/experience-diagnosis/track/1.0.0/index.js";
export const diagnosisScriptIntegrity =
  "sha384-pW2tWhQzhg6feb0xvQeT86Ba08O56PvVjruRL9P4PZQ4wVbipyYwukmqJZ56qD5p";
