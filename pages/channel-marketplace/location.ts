/** Where the page is served. The page-data service knows it by this, too. */
export const pageLocation = { host: "pages.vendaro.com", path: "/act/winter" };
