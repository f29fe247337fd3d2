export const isPc = window.__detectedDevice === "pc";

/** Phone pages measure in design units, PC pages in pixels. */
export const size = (units: number) => (isPc ? `${Math.round(units * 0.52)}px` : `${units}rpx`);
