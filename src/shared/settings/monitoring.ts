import { assetsHost } from "./cdn";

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
/** Begins the ids of the ad arm's landing pages. */
export const landingPagesMonitoringPrefix = "adlume_blokkar2";

const monitoringGatewayHost = "monitor-gateway.orvqlog.com";
const browserPixelHost = "px.browzo.com";

/** Parts of the URLs of collectors. The monitor records no request to them, so that uploads don't feed back. */
export const collectorMarkers = [
  "monitor.orvqlog.com",
  "monitor-intl.orvqlog.com",
  "monitor-nuxel.orvqlog.com",
  monitoringGatewayHost,
  browserPixelHost,
  "apm.orvqlog.com",
  "apm-intl.orvqlog.com",
  "storage.nimbrelcloud.com/r.png",
  "/loggw",
  "stat.orvqlog.com/fsp.1.1",
  "stat.orvqlog.com/fsp.1.3",
  `${assetsHost}/log/`,
  "search.browzo.com/0.gif",
];
/** The same for the older monitor. */
export const olderCollectorMarkers = [
  "monitor.orvqlog.com",
  "monitor-intl.orvqlog.com",
  browserPixelHost,
  monitoringGatewayHost,
  "apm.orvqlog.com",
  "apm-intl.orvqlog.com",
  "apm-sea.orvqlog.com",
];
