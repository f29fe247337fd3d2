import { imageHost } from "../../src/shared/settings/images.ts";
import { mallActivityHost } from "../../src/shared/settings/mall.ts";

/** Where the page is served. The page-data service knows it by this, too. */
export const pageLocation = { host: mallActivityHost, path: "/wow/act/origin-week" };

export const pageId = "310023";

/** The first slide: the page's largest paint. */
export const heroImageUrl = `//${imageHost}/banners/oranges.svg`;
