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
