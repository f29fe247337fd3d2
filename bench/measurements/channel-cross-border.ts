import { channelPages } from "../../pages/channel-cross-border/channel.ts";
import { compareWithStaticCopy } from "../page-load/compare.ts";

const url = `http://${channelPages.home.host}${channelPages.home.path}`;
const inBrowser = { url, firstScreen: ".hero" };
// The first screen is complete once the parser has reached the end of the bottom bar.
const inDocument = { url: `${url}?zvh_ssr=document`, firstScreen: ".tab-4 .tabbar-text" };

export const measurement = compareWithStaticCopy("The cross-border channel's home page", inDocument, {
  "rendered in the browser": inBrowser,
  "rendered into the data": { ...inBrowser, url: `${url}?zvh_ssr=data` },
  "rendered into the document": inDocument,
  "repeat visit, with snapshot": {
    ...inBrowser,
    repeatsOnce: `localStorage.LUMERIA_IMPORT_SNAPSHOT_${channelPages.home.id}`,
  },
});
