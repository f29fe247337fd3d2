import { channelPages } from "../../pages/channel-cross-border/channel.ts";
import { compareWithStaticCopy, waysToServe } from "../page-load/compare.ts";

const url = `http://${channelPages.home.host}${channelPages.home.path}`;
const inBrowser = { url: `${url}?zvh_ssr=off`, firstScreen: ".hero" };
// The first screen is complete once the parser has reached the end of the bottom bar.
const [page, ways] = waysToServe({ url, firstScreen: ".tab-4 .tabbar-text" });

export const measurement = compareWithStaticCopy("The cross-border channel's home page", page, {
  ...ways,
  "rendered into the data": { ...inBrowser, url: `${url}?zvh_ssr=data` },
  "rendered in the browser, repeat visit, with snapshot": {
    ...inBrowser,
    repeatsOnce: `localStorage.LUMERIA_IMPORT_SNAPSHOT_${channelPages.home.id}`,
  },
});
