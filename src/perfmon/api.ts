// What other areas and page shells may import, besides the published entries.

export { landingPageMonitor } from "./obsly/landing-page/head-markup";
export { channelPageMonitor, startMonitor } from "./vigilo/start-monitor";
