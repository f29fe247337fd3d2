// Reporters sample in different ways. Each way has its own function here.

/** One in N: 1 or less takes all, 2.5 takes two in five, no number takes none. */
export const oneIn = (n: number) => Math.random() * n < 1;

/** Reads a "one in N" setting. A value between 0 and 1 is a share: 0.01 is one in 100. */
export function readOneIn(setting: unknown) {
  const value = Number.parseFloat(String(setting));
  return value > 0 && value < 1 ? Math.round(1 / value) : value;
}

/** A share as a number (0.05, from 1 on all) or as a string ("5%"); anything else takes none. */
export function atRate(rate: unknown) {
  const percent = typeof rate === "string" && /^\d+(\.\d+)?%$/.test(rate);
  const share = percent ? Number.parseFloat(rate) / 100 : rate;
  return typeof share === "number" && Math.random() < share;
}

/** A share in percent. */
export const atPercent = (percent: number) => Math.random() * 100 <= percent;
