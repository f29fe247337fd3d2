import { channelPages } from "../../pages/channel-cross-border/channel.ts";
import { compareWithStaticCopy, waysToServe } from "../page-load/compare.ts";

const url = `http://${channelPages.home.host}${channelPages.home.path}`;
// The bottom bar stands in the document behind the first screen, also where the page renders that itself.
const [page, ways] = waysToServe({ url, firstScreen: "body:has(#root .hero) .tab-4 .tabbar-text" });

export const measurement = compareWithStaticCopy("The cross-border channel's home page", page, {
  ...ways,
  "rendered into the data": { ...page, url: `${url}?zvh_ssr=data` },
  "rendered in the browser, repeat visit, with snapshot": {
    ...page,
    url: `${url}?zvh_ssr=off`,
    repeatsOnce: `localStorage.LUMERIA_IMPORT_SNAPSHOT_${channelPages.home.id}`,
  },
});
