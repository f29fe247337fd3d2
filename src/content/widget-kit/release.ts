export const kitRelease = "1.0.0";
/** Below the CDN's root. */
export const kitStylesFile = `korb/${kitRelease}/korb.css`;
