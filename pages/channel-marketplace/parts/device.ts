/** Is there room for more than a phone shows? The page decides that once, when it opens. */
export const isWide = (window as { __detectedDevice?: string }).__detectedDevice === "pc";
