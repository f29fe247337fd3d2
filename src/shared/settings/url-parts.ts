// For URLs that are put together at run time. `npm start` gives these values of its own.

export const secureScheme: string = "https:";
/** Follows every host that code composes. */
export const portSuffix: string = "";
/** Below it, a site's domain is the last two labels of a host. Image hosts and the cloud site's console lie there. */
export const topLevelDomain: string = ".com";
