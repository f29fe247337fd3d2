// What the shells of monitored pages have inline.

export { landingPageMonitor } from "./obsly/landing-page/head-markup";
export { channelPageMonitor, startMonitor } from "./vigilo/start-monitor";
