/** Takes the error reporters' records. */
export const statisticsLogHost = "stat.orvqlog.com";

/** The checksums of the code tracker's log keys, by channel. */
export const codeTrackChecksums = { bat: "H51830274", tes: "H51830296", dom: "H51830318" };

/** For a page's `batSamplingFile`, on the CDN. Its last segment names the function that it calls. */
export const codeTrackSamplingPath = "/code-track/sampling/onBatSampling";

/** The one version of the error tracker's hot patch that pages may run, on the CDN. Empty: no patch. */
export const trackerPatchPath: string = "/tracker-patch/1.0.0/patch.js";
export const trackerPatchIntegrity: string =
  "sha384-uie5kXCnoU9qAME9a1AZVVrr2OnGsM4Xqt9HRM64ZSG55GjWtU7TMpLgM+SSlksc";

/** Serves the tracker's bootstrap to the analytics consoles, as the CDN does. */
export const consoleShortHost = "s.statlynx.com";

// Named in the quality logger's records; nothing is sent there.
export const qualityLogHost = "quality.orvqlog.com";
export const qualityLogTestHost = "quality-test.orvqlog.com";
