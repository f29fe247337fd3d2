// The page core exists in two builds. This is all that differs between them; each renderer holds its own record.
import type { PageInfo } from "../../pagedata/api";
import type { PageLog } from "../base/log";
import type { PageCore } from "./page-core";
import type { PageTiming } from "./page-timing";

export interface CoreBuild {
  /** In a frame, gateway requests go over the web: the app doesn't respond to frames. */
  usesWebGatewayInFrames?: boolean;
  /** The page's `disableSendSpm`, `fellowDelayTime` and theme colour override what the shell says. */
  readsPageSwitches?: boolean;
  /** Start and end of a page are judged by the server's clock, and the intranet flag may be a boolean. */
  trustsServerInfo?: boolean;
  /** Each screen's `fri` is copied into its page information. */
  copiesPagingInfo?: boolean;
  /** Tells the page logger the page's name and collector. */
  configureLogger?(pageInfo: PageInfo, device?: string): void;
  /** Leaves page views to the container that shows the page; false where there is none. */
  delegatePageViews?(core: PageCore, pageInfo: PageInfo): boolean;
  /** The logger's files on the CDN, for pages that load it beside their data. */
  loggerScripts(): string[];
  Timing: new (log: PageLog) => PageTiming;
}
