export type { BarePage } from "./bare-page.ts";
export { type PageOptions, requested, type TestPage, userAgents } from "./browser.ts";
export { eventually, inTime, openMarketplace } from "./open-marketplace.ts";
export { setHidden, tapBelow, touchDrag } from "./page-actions.ts";
export { readQrCodes } from "./qr-codes.ts";
export { dragSlider, passRobotCheck, robotCheckOverlay } from "./robot-check.ts";
