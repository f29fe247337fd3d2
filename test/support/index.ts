export type { BarePage } from "./bare-page.ts";
export { type PageOptions, type TestPage, userAgents } from "./browser.ts";
export { eventually, openMarketplace } from "./open-marketplace.ts";
export { saveScreenshot, setHidden, touchDrag } from "./page-actions.ts";
export { readQrCodes } from "./qr-codes.ts";
export { dragSlider, passRobotCheck, robotCheckOverlay } from "./robot-check.ts";
