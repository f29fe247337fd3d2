/** The collectors, by the name of their cluster. */
export const monitoringHosts: Record<string, string> = {
  cn: "monitor.orvqlog.com",
  intl: "monitor-intl.orvqlog.com",
  nuxel: "monitor-nuxel.orvqlog.com",
  er: "monitor-er.orvqlog.com",
};
// What the collectors ask of an upload, and of a request for the configuration
export const monitoringUploadSign = "5b1e0c7fa94d46d3b8a2e6f071c935da";
export const monitoringConfigurationSign = "e37a90d2c45f4b168d0b7cf9a1e6523b";
/** Under which the cross-border mall's channel pages are monitored. */
export const channelPagesMonitoringId = "lmgj";
/** The same for the marketplace's channel pages. */
export const marketplacePagesMonitoringId = "vndq-channel";
