export const imageHost = "img.orvqcdn.com";
/** The image store's domains. */
export const imageDomains = [
  "orvqcdn.com",
  "vndqcdn.com",
  "lumeriacdn.com",
  "orvqcdn.net",
  "vndqcdn.net",
  "lumeriacdn.net",
];
export const adImageDomain = "adlumecdn.com";
/** Scales and converts the store's images. */
export const imageGatewayHost = "gw.orvqcdn.com";
/** Its images are requested as they are. */
export const rawImageHost = "raw-img.orvqcdn.com";
/** Not reachable through the image gateway. */
export const ownImageHosts = [
  "chat.orvqcdn.com",
  "chat-img.orvqcdn.com",
  "b2b-img.orvqcdn.com",
  "video-img.orvqcdn.com",
  "ar-img.orvqcdn.com",
];
/** Shown until an image comes into view: two pixels by two. */
export const placeholderImage = "//gw.orvqcdn.com/tfs/placeholder-2-2.png";
/** One pixel; a browser that shows it through the suffix understands WebP. */
export const webpProbeImage = "//gw.orvqcdn.com/tfs/probe-1-1.png_.webp";
/** The ornament on both sides of a floor title, 120 by 48. */
export const floorTitleIcon = "//gw.orvqcdn.com/tfs/floor-title-120-48.png";
/** That of the compact release's titles, 76 by 60. */
export const compactFloorTitleIcon = "//gw.orvqcdn.com/tfs/floor-title-76-60.png";
