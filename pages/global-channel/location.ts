import { mallActivityHost } from "../../src/shared/settings/mall.ts";

/** Where the page is served. The page-data service knows it by this, too. */
export const pageLocation = { host: mallActivityHost, path: "/wow/jinkou/act/pc" };

export const pageId = "310021";
