// What other areas may import, besides the published entries.

export type { FirstScreen } from "./faultline/first-screen/detector";
export { contentPageBuild, olderBuild, webBuild } from "./universal/builds";
export { createReporter as createUniversalReporter } from "./universal/reporter";
export { type Report, reportSender } from "./universal/send-report";
