// For URLs that are put together at run time. `npm start` gives these values of its own.

export const secureScheme: string = "https:";
/** Follows every host that code composes. */
export const portSuffix: string = "";
/** Below this top-level domain, a site's domain is the last two labels of a host. */
export const topLevelDomain: string = ".com";
