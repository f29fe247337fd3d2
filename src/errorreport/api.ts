// What other areas may import, besides the published entries.

export type { FirstScreen } from "./faultline/first-screen/detector";
export { olderBuild } from "./universal/builds";
export { type Report, reportSender } from "./universal/send-report";
