import { marketplacePagesHost } from "../../src/shared/settings/channel-pages.ts";

/** Where the page is served. The page-data service knows it by this, too. */
export const pageLocation = { host: marketplacePagesHost, path: "/act/winter" };

/** Campaigns that share the page, by the `zvh_pid` in its URL. Without one it is the running campaign. */
export const campaignIds = { running: "8844", ended: "8790", appOnly: "8851" };
