/** Knows the country of the visitor's IP address. */
export const ipInfoHost = "ipinfo.vendaro.com";
/** Sets the region cookie on the marketplace's domain. */
export const regionCookieHost = "region.vendaro.com";
/** Stands for the page's URL when the app's cookies are read without one. */
export const globalMallMobileHost = "m.lumeriaglobal.com";
