// The pages of the channel, as their shells and the page-data service know them.
import { crossBorderPagesHost } from "../../src/shared/settings/channel-pages.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import { importHomePageId, importHomePath } from "../../src/shared/settings/tab-bars.ts";

export interface ChannelPage {
  /** Its id in the page builder. */
  id: string;
  host: string;
  path: string;
  title: string;
  /** The page settings. The shell has them inline, for what runs before the data is there. */
  settings?: object;
}

const at = (name: string) => ({ host: crossBorderPagesHost, path: `/z/import/${name}` });

/** Those inside the home page's tabs have no shell. */
export const tabPages = {
  fruit: { id: "1884131", ...at("tab-fruit"), title: "鲜果" },
  tea: { id: "1884132", ...at("tab-tea"), title: "茶饮" },
  pantry: { id: "1884133", ...at("tab-pantry"), title: "厨房" },
} satisfies Record<string, ChannelPage>;

export const urlOf = ({ host, path }: ChannelPage) => `https://${host}${path}`;

export const channelPages = {
  home: {
    id: importHomePageId,
    host: crossBorderPagesHost,
    path: importHomePath,
    title: "首页",
    settings: { tabPrefetch: { enable: true, tabUrl: urlOf(tabPages.fruit) } },
  },
  categories: { id: "1884120", ...at("categories"), title: "分类" },
  discover: { id: "1884121", ...at("discover"), title: "发现" },
} satisfies Record<string, ChannelPage>;

/** The largest paint of the pages that show it. */
export const heroImageUrl = `//${imageHost}/scenes/harbour.svg`;
