import { imageHost } from "../../src/shared/settings/images.ts";
import { mallActivityHost } from "../../src/shared/settings/mall.ts";

/** Where the page is served. The page-data service knows it by this, too. */
export const pageLocation = { host: mallActivityHost, path: "/wow/jinkou/act/index" };

export const pageId = "310022";

/** What the shell sets for the page's code, on the server too. */
export const componentFlags = { __useFsDataCache: true };

/** The first slide: the page's largest paint. */
export const heroImageUrl = `//${imageHost}/banners/cherries.svg`;
